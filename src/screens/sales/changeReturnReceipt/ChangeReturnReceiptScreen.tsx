import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { useParams } from '@/navigation/useNavigation';
import {
  IssuedReceiptPage,
  PaperAmount,
  PaperBadge,
  PaperCard,
  PaperText,
} from '../issuedReceipt/IssuedReceiptPage';
import { type ReceiptContent, useIssuedReceipt } from '../issuedReceipt/useIssuedReceipt';
import { isSaleKnown, originLine } from '../originLine';

/** The receipt of change that was returned, in cash or into the customer's wallet. */
export function ChangeReturnReceiptScreen() {
  const { t, language } = useTranslation();
  const change = useParams<'ChangeReturnReceipt'>();
  const receipt = useIssuedReceipt(change);
  // It stands alone in its stack: without this, the key would close the app.
  useBackKey(receipt.goHome);

  const { format } = receipt;
  const returned = { label: t('changeReceipt.amountReturned'), value: format(change.amountReturned) };
  const left = change.remainingDue > 0 ? format(change.remainingDue) : null;
  const result = left ? t('changeReceipt.stillDue', { amount: left }) : t('changeReceipt.closed');
  const saleLine = originLine(change, t, language);
  const { walletRecipientName: recipient, walletCommission, walletNetAmount } = change;
  const commission = recipient && walletCommission != null ? format(walletCommission) : null;
  const net = recipient && walletNetAmount != null ? format(walletNetAmount) : null;

  const content: ReceiptContent = {
    title: t('changeReceipt.title', { number: change.receiptNumber }),
    saleNumber: isSaleKnown(change) ? change.saleNumber : undefined,
    buyerName: change.customerName,
    buyerPhone: change.customerPhone,
    rows: [
      returned,
      { label: t('changeReceipt.walletRecipientLabel'), value: recipient },
      { label: t('changeReceipt.walletCommissionLabel'), value: commission },
      { label: t('changeReceipt.walletNetLabel'), value: net },
      { label: t('changeReceipt.stillDueLabel'), value: left },
      {
        label: t('changeReceipt.originalSaleTitle'),
        value: [change.articlesSummary, saleLine].filter(Boolean).join(' — '),
      },
    ].flatMap(({ label, value }) => (value ? [{ label, value }] : [])),
    totalLabel: returned.label,
    totalValue: returned.value,
    resultLine: result,
    resultTone: left ? 'danger' : 'success',
    receiptType: 'CHANGE_RETURN',
    receiptTypeLabel: t('receipt.typeLabelChangeReturn'),
  };

  return (
    <IssuedReceiptPage receipt={receipt} content={content}>
      <PaperCard title={t('changeReceipt.customerTitle')}>
        <PaperText w={600}>{change.customerName}</PaperText>
        {change.customerPhone && <PaperText>{change.customerPhone}</PaperText>}
      </PaperCard>
      <PaperCard title={returned.label}>
        <PaperAmount>{returned.value}</PaperAmount>
      </PaperCard>
      {recipient && (
        <PaperCard title={t('changeReceipt.walletTitle')}>
          <PaperText w={600}>{t('changeReceipt.walletRecipient', { name: recipient })}</PaperText>
          {commission && <PaperText>{t('changeReceipt.walletCommission', { amount: commission })}</PaperText>}
          {net && <PaperText>{t('changeReceipt.walletNet', { amount: net })}</PaperText>}
        </PaperCard>
      )}
      <PaperBadge isSettled={!left}>{result}</PaperBadge>
      <PaperCard title={t('changeReceipt.originalSaleTitle')}>
        {change.articlesSummary !== '' && <PaperText>{change.articlesSummary}</PaperText>}
        <PaperText size="detail">{saleLine}</PaperText>
      </PaperCard>
    </IssuedReceiptPage>
  );
}
