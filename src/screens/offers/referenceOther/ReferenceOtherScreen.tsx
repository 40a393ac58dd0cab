/*
 * Gathers an offer of no particular kind and passes it as an OTHER draft to the preview screen.
 * The chosen pill drives the price: from it come isPaid, then the amount read, then lacksPrice,
 * which both holds back the form and shows the error. These are worked out anew on each render
 * rather than stored, so they can't drift from the fields.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { offerDays } from '@/services/offers/days';
import { isSameData } from '@/services/sameData';
import { AmountField } from '@/ui/AmountField';
import { Field, FormLabel } from '@/ui/fields';
import { GlassCard } from '@/ui/screen';
import { readAmount } from '@/ui/typedAmounts';
import { ChoicePills } from '../ChoicePills';
import { DayField } from '../DayFields';
import { OfferForm } from '../OfferForm';
import { PictureField } from '../PictureField';

/**
 * What the pills offer, not what the draft holds: NONE and FREE both end as priceType 'FREE', and
 * PRICE ends as 'PAID'.
 */
type OtherOfferChoice = 'NONE' | 'FREE' | 'PRICE';

interface OtherFields {
  title: string;
  description: string;
  day: Date | null;
  offer: OtherOfferChoice;
  /**
   * The text as typed. It is kept when another pill is chosen, so returning to PRICE shows it
   * again.
   */
  price: string;
  picture?: string;
}

/**
 * Starts with NONE, so a title alone is enough to make the form ready.
 */
const blank: OtherFields = { title: '', description: '', day: null, offer: 'NONE', price: '' };

/** Anything that is none of the other kinds of offers. */
export function ReferenceOtherScreen() {
  const { t } = useTranslation();
  const { currency } = useSession();
  const { businessId, userId } = useParams<'ReferenceOther'>();
  const { navigate } = useNavigation();
  const [fields, setFields] = useState(blank);
  const change = (part: Partial<OtherFields>) => setFields((typed) => ({ ...typed, ...part }));

  const isPaid = fields.offer === 'PRICE';
  // Null unless PRICE is chosen, which keeps a leftover amount out of the draft: a price typed
  // before changing to FREE gives priceAmount undefined.
  const price = isPaid ? readAmount(fields.price) : null;
  // Null, 0 and negative amounts all count as lacking; without PRICE nothing can be lacking.
  const lacksPrice = isPaid && !(price && price > 0);

  // Uses the price read during this render, the same one that ready was judged by, so the preview
  // can't get an amount that the check didn't see.
  const preview = () =>
    navigate('OpportunityPreview', {
      draft: {
        businessId,
        createdByUserId: userId,
        type: 'OTHER',
        title: fields.title.trim(),
        description: fields.description.trim() || undefined,
        ...offerDays(fields.day, null),
        locationType: 'MY_BUSINESS',
        priceType: isPaid ? 'PAID' : 'FREE',
        priceAmount: price ?? undefined,
        actionType: 'CONTACTER',
        imageUri: fields.picture,
      },
    });

  // In the amount field's handler, price is the newly typed text and hides the amount of the same
  // name read above.
  return (
    <OfferForm
      screen="ReferenceOther"
      type="OTHER"
      title={t('referenceOther.title')}
      submitLabel={t('referenceOther.submitButton')}
      isBegun={!isSameData(fields, blank)}
      ready={fields.title.trim() !== '' && !lacksPrice}
      onSubmit={preview}
    >
      <GlassCard>
        <Field
          label={t('referenceOther.titleLabel')}
          placeholder={t('referenceOther.titlePlaceholder')}
          value={fields.title}
          onChangeText={(title) => change({ title })}
        />
        <Field
          multiline
          label={t('referenceOther.descLabel')}
          placeholder={t('referenceOther.descPlaceholder')}
          value={fields.description}
          onChangeText={(description) => change({ description })}
        />
        <FormLabel>{t('referenceEvent.whenLabel')}</FormLabel>
        <DayField day={fields.day} onChange={(day) => change({ day })} />
        <FormLabel>{t('referenceOther.offerLabel')}</FormLabel>
        <ChoicePills
          choices={[
            { value: 'NONE', label: t('referenceOther.offerNone') },
            { value: 'FREE', label: t('referenceEvent.free') },
            { value: 'PRICE', label: t('referenceOther.offerPrice') },
          ]}
          chosen={fields.offer}
          onChoose={(offer) => change({ offer })}
        />
        {fields.offer === 'PRICE' && (
          <AmountField
            label={currency}
            placeholder="0"
            value={fields.price}
            onChangeText={(price) => change({ price })}
            error={lacksPrice ? t('referenceEvent.priceMissing') : null}
          />
        )}
        <PictureField picture={fields.picture} onChange={(picture) => change({ picture })} />
      </GlassCard>
    </OfferForm>
  );
}
