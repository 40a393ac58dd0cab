import { useTranslation } from '@/i18n/I18nProvider';
import { findRefundedDeposits } from '@/services/sales/refundedDeposits';
import { Notice } from '@/ui/notices';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useRecords } from '@/ui/useRecords';

/** Says which sale to cancel when its booking was cancelled while the till had no line. */
export function RefundedDeposits({ businessId }: { businessId: string }) {
  const { t } = useTranslation();
  const format = useAmountFormat('XOF');
  const { data: deposits = [] } = useRecords(`refundedDeposits:${businessId}`, () =>
    findRefundedDeposits(businessId),
  );
  return deposits.map(({ saleId, saleNumber: number, amount }) => (
    <Notice key={saleId}>{t('accueil.depositRefunded', { number, amount: format(amount) })}</Notice>
  ));
}
