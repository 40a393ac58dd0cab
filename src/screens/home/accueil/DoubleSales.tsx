import { useTranslation } from '@/i18n/I18nProvider';
import { findDoubleSales } from '@/services/sales/soldOrders';
import { Notice } from '@/ui/notices';
import { useRecords } from '@/ui/useRecords';

/** Says which sale to cancel when an order was cashed in on two phones. */
export function DoubleSales({ businessId }: { businessId: string }) {
  const { t } = useTranslation();
  const { data: doubles = [] } = useRecords(`doubleSales:${businessId}`, () => findDoubleSales(businessId));
  return doubles.map(([a, b]) => <Notice key={b}>{t('accueil.orderCashedInTwice', { a, b })}</Notice>);
}
