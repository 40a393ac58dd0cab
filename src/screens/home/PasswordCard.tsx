/*
 * Draws a card with a shield, a short text and two ways to answer: create a password or leave it
 * for later. It keeps no state and does not hide itself; both presses go straight to the functions
 * it was given, so whoever shows the card must also take it away.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { IconBadge } from '@/ui/badges';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { icons } from '@/ui/icons';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** Invites to protect an account that has no password yet. */
export function PasswordCard({ onCreate, onLater }: { onCreate: () => void; onLater: () => void }) {
  const { palette } = useAube();
  const { t } = useTranslation();
  // The button takes the width that the link leaves over, so a longer translation of the link
  // narrows the button.
  return (
    <GlassCard pad={[16, 16]}>
      <View style={{ flexDirection: 'row', gap: 14 }}>
        <IconBadge d={icons.shield} tone="amber" />
        <View style={{ flex: 1, gap: 4 }}>
          <AText w={600} style={{ fontSize: 17 }}>
            {t('accueil.passwordCardTitle')}
          </AText>
          <AText style={{ fontSize: 14, lineHeight: 20, color: palette.ink3 }}>
            {t('accueil.passwordCardBody')}
          </AText>
        </View>
      </View>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: 20, marginTop: 14 }}>
        <OutlineButton label={t('accueil.passwordCardCreate')} onPress={onCreate} style={{ flex: 1 }} />
        <LinkText label={t('accueil.passwordCardLater')} onPress={onLater} />
      </View>
    </GlassCard>
  );
}
