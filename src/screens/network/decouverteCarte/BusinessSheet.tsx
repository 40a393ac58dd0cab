/*
 * Draws a bar with a business's name and type, a button to its shop, one for directions and a link
 * to close. It keeps no state: what a press does is up to the callbacks.
 */
import { StyleSheet, View } from 'react-native';
import type { DiscoveredBusiness } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/**
 * The callbacks get no business, so the caller has to bind them to the same one that it passes
 * here.
 */
interface BusinessSheetProps {
  business: DiscoveredBusiness;
  onShop: () => void;
  onGuide: () => void;
  onClose: () => void;
}

/** Stands under the map while a business is selected there. */
export function BusinessSheet({ business, onShop, onGuide, onClose }: BusinessSheetProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <BottomBar>
      <AText w={700} size="heading" numberOfLines={2} accessibilityRole="header">
        {business.business_name}
      </AText>
      <AText size="message" style={{ color: palette.muted, marginTop: 2 }}>
        {business.business_type}
      </AText>
      <View style={styles.buttons}>
        <HeroButton label={t('decouverteCarte.viewBoutique')} onPress={onShop} style={styles.shop} />
        <OutlineButton label={t('decouverteCarte.guideMe')} onPress={onGuide} style={styles.guide} />
      </View>
      <LinkText label={t('decouverteCarte.close')} onPress={onClose} />
    </BottomBar>
  );
}

/**
 * Spare width is shared 3 to 2: of 50 free points the shop button gets 30 and the guide 20.
 */
const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 10, marginTop: 14, marginBottom: 16 },
  shop: { flexGrow: 3, flexShrink: 1 },
  guide: { flexGrow: 2 },
});
