import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TradeCatalog } from '@/services/catalogue/tradeCatalogs';
import { HeroButton } from '@/ui/buttons';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';

interface TradeOfferCardProps {
  trade: TradeCatalog;
  busy: boolean;
  error: string | null;
  onAccept: () => void;
  onClose: () => void;
}

export function TradeOfferCard({ trade, busy, error, onAccept, onClose }: TradeOfferCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <>
      <GlassCard pad={[16, 18, 18]}>
        <View style={styles.top}>
          <AText w={700} style={styles.title}>
            {`✦ ${t('catalogue.tradeSuggestionTitle', { trade: trade.label })}`}
          </AText>
          <Press label="Fermer" onPress={onClose} disabled={busy} hitSlop={14}>
            <Icon d={icons.close} color={palette.muted} size={20} stroke={2} />
          </Press>
        </View>
        <AText size="message" style={{ lineHeight: 21, color: palette.ink2, marginTop: 6 }}>
          {t('catalogue.tradeSuggestionBody', { count: trade.items.length })}
        </AText>
        <HeroButton
          label={t('catalogue.tradeSuggestionButton')}
          loading={busy}
          onPress={onAccept}
          style={{ marginTop: 14 }}
        />
      </GlassCard>
      {error && <Notice>{error}</Notice>}
    </>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  title: { flex: 1, fontSize: textSize.item, lineHeight: 23 },
});
