import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { openDialler } from '@/services/dialler';
import { formatPhoneWithCountryCode } from '@/services/phoneNumbers';
import { Avatar } from '@/ui/badges';
import { DiagonalFill } from '@/ui/gradient';
import { AideButton, BackButton, HeaderRow } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { ClientDetail } from './useClientDetail';

/** Who the customer is, on the brand's colours, with the ways to call and to correct. */
export function ClientHeader({ client }: { client: ClientDetail }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { identity } = client;
  const { full_name: name, phone_number } = client.customer!;
  const phone = phone_number && formatPhoneWithCountryCode(phone_number);
  return (
    <View style={[styles.band, { backgroundColor: palette.hero.colors[0] }]}>
      <DiagonalFill {...palette.hero} flat={palette.hero.colors[0]} />
      <HeaderRow>
        <BackButton />
        <View style={{ flex: 1 }} />
        <AideButton screen="ClientDetail" />
      </HeaderRow>
      <View style={styles.person}>
        <Avatar name={name} photoUri={identity?.photoUri} size={72} />
        <View style={{ flex: 1, gap: 2 }}>
          <AText w={700} numberOfLines={2} accessibilityRole="header" size="header" style={styles.name}>
            {name}
          </AText>
          {phone && (
            <AText size="body" style={styles.light}>
              {phone}
            </AText>
          )}
          {identity && (
            <View style={styles.badge}>
              <AText w={600} size="caption" style={styles.badgeText}>
                {t('clientDetail.linkedSorimoAccount')}
              </AText>
            </View>
          )}
        </View>
      </View>
      <View style={styles.buttons}>
        {phone && (
          <HeaderButton icon={icons.call} label={t('clientDetail.call')} onPress={() => openDialler(phone)} />
        )}
        <HeaderButton
          icon={icons.edit}
          label={t('clientDetail.editButton')}
          onPress={() => client.edit.setOpen(true)}
        />
      </View>
    </View>
  );
}

const HeaderButton = ({ icon, label, onPress }: { icon: string; label: string; onPress: () => void }) => (
  <Press label={label} onPress={onPress} style={styles.button}>
    <Icon d={icon} color="#FFFFFF" size={20} stroke={2} />
    <AText w={600} size="body" style={{ color: '#FFFFFF' }}>
      {label}
    </AText>
  </Press>
);

const styles = StyleSheet.create({
  band: {
    paddingBottom: 20,
    overflow: 'hidden',
    borderBottomLeftRadius: 30,
    borderBottomRightRadius: 30,
  },
  person: { flexDirection: 'row', alignItems: 'center', gap: 16, marginHorizontal: 20, marginTop: 18 },
  name: { lineHeight: 28, color: '#FFFFFF' },
  light: { color: '#FFFFFF' },
  badge: {
    alignSelf: 'flex-start',
    marginTop: 4,
    borderRadius: 10,
    paddingHorizontal: 10,
    paddingVertical: 4,
    backgroundColor: '#FFFFFF',
  },
  badgeText: { color: '#0B5C47' },
  buttons: { flexDirection: 'row', gap: 12, marginHorizontal: 20, marginTop: 18 },
  button: {
    flex: 1,
    minHeight: 48,
    borderRadius: 24,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    backgroundColor: 'rgba(255, 255, 255, .2)',
  },
});
