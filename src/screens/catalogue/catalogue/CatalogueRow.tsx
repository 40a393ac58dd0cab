import { useTranslation } from '@/i18n/I18nProvider';
import type { CatalogueEntry, UncountedEntry } from '@/services/catalogue/catalogue';
import { formatDateShort } from '@/services/dates';
import { ArticlePicture } from '@/ui/ArticlePicture';
import { ListRow } from '@/ui/ListRow';
import { useAmountFormat } from '@/ui/useAmountFormat';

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
  const format = useAmountFormat('books');
  const tag = tagOf(entry);
  const sales = () => {
    const { totalSalesCount: count, lastSaleDate } = entry;
    if (count === undefined) return UNCOUNTED;
    if (!lastSaleDate) return t('catalogue.neverSold');
    return t('catalogue.salesCount', { count, date: formatDateShort(lastSaleDate, language) });
  };
  const price = format(entry.selling_price);
  return (
    <ListRow
      label={[entry.name, price, tag && t(tag.text)].filter(Boolean).join(', ')}
      picture={<ArticlePicture article={entry} />}
      title={entry.name}
      subtitle={sales()}
      tags={[tag ? { label: t(tag.text), tone: tag.tone } : { label: UNCOUNTED, tone: 'grey' }]}
      amount={price}
      onPress={onPress}
    />
  );
}
