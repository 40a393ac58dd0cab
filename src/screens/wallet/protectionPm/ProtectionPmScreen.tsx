import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { CHARTER_ICONS } from '@/services/offers/charterIcons';
import { IconBadge } from '@/ui/badges';
import { AubeHeader } from '@/ui/header';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

const PROTECTIONS = [
  { name: 'pin', icon: 'shield' },
  { name: 'pause', icon: 'clock' },
  { name: 'limit', icon: 'bolt' },
  { name: 'history', icon: 'doc' },
  { name: 'once', icon: 'check' },
] as const;

/** What keeps the money in the wallet safe. */
export function ProtectionPmScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const scrollEnd = useScrollEnd();
  return (
    <AubeScreen>
      <AubeHeader title={t('wallet.protected')} screen="ProtectionPm" />
      <ScrollView contentContainerStyle={{ paddingTop: 4, paddingBottom: scrollEnd }}>
        {PROTECTIONS.map(({ name, icon }) => (
          <GlassCard key={name} pad={[16, 16]} style={styles.card}>
            <IconBadge d={CHARTER_ICONS[icon]} />
            <View style={styles.texts}>
              <AText w={700} size="item">
                {t(`protection.${name}Title`)}
              </AText>
              <AText size="message" style={{ lineHeight: 21, color: palette.muted }}>
                {t(`protection.${name}Text`)}
              </AText>
            </View>
          </GlassCard>
        ))}
      </ScrollView>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'flex-start', gap: 14 },
  texts: { flex: 1, gap: 4 },
});
