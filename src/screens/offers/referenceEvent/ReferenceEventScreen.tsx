/*
 * Gathers what is typed about an event in one state object and, on submit, turns it into a draft
 * that goes to the preview screen. Each field sends its own part through change, which merges it
 * into the state. The same state decides which extra fields show, whether an error stands under
 * them and whether the form is ready. Place and price are only checked when the chosen pill asks
 * for them, and draftOf applies the same conditions when it builds the draft.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import type { GeoPoint } from '@/platform/mapTypes';
import { findPosition } from '@/platform/position';
import { useSession } from '@/services/accounts/session';
import { offerDays } from '@/services/offers/days';
import type { OfferDraft } from '@/services/offers/offers';
import { isSameData } from '@/services/sameData';
import { AmountField } from '@/ui/AmountField';
import { OutlineButton } from '@/ui/buttons';
import { Field, FormLabel } from '@/ui/fields';
import { GlassCard } from '@/ui/screen';
import { readAmount } from '@/ui/typedAmounts';
import { useSubmitGuard } from '@/ui/useSubmitGuard';
import { ChoicePills } from '../ChoicePills';
import { type DayRange, DayRangeField } from '../DayFields';
import { OfferForm } from '../OfferForm';
import { PictureField } from '../PictureField';

interface EventFields {
  name: string;
  description: string;
  days: DayRange;
  place: OfferDraft['locationType'];
  placeName: string;
  placeAddress: string;
  /**
   * Stays null until a search has found a point. Null is harmless in draftOf, since spreading it
   * adds no keys.
   */
  position: GeoPoint | null;
  entry: OfferDraft['priceType'];
  /**
   * Kept as typed and read by readAmount when needed, so half-finished input stays in the field.
   * It also survives a change to FREE and back.
   */
  price: string;
  picture?: string;
}

/**
 * Both the starting state and the measure for isBegun, so a field added with another starting
 * value must get that value here, or an untouched form would count as begun.
 */
const blank: EventFields = {
  name: '',
  description: '',
  days: { start: null, end: null },
  place: 'MY_BUSINESS',
  placeName: '',
  placeAddress: '',
  position: null,
  entry: 'FREE',
  price: '',
};

/** Invites people nearby to an event. */
export function ReferenceEventScreen() {
  const { t } = useTranslation();
  const { currency } = useSession();
  const params = useParams<'ReferenceEvent'>();
  const { navigate } = useNavigation();
  const [fields, setFields] = useState(blank);
  // Merges into the latest state rather than the one of this render. OtherPlace calls it after
  // waiting for a position, and text typed during that wait would otherwise be lost.
  const change = (part: Partial<EventFields>) => setFields((typed) => ({ ...typed, ...part }));
  // The checks lacksPlace and lacksPrice are constants declared further down. That works because
  // they are first read on rendering, when the module has been evaluated; calling them at module
  // level above their declaration would throw.
  return (
    <OfferForm
      screen="ReferenceEvent"
      type="EVENT"
      title={t('referenceEvent.title')}
      subtitle={t('referenceEvent.subtitle')}
      submitLabel={t('referenceEvent.submitButton')}
      isBegun={!isSameData(fields, blank)}
      ready={fields.name.trim() !== '' && !lacksPlace(fields) && !lacksPrice(fields)}
      onSubmit={() => navigate('OpportunityPreview', { draft: draftOf(fields, params) })}
    >
      <GlassCard>
        <Field
          label={t('referenceEvent.nameLabel')}
          placeholder={t('referenceEvent.namePlaceholder')}
          value={fields.name}
          onChangeText={(name) => change({ name })}
        />
        <Field
          multiline
          label={t('referenceEvent.descLabel')}
          placeholder={t('referenceEvent.descPlaceholder')}
          value={fields.description}
          onChangeText={(description) => change({ description })}
        />
        <FormLabel>{t('referenceEvent.whenLabel')}</FormLabel>
        <DayRangeField range={fields.days} onChange={(days) => change({ days })} />
      </GlassCard>
      <GlassCard>
        <FormLabel>{t('referenceEvent.whereLabel')}</FormLabel>
        <ChoicePills
          choices={[
            { value: 'MY_BUSINESS', label: t('referenceEvent.myBusiness') },
            { value: 'OTHER', label: t('referenceEvent.otherLocation') },
          ]}
          chosen={fields.place}
          onChoose={(place) => change({ place })}
        />
        {fields.place === 'OTHER' && <OtherPlace fields={fields} change={change} />}
        <FormLabel>{t('referenceEvent.entryLabel')}</FormLabel>
        <ChoicePills
          choices={[
            { value: 'FREE', label: t('referenceEvent.free') },
            { value: 'PAID', label: t('referenceEvent.paid') },
          ]}
          chosen={fields.entry}
          onChoose={(entry) => change({ entry })}
        />
        {fields.entry === 'PAID' && (
          <AmountField
            label={currency}
            placeholder="0"
            value={fields.price}
            onChangeText={(price) => change({ price })}
            error={lacksPrice(fields) ? t('referenceEvent.priceMissing') : null}
          />
        )}
        <PictureField picture={fields.picture} onChange={(picture) => change({ picture })} />
      </GlassCard>
    </OfferForm>
  );
}

