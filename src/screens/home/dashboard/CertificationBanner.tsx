import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { IconBadge } from '@/ui/badges';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { surfaceStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** Leads a business that has asked for its certificate to what the certificate brings. */
export function CertificationBanner({ onPress, onInfo }: { onPress: () => void; onInfo: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const title = t('dashboard.sellFastTitle');
  const subtitle = t('dashboard.sellFastSubtitle');
  return (
    <View style={[styles.banner, { backgroundColor: palette.glass }, surfaceStyle(palette)]}>
      <Press label={`${title}, ${subtitle}`} onPress={onPress} style={styles.way}>
        <IconBadge d={icons.megaphone} tone="amber" size={42} />
        <View style={{ flex: 1 }}>
          <AText w={600} size="item" numberOfLines={1}>
            {title}
          </AText>
          <AText size="detail" style={{ color: palette.muted }}>
            {subtitle}
          </AText>
        </View>
      </Press>
      <Press label={t('dashboard.moreInfo')} onPress={onInfo} hitSlop={10} style={styles.info}>
        <Icon d={icons.info} color={palette.brand} size={24} />
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    marginHorizontal: 20,
    marginTop: 16,
    borderRadius: 24,
    flexDirection: 'row',
    alignItems: 'center',
  },
  way: { flex: 1, minHeight: 68, padding: 12, flexDirection: 'row', alignItems: 'center', gap: 12 },
  info: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
});
