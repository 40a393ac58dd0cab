/*
 * Gathers a title, a description and some optional details in one state object, then passes them
 * as an OPPORTUNITY draft to the preview screen. Fields write to the state through change, and
 * preview reads it when the form is submitted. Place, price and action aren't asked for: preview
 * fills them with fixed values.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { offerDays } from '@/services/offers/days';
import { isSameData } from '@/services/sameData';
import { Field, FormLabel } from '@/ui/fields';
import { GlassCard } from '@/ui/screen';
import { DayField } from '../DayFields';
import { OfferForm } from '../OfferForm';
import { PictureField } from '../PictureField';

interface OpportunityFields {
  title: string;
  description: string;
  /**
   * Optional, like importantInfo: left blank, it becomes undefined in the draft instead of an
   * empty text.
   */
  forWhom: string;
  importantInfo: string;
  /**
   * A single day, handed to offerDays as the start with null as the end; null here means that no
   * day was chosen.
   */
  day: Date | null;
  picture?: string;
}

/**
 * Compared with the current fields to tell whether the form was begun, besides being the starting
 * state. It must therefore stay unchanged at run time, which the copying in change ensures.
 */
const blank: OpportunityFields = { title: '', description: '', forWhom: '', importantInfo: '', day: null };

/** A job, a partnership, a contract to be had. */
export function ReferenceOpportunityScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useParams<'ReferenceOpportunity'>();
  const { navigate } = useNavigation();
  const [fields, setFields] = useState(blank);
  // Copies the latest state and replaces only the given keys, so two changes in a row don't undo
  // each other.
  const change = (part: Partial<OpportunityFields>) => setFields((typed) => ({ ...typed, ...part }));

  // Trims the texts only here, so spaces stay in the fields while typing. The description needs no
  // fallback to undefined, because ready has already required one that isn't blank.
  const preview = () =>
    navigate('OpportunityPreview', {
      draft: {
        businessId,
        createdByUserId: userId,
        type: 'OPPORTUNITY',
        title: fields.title.trim(),
        description: fields.description.trim(),
        forWhom: fields.forWhom.trim() || undefined,
        importantInfo: fields.importantInfo.trim() || undefined,
        ...offerDays(fields.day, null),
        locationType: 'MY_BUSINESS',
        priceType: 'FREE',
        actionType: 'CONTACTER',
        imageUri: fields.picture,
      },
    });

  // Unlike the event form, this one is ready only with both a title and a description: a title
  // followed by a description of mere spaces keeps it unready.
  return (
    <OfferForm
      screen="ReferenceOpportunity"
      type="OPPORTUNITY"
      title={t('referenceOpportunity.title')}
      subtitle={t('referenceOpportunity.subtitle')}
      submitLabel={t('referenceOpportunity.submitButton')}
      isBegun={!isSameData(fields, blank)}
      ready={fields.title.trim() !== '' && fields.description.trim() !== ''}
      onSubmit={preview}
    >
      <GlassCard>
        <Field
          label={t('referenceOpportunity.titleLabel')}
          placeholder={t('referenceOpportunity.titlePlaceholder')}
          value={fields.title}
          onChangeText={(title) => change({ title })}
        />
        <Field
          multiline
          label={t('referenceOpportunity.descLabel')}
          placeholder={t('referenceOpportunity.descPlaceholder')}
          value={fields.description}
          onChangeText={(description) => change({ description })}
        />
        <Field
          label={t('referenceOpportunity.forWhomLabel')}
          placeholder={t('referenceOpportunity.forWhomPlaceholder')}
          value={fields.forWhom}
          onChangeText={(forWhom) => change({ forWhom })}
        />
        <FormLabel>{t('referenceEvent.whenLabel')}</FormLabel>
        <DayField day={fields.day} onChange={(day) => change({ day })} />
        <Field
          multiline
          label={t('referenceOpportunity.infoLabel')}
          placeholder={t('referenceOpportunity.infoPlaceholder')}
          value={fields.importantInfo}
          onChangeText={(importantInfo) => change({ importantInfo })}
        />
        <PictureField picture={fields.picture} onChange={(picture) => change({ picture })} />
      </GlassCard>
    </OfferForm>
  );
}
