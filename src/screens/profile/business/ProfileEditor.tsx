/*
 * Shows the edit form for a business on top of a draft kept by useProfileEditor. The fields read
 * from the draft and send back only the part they change, and the button in the bottom bar is what
 * calls save. The logo is the exception: its card writes it directly and is given reload for that.
 * Opening hours come from the stored row until the draft has a week of its own, and extra phone
 * numbers travel as a keyed list inside the draft.
 */
import { useRef, useState } from 'react';
import { type ScrollView, StyleSheet, View } from 'react-native';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useAskBeforeClosing } from '@/navigation/useAskBeforeLeaving';
import { useParams } from '@/navigation/useNavigation';
import { openPhoneSettings } from '@/platform/phoneSettings';
import { updateBusinessLogo } from '@/services/accounts/businesses';
import { MAX_EXTRA_PHONES } from '@/services/phoneNumbers';
import { hoursColumnsOf, seedEditorWeek } from '@/services/profile/weeklyHours';
import { HeroButton, LinkText } from '@/ui/buttons';
import { CurrencySheet, currencyLabel } from '@/ui/CurrencySheet';
import { FormFrame, showEnd } from '@/ui/FormFrame';
import { Field, FieldError, FormLabel } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { BusinessLogo } from '@/ui/LetterTile';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { usePhotoChange } from '@/ui/usePhotoChange';
import { HoursEditor } from './HoursEditor';
import type { ProfileDraft } from './profileChanges';
import { SECTORS } from './sectors';
import { useProfileEditor } from './useProfileEditor';

/**
 * The same number feeds a field's maxLength and, for the receipt message and the description, the
 * counter under it, so limit and counter can't drift apart.
 */
const LONGEST = { specialty: 150, receiptMessage: 150, description: 200 };

interface ProfileEditorProps {
  business: BusinessRow;
  reload: () => Promise<void>;
  onClose: () => void;
}

export function ProfileEditor({ business, reload, onClose }: ProfileEditorProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const page = useRef<ScrollView>(null);
  const { draft, change, isChanged, busy, error, save } = useProfileEditor(business, reload, onClose);
  // The header's back button uses this wrapped close, which is told whether the draft has changed,
  // while the bare onClose goes to the editor hook. Wiring the header to onClose directly would
  // drop edits without a question.
  const close = useAskBeforeClosing(isChanged, onClose);
  // Paging through the days leaves the draft alone, so without a week in it the seed is worked out
  // again from the current row on each render. The first real edit in HoursEditor stores the whole
  // week in the draft, and from then on the row's columns no longer matter to the form.
  const week = draft.week ?? seedEditorWeek(...hoursColumnsOf(business));
  // Called on focus by the two public texts, the last fields of the form; it reaches the scroll
  // view through the ref handed to FormFrame.
  const toEnd = () => showEnd(page);

  // Save is disabled while the name is blank: a name of three spaces trims to an empty string and
  // counts as missing. The button checks no other field.
  return (
    <>
      <AubeHeader title={t('businessProfile.editTitle')} screen="BusinessProfileEdit" onBack={close} />
      <FormFrame
        ref={page}
        error={error}
        bar={
          <HeroButton label={t('common.save')} disabled={!draft.name.trim()} loading={busy} onPress={save} />
        }
      >
        <LogoCard business={business} reload={reload} />
        <GlassCard pad={[8, 16, 18]}>
          <Field
            label={t('businessProfile.nameLabel')}
            value={draft.name}
            onChangeText={(name) => change({ name })}
          />
          <FormLabel>{t('businessProfile.sectorLabel')}</FormLabel>
          <View style={styles.pills}>
            {SECTORS.map(({ type, label }) => (
              <Pill
                key={type}
                label={t(label)}
                selected={draft.sector === type}
                onPress={() => change({ sector: type })}
              />
            ))}
          </View>
          <Field
            label={t('businessProfile.activitySpecialtyLabel')}
            placeholder={t('businessProfile.activitySpecialtyPlaceholder')}
            value={draft.specialty}
            maxLength={LONGEST.specialty}
            onChangeText={(specialty) => change({ specialty })}
          />
          <AText size="caption" style={{ color: palette.muted, marginTop: 6 }}>
            {t('businessProfile.activitySpecialtyHelp')}
          </AText>
          <CurrencyChoice value={draft.currency} onSelect={(currency) => change({ currency })} />
          <FormLabel>{t('businessProfile.phoneLabel')}</FormLabel>
          <PhoneNumberInput value={draft.phone} onChangeValue={(phone) => change({ phone })} />
          <ExtraPhones draft={draft} change={change} />
          <Field
            label={t('businessProfile.addressLabel')}
            value={draft.address}
            onChangeText={(address) => change({ address })}
          />
          <Field
            label={t('businessProfile.cityLabel')}
            value={draft.city}
            onChangeText={(city) => change({ city })}
          />
        </GlassCard>

        <SectionLabel>{t('businessProfile.sectionHours')}</SectionLabel>
        <HoursEditor week={week} onChange={(edited) => change({ week: edited })} />

        <SectionLabel>{t('businessProfile.sectionPublic')}</SectionLabel>
        <GlassCard pad={[8, 16, 18]} mt={6}>
          <Field
            label={t('businessProfile.customMessageLabel')}
            placeholder={t('businessProfile.customMessagePlaceholder')}
            value={draft.receiptMessage}
            maxLength={LONGEST.receiptMessage}
            onChangeText={(receiptMessage) => change({ receiptMessage })}
            onFocus={toEnd}
          />
          <Count typed={draft.receiptMessage} of={LONGEST.receiptMessage} />
          <Field
            label={t('businessProfile.boutiqueDescriptionLabel')}
            placeholder={t('businessProfile.boutiqueDescriptionPlaceholder')}
            value={draft.description}
            maxLength={LONGEST.description}
            multiline
            onChangeText={(description) => change({ description })}
            onFocus={toEnd}
          />
          <Count typed={draft.description} of={LONGEST.description} />
        </GlassCard>
      </FormFrame>
    </>
  );
}

