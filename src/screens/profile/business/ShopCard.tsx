/*
 * Shows a business's shop address as a QR code and offers to share the same address as text. Both
 * are built from the slug at each render, so the code that is scanned and the link that is sent
 * can't differ. A failed share is ignored. The button for managing the shop appears only when the
 * parent passes onManage.
 */
import { StyleSheet, View } from 'react-native';
import { SvgXml } from 'react-native-svg';
import { BOUTIQUE_BASE_URL } from '@/api/config';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { shareText } from '@/platform/share';
import { qrSvg } from '@/services/documents/qrCode';
import { OutlineButton } from '@/ui/buttons';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface ShopCardProps {
  business: BusinessRow;
  subtitle: string;
  /** Absent for those who don't run the shop. */
  onManage?: () => void;
}

/** The address of the online shop, to be scanned or sent on. */
export function ShopCard({ business, subtitle, onManage }: ShopCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // With the slug 'chez-awa' the address ends in /boutique/chez-awa.
  const url = `${BOUTIQUE_BASE_URL}/boutique/${business.boutique_slug}`;
  // When this gives nothing, the white plate is left out and the rest of the card still stands.
  // The size of 150 is repeated where the image is drawn.
  const code = qrSvg(url, 150, '#0B5C47');
  const message = { businessName: business.business_name, url };
  return (
    <>
      <GlassCard pad={[20, 16]} style={{ alignItems: 'center' }}>
        <AText w={700} size="heading" style={{ textAlign: 'center' }}>
          {business.business_name || t('businessProfile.unnamed')}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {subtitle}
        </AText>
        {code && (
          <View style={styles.plate}>
            <SvgXml xml={code} width={150} height={150} />
          </View>
        )}
        <AText size="detail" style={{ color: palette.muted }}>
          {t('businessProfile.cardScanHint')}
        </AText>
      </GlassCard>
      <View style={styles.buttons}>
        <OutlineButton
          label={t('businessProfile.shareBoutique')}
          onPress={() => shareText(t('businessProfile.shareMessage', message)).catch(() => {})}
          style={{ flex: 1 }}
        />
        {onManage && (
          <OutlineButton label={t('boutiqueManage.title')} onPress={onManage} style={{ flex: 1 }} />
        )}
      </View>
    </>
  );
}

/**
 * The plate stays white whatever the theme, as scanners need dark modules on a light ground. Its
 * padding leaves a light margin of 16 round the code, so it is 182 wide.
 */
const styles = StyleSheet.create({
  plate: { backgroundColor: '#FFFFFF', borderRadius: 20, padding: 16, marginVertical: 14 },
  buttons: { flexDirection: 'row', gap: 10, marginHorizontal: 20, marginTop: 12 },
});
