import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { IconBadge } from '@/ui/badges';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { icons } from '@/ui/icons';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';

/** Invites to protect an account that has no password yet. */
export function PasswordCard({ onCreate, onLater }: { onCreate: () => void; onLater: () => void }) {
  const { palette } = useAube();
  const { t } = useTranslation();
  return (
    <GlassCard>
      <View style={styles.row}>
        <IconBadge d={icons.shield} tone="amber" size={36} />
        <AText w={600} size="item" style={{ flex: 1 }}>
          {t('accueil.passwordCardTitle')}
        </AText>
      </View>
      <AText style={[styles.body, { color: palette.ink3 }]}>{t('accueil.passwordCardBody')}</AText>
      <View style={styles.row}>
        <OutlineButton label={t('accueil.passwordCardCreate')} onPress={onCreate} style={styles.create} />
        <LinkText label={t('accueil.passwordCardLater')} onPress={onLater} />
      </View>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  body: { fontSize: textSize.detail, lineHeight: 19, marginTop: 8, marginBottom: 10 },
  // The way to a sale stands below: on a small phone it must not be pushed out of sight.
  create: { flex: 1, minHeight: 44 },
});