/** Of another place buyers read nothing but these: a position alone says nothing to them. */
const lacksPlace = ({ place, placeName, placeAddress }: EventFields): boolean =>
  place === 'OTHER' && !placeName.trim() && !placeAddress.trim();

/**
 * A price that can't be read counts as 0 and is refused like a typed 0. With FREE the text isn't
 * looked at, so a leftover price never blocks the form.
 */
const lacksPrice = ({ entry, price }: EventFields): boolean =>
  entry === 'PAID' && !((readAmount(price) ?? 0) > 0);

interface OtherPlaceProps {
  fields: EventFields;
  change: (part: Partial<EventFields>) => void;
}

/**
 * The typed place lives in the parent's state, because choosing MY_BUSINESS unmounts this part.
 * Choosing OTHER again brings back the name, address and position; only the searching flag starts
 * anew.
 */
function OtherPlace({ fields, change }: OtherPlaceProps) {
  const { t } = useTranslation();
  const guard = useSubmitGuard();
  const [searching, setSearching] = useState(false);
  // Any outcome but 'found' leaves the position as it was, so an earlier point isn't wiped by a
  // later search that finds none.
  const takePosition = async () => {
    setSearching(true);
    const fix = await findPosition();
    if (fix.outcome === 'found') change({ position: fix.point });
    setSearching(false);
  };
  return (
    <>
      <Field
        label={t('referenceEvent.locationNamePlaceholder')}
        value={fields.placeName}
        onChangeText={(placeName) => change({ placeName })}
      />
      <Field
        label={t('referenceEvent.locationAddressPlaceholder')}
        value={fields.placeAddress}
        onChangeText={(placeAddress) => change({ placeAddress })}
        error={lacksPlace(fields) ? t('referenceEvent.placeMissing') : null}
      />
      <OutlineButton
        label={
          fields.position
            ? t('referenceEvent.positionCaptured')
            : searching
              ? '...'
              : t('referenceEvent.usePosition')
        }
        disabled={searching}
        onPress={() => guard(takePosition)}
        style={{ marginTop: 12 }}
      />
    </>
  );
}

/**
 * Builds the draft from the pills first and the typed text second: place and price that were typed
 * but no longer apply are left out. With OTHER, the name ' Port ' and a blank address give
 * locationName 'Port' and locationAddress undefined. With MY_BUSINESS the spread of false adds
 * none of the place keys, even if a position was found before.
 */
function draftOf(
  fields: EventFields,
  { businessId, userId }: { businessId: string; userId: string },
): OfferDraft {
  return {
    businessId,
    createdByUserId: userId,
    type: 'EVENT',
    title: fields.name.trim(),
    description: fields.description.trim() || undefined,
    ...offerDays(fields.days.start, fields.days.end),
    locationType: fields.place,
    ...(fields.place === 'OTHER' && {
      locationName: fields.placeName.trim() || undefined,
      locationAddress: fields.placeAddress.trim() || undefined,
      ...fields.position,
    }),
    priceType: fields.entry,
    priceAmount: fields.entry === 'PAID' ? (readAmount(fields.price) ?? undefined) : undefined,
    actionType: 'CONTACTER',
    imageUri: fields.picture,
  };
}
