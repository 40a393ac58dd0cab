/*
 * Edits a person's name and city in one form, with the photo and the phone number beside them.
 * Name and city are held as typed text and written only by the save button. Photo and number go
 * their own ways, and a changed number reloads the user without touching that text. The phone part
 * switches between a row showing the number and the form that changes it, and while that form is
 * open the save and cancel buttons are gone.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { UserRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { updateUserCity, updateUserFullName } from '@/services/accounts/users';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { Field, FieldError } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useNextKey } from '@/ui/useNextKey';
import type { PhotoChange } from '@/ui/usePhotoChange';
import { useSubmission } from '@/ui/useSubmission';
import { PhoneChange } from './PhoneChange';
import { UserPhoto } from './UserPhoto';

interface PersonEditorProps {
  user: UserRow;
  photo: PhotoChange;
  /**
   * Decides two things: whether the phone form is open at first, and whether the phone part stands
   * above or below the other fields.
   */
  startsWithPhone: boolean;
  reload: () => Promise<void>;
  onClose: () => void;
  onPhoneChanged?: () => void;
}

/** What was typed is kept here: a new photo or number reloads the record alone. */
export function PersonEditor({
  user,
  photo,
  startsWithPhone,
  reload,
  onClose,
  onPhoneChanged = () => {},
}: PersonEditorProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { busy, error, submit } = useSubmission();
  // The name is put together once, at the first render. First and last name 'Awa' give 'Awa' and
  // not 'Awa Awa', and a missing last name leaves no space behind.
  const [name, setName] = useState(() => fullNameOf(user));
  // A missing city is shown as an empty field, and saving an empty or blank field stores null
  // again.
  const [city, setCity] = useState(user.city ?? '');
  const [changingPhone, setChangingPhone] = useState(startsWithPhone);

  // The back key does the same as the arrow in the header: it closes the editor, and unsaved text
  // is lost.
  useBackKey(onClose);

  const save = () =>
    submit(async () => {
      // The two writes run one after the other. If the second fails, the name is already stored,
      // and the form stays open with the typed text for another try.
      await updateUserFullName(user.id, name.trim(), null);
      await updateUserCity(user.id, city.trim() || null);
      // The record is read again before the form closes, so what lies behind it has the new values
      // at hand.
      await reload();
      onClose();
    });
  const next = useNextKey(['name', 'city'], save);

  // Built once and placed in one of two spots below. The spot depends on startsWithPhone and not
  // on changingPhone, so the part doesn't jump when it opens or closes.
  const phone = changingPhone ? (
    <PhoneChange
      user={user}
      onChanged={async () => {
        // The order counts: the row that comes back shows user.phone_number, so the record is
        // reloaded before the form gives way to it. The parent is told last, when the new number
        // is in place.
        await reload();
        setChangingPhone(false);
        onPhoneChanged();
      }}
      onClose={() => setChangingPhone(false)}
    />
  ) : (
    <ListCard>
      <ListRow
        title={t('settings.v2.phone')}
        subtitle={user.phone_number}
        onPress={() => setChangingPhone(true)}
      />
    </ListCard>
  );

  return (
    <>
      <AubeHeader title={t('settings.editProfileButton')} screen="Settings" onBack={onClose} />
      <FormFrame
        error={error}
        bar={
          // A number being typed has its own button: this one would close the form without it.
          !changingPhone && (
            <>
              <HeroButton label={t('common.save')} loading={busy} onPress={save} />
              <View style={{ marginTop: 14 }}>
                <LinkText label={t('common.cancel')} onPress={onClose} />
              </View>
            </>
          )
        }
      >
        {/* Whoever came for the number has its field and button over the open keyboard. */}
        {startsWithPhone && phone}
        <GlassCard pad={[20, 16]}>
          <View style={styles.photo}>
            <UserPhoto name={user.first_name} photoUri={user.photo_uri} photo={photo} size={96} />
            <AText size="detail" style={{ color: palette.muted, textAlign: 'center' }}>
              {t(user.photo_uri ? 'settings.v2.changePhoto' : 'settings.photoHint')}
            </AText>
            {user.photo_uri && (
              <LinkText
                label={t('settings.v2.removePhoto')}
                color={palette.red.accent}
                onPress={photo.remove}
              />
            )}
            <FieldError>{photo.message}</FieldError>
          </View>
          <Field
            label={t('settings.nameLabel')}
            placeholder={t('settings.namePlaceholder')}
            value={name}
            onChangeText={setName}
            autoCapitalize="words"
            {...next('name')}
          />
          <Field
            label={t('settings.cityTitle')}
            placeholder={t('settings.cityPlaceholder')}
            value={city}
            onChangeText={setCity}
            {...next('city')}
          />
        </GlassCard>
        {!startsWithPhone && phone}
      </FormFrame>
    </>
  );
}

/** A single word serves as first and last name at sign-up. */
const fullNameOf = ({ first_name, last_name }: Pick<UserRow, 'first_name' | 'last_name'>): string =>
  [first_name, last_name !== first_name && last_name].filter(Boolean).join(' ');

const styles = StyleSheet.create({
  photo: { alignItems: 'center', gap: 12, marginBottom: 8 },
});