/**
 * Counts UTF-16 units, as string length does, so a simple smiley emoji takes two; five plain
 * letters in the receipt message show as 5/150.
 */
const Count = ({ typed, of }: { typed: string; of: number }) => {
  const { palette } = useAube();
  return (
    <AText size="small" style={{ color: palette.muted, textAlign: 'right', marginTop: 4 }}>
      {`${typed.length}/${of}`}
    </AText>
  );
};

/** Written at once, whatever becomes of the rest of the form. */
function LogoCard({ business, reload }: Pick<ProfileEditorProps, 'business' | 'reload'>) {
  const { userId } = useParams<'BusinessProfile'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  // Saves the logo by itself, outside the draft, so leaving the form without saving does not undo
  // it.
  const save = (logo: string | null) => updateBusinessLogo(business.id, userId, logo);
  // While busy, both links lose their onPress and the first shows an ellipsis, so no second pick
  // or removal can start from here before the running one ends.
  const logo = usePhotoChange({ kind: 'profile', save, reload });
  const pickLabel = t(business.logo_uri ? 'businessProfile.replaceLogo' : 'businessProfile.addLogo');
  // The settings link is chosen by comparing the message with a translated text, so the hook must
  // hand out exactly the text of logoPermissionBlocked in the same language; another wording would
  // hide the link. BusinessLogo is keyed by the URI, so a new picture mounts a fresh component
  // instead of keeping the old one's state.
  return (
    <GlassCard>
      <View style={styles.logo}>
        <BusinessLogo
          key={business.logo_uri}
          name={business.business_name}
          logoUri={business.logo_uri}
          size={72}
        />
        <View style={styles.logoActions}>
          <LinkText
            label={logo.busy ? '…' : pickLabel}
            color={palette.brand}
            onPress={logo.busy ? undefined : logo.pick}
          />
          {business.logo_uri && (
            <LinkText
              label={t('businessProfile.removeLogo')}
              color={palette.red.accent}
              onPress={logo.busy ? undefined : logo.remove}
            />
          )}
        </View>
      </View>
      <FieldError>{logo.message}</FieldError>
      {logo.message === t('businessProfile.logoPermissionBlocked') && (
        <View style={{ marginTop: 10 }}>
          <LinkText label={t('businessProfile.openSettings')} onPress={openPhoneSettings} />
        </View>
      )}
    </GlassCard>
  );
}

/**
 * The chosen code goes straight to the caller; only the visibility of the sheet is kept here.
 */
function CurrencyChoice({ value, onSelect }: { value: string; onSelect: (code: string) => void }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const [open, setOpen] = useState(false);
  return (
    <>
      <FormLabel>{t('businessProfile.currencyLabel')}</FormLabel>
      <Press
        label={currencyLabel(value, language)}
        onPress={() => setOpen(true)}
        style={[styles.currency, { borderColor: palette.border, backgroundColor: palette.white }]}
      >
        <AText size="body" numberOfLines={1} style={{ flex: 1 }}>
          {currencyLabel(value, language)}
        </AText>
        <Icon d={icons.down} color={palette.muted} size={18} stroke={2} />
      </Press>
      <CurrencySheet
        visible={open}
        value={value}
        title={t('businessProfile.currencyLabel')}
        onSelect={onSelect}
        onClose={() => setOpen(false)}
      />
    </>
  );
}

interface ExtraPhonesProps {
  draft: ProfileDraft;
  change: (part: Partial<ProfileDraft>) => void;
}

/**
 * Sends a whole new list for each edit: typing swaps the entry with the same key, removing filters
 * that key out, and adding appends an empty number. The add link goes away once MAX_EXTRA_PHONES
 * entries exist.
 */
function ExtraPhones({ draft: { extraPhones }, change }: ExtraPhonesProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // One above the highest key in use, so a new entry can't clash with a present one: keys 0 and 2
  // give 3, where the list length would give 2 again. The -1 covers an empty list, for which the
  // first key becomes 0. Stable keys keep each input's state with its number when an earlier one
  // is removed.
  const nextKey = 1 + Math.max(-1, ...extraPhones.map(({ key }) => key));
  return (
    <View style={{ gap: 12, marginTop: 12 }}>
      {extraPhones.map(({ key, number }) => (
        <View key={key} style={{ gap: 10 }}>
          <PhoneNumberInput
            value={number}
            onChangeValue={(typed) =>
              change({
                extraPhones: extraPhones.map((one) => (one.key === key ? { key, number: typed } : one)),
              })
            }
          />
          <LinkText
            label={t('businessProfile.removePhone')}
            color={palette.red.accent}
            onPress={() => change({ extraPhones: extraPhones.filter((one) => one.key !== key) })}
          />
        </View>
      ))}
      {extraPhones.length < MAX_EXTRA_PHONES && (
        <LinkText
          label={t('businessProfile.addPhone')}
          color={palette.brand}
          onPress={() => change({ extraPhones: [...extraPhones, { key: nextKey, number: '' }] })}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  logo: { flexDirection: 'row', alignItems: 'center', gap: 18 },
  logoActions: { flex: 1, gap: 14, alignItems: 'flex-start' },
  currency: {
    minHeight: 52,
    borderRadius: 16,
    borderWidth: 1.5,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
});
