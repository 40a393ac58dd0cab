import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { CatalogueEntry, UncountedEntry } from '@/services/catalogue/catalogue';
import { formatDateShort } from '@/services/dates';
import { ArticlePicture } from '@/ui/ArticlePicture';
import { fmtF } from '@/ui/format';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';

const STOCK_TAGS = {
  OUT: { text: 'catalogue.stockOut', tone: 'red' },
  LOW: { text: 'catalogue.stockLow', tone: 'amber' },
  OK: { text: 'catalogue.stockOk', tone: 'green' },
} as const;

const tagOf = ({ article_type, stockStatus }: CatalogueEntry | UncountedEntry) => {
  if (article_type === 'SERVICE') return { text: 'vente.service', tone: 'blue' } as const;
  if (stockStatus === undefined) return null;
  return stockStatus ? STOCK_TAGS[stockStatus] : ({ text: 'catalogue.notIntegrated', tone: 'grey' } as const);
};

/** Figures that are still being added up keep their place in the row. */
const UNCOUNTED = '…';

export function CatalogueRow({
  entry,
  onPress,
}: {
  entry: CatalogueEntry | UncountedEntry;
  onPress: () => void;
}) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const tag = tagOf(entry);
  const sales = () => {
    const { totalSalesCount: count, lastSaleDate } = entry;
    if (count === undefined) return UNCOUNTED;
    if (!lastSaleDate) return t('catalogue.neverSold');
    return t('catalogue.salesCount', { count, date: formatDateShort(lastSaleDate, language) });
  };
  const price = fmtF(entry.selling_price);
  const label = [entry.name, price, tag && t(tag.text)].filter(Boolean).join(', ');
  return (
    <Press label={label} onPress={onPress}>
      <GlassCard pad={[12, 14]} mt={10} style={styles.row}>
        <ArticlePicture article={entry} />
        <View style={styles.middle}>
          <ItemName w={600} style={{ fontSize: 17 }}>
            {entry.name}
          </ItemName>
          <AText numberOfLines={1} style={{ fontSize: 14, color: palette.muted }}>
            {sales()}
          </AText>
          <Tag label={tag ? t(tag.text) : UNCOUNTED} tone={tag?.tone ?? 'grey'} style={{ marginTop: 4 }} />
        </View>
        <AText w={700} style={{ fontSize: 17, color: palette.brand }}>
          {price}
        </AText>
      </GlassCard>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { borderRadius: 22, flexDirection: 'row', alignItems: 'center', gap: 12 },
  middle: { flex: 1, gap: 1 },
});
