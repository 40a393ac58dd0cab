/*
 * Shows the entries of `SOCIAL_LINKS` as rows, with a tag where the business has an address stored
 * and an invitation to add one where it hasn't. Tapping a row keeps that link as `opened`, which
 * brings up a bottom sheet with a form for its address. Confirming passes link and address to
 * `onSave`, and the sheet closes once that promise has resolved.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton, LinkText } from '@/ui/buttons';
import { Field } from '@/ui/fields';
import { Glyph } from '@/ui/glyph';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';
import { SOCIAL_LINKS, type SocialLink } from '../socialLinks';

interface SocialCardProps {
  business: BusinessRow;
  onSave: (link: SocialLink, address: string) => Promise<void>;
}

/** The business elsewhere on the web. */
export function SocialCard({ business, onSave }: SocialCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // The link being edited, null while the sheet is shut. It decides both whether the sheet is
  // visible and which form is in it, so the two can't disagree.
  const [opened, setOpened] = useState<SocialLink | null>(null);
  const close = () => setOpened(null);
  return (
    <>
      <SectionLabel>{t('boutiqueManage.socialLabel')}</SectionLabel>
      <ListCard mt={4}>
        {SOCIAL_LINKS.map((link) => (
          <ListRow
            key={link.key}
            title={link.label}
            end={
              business[link.field] ? (
                <Tag label={t('boutiqueManage.linked')} />
              ) : (
                <AText w={600} style={{ color: palette.brand }}>
                  {t('boutiqueManage.addLink')}
                </AText>
              )
            }
            onPress={() => setOpened(link)}
          />
        ))}
      </ListCard>
      <BottomSheet visible={opened !== null} onClose={close}>
        {opened && (
          <LinkForm
            key={opened.key}
            link={opened}
            stored={business[opened.field] ?? ''}
            onSave={(address) => onSave(opened, address)}
            onClose={close}
          />
        )}
      </BottomSheet>
    </>
  );
}

interface LinkFormProps {
  link: SocialLink;
  stored: string;
  onSave: (address: string) => Promise<void>;
  onClose: () => void;
}

function LinkForm({ link, stored, onSave, onClose }: LinkFormProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { submit, busy, error } = useSubmission();
  // `stored` only seeds the state when the form mounts, so a reload of the business doesn't
  // overwrite what is being typed. The parent gives the form the link's key, so another link
  // starts with its own address.
  const [address, setAddress] = useState(stored);
  return (
    <View style={styles.form}>
      <View style={styles.head}>
        <Glyph name={link.icon} size={24} color={palette.brand} />
        <AText w={700} size="heading">
          {link.label}
        </AText>
      </View>
      <Field
        autoFocus
        label="URL"
        placeholder="https://..."
        autoCapitalize="none"
        autoCorrect={false}
        keyboardType="url"
        value={address}
        onChangeText={setAddress}
        error={error}
      />
      <HeroButton
        label={t('common.confirm')}
        loading={busy}
        onPress={() =>
          submit(async () => {
            // The order matters: if saving throws, `onClose` isn't reached, and the sheet stays
            // open with the typed address and the error under the field.
            await onSave(address);
            onClose();
          })
        }
      />
      <LinkText label={t('common.cancel')} onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
});
