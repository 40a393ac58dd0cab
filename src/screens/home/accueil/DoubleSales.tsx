import { useIsFocused } from '@react-navigation/native';
import { useTranslation } from '@/i18n/I18nProvider';
import { findDoubleSales } from '@/services/sales/soldOrders';
import { Notice } from '@/ui/notices';
import { useRecords } from '@/ui/useRecords';
import { useTicks } from '@/ui/useTicks';

/** The other phone's sale comes with a pull, while this screen may be in view. */
const REFRESH_MS = 30_000;

/** Names the sales of which one has to be cancelled: their order was cashed in on two phones. */
export function DoubleSales({ businessId }: { businessId: string }) {
  const { t } = useTranslation();
  const { data: doubles = [], reload } = useRecords(`doubleSales:${businessId}`, () =>
    findDoubleSales(businessId),
  );
  useTicks(REFRESH_MS, reload, useIsFocused());
  return doubles.map(([a, b]) => <Notice key={b}>{t('accueil.orderCashedInTwice', { a, b })}</Notice>);
}
