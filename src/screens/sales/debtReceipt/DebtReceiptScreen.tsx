import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { AmountRow } from '@/ui/notices';
import { colors } from '@/ui/tokens';
import {
  IssuedReceiptPage,
  PaperAmount,
  PaperBadge,
  PaperCard,
  PaperText,
} from '../issuedReceipt/IssuedReceiptPage';
import { type ReceiptContent, useIssuedReceipt } from '../issuedReceipt/useIssuedReceipt';
import { isSaleKnown, originLine } from '../originLine';

/** The receipt of one repayment. */
export function DebtReceiptScreen() {
  const { t, language } = useTranslation();
  const payment = useParams<'DebtReceipt'>();
  const receipt = useIssuedReceipt(payment);
  const { format } = receipt;
  const isPaid = payment.debtStatus === 'PAID';
  const result = t(isPaid ? 'debtReceipt.fullyRepaid' : 'debtReceipt.partiallyRepaid');
  const saleLine = originLine(payment, t, language);
  const situation = [
    { label: t('debtReceipt.originalAmount'), value: format(payment.originalAmount) },
    { label: t('debtReceipt.totalRepaid'), value: format(payment.totalRepaid) },
    { label: t('debtReceipt.remainingDue'), value: format(payment.remainingDue) },
  ];
  const collected = { label: t('debtReceipt.amountCollected'), value: format(payment.amountPaid) };
  const excess = payment.changeExcess > 0 ? format(payment.changeExcess) : null;

  const content: ReceiptContent = {
    title: t('debtReceipt.title', { number: payment.receiptNumber }),
    saleNumber: isSaleKnown(payment) ? payment.saleNumber : undefined,
    buyerName: payment.customerName,
    buyerPhone: payment.customerPhone,
    rows: [
      collected,
      ...situation,
      ...(excess ? [{ label: t('debtReceipt.changeCreatedLabel'), value: excess }] : []),
      {
        label: t('debtReceipt.originalSaleTitle'),
        value: [payment.articlesSummary, saleLine].filter(Boolean).join(' — '),
      },
    ],
    totalLabel: collected.label,
    totalValue: collected.value,
    resultLine: result,
    resultTone: isPaid ? 'success' : 'danger',
    receiptType: 'DEBT',
    receiptTypeLabel: t('receipt.typeLabelDebt'),
  };

  return (
    <IssuedReceiptPage receipt={receipt} content={content}>
      <PaperCard title={t('debtReceipt.customerTitle')}>
        <PaperText w={600}>{payment.customerName}</PaperText>
        {payment.customerPhone && <PaperText>{payment.customerPhone}</PaperText>}
      </PaperCard>
      <PaperCard title={t('debtReceipt.collectionTitle')}>
        <PaperText>{collected.label}</PaperText>
        <PaperAmount>{collected.value}</PaperAmount>
      </PaperCard>
      <PaperCard title={t('debtReceipt.debtSituationTitle')}>
        {situation.map((row) => (
          <AmountRow key={row.label} {...row} color={colors.text} />
        ))}
      </PaperCard>
      <PaperBadge isSettled={isPaid}>{result}</PaperBadge>
      {excess && (
        <View style={{ marginTop: 12 }}>
          <PaperText w={600} style={{ textAlign: 'center' }}>
            {t('debtReceipt.changeCreated', { amount: excess })}
          </PaperText>
          <PaperText size="detail" style={{ textAlign: 'center' }}>
            {t('debtReceipt.changeCreatedSubtext')}
          </PaperText>
        </View>
      )}
      <PaperCard title={t('debtReceipt.originalSaleTitle')}>
        {payment.articlesSummary !== '' && <PaperText>{payment.articlesSummary}</PaperText>}
        <PaperText size="detail">{saleLine}</PaperText>
      </PaperCard>
    </IssuedReceiptPage>
  );
}
