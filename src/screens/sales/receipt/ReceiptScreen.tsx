import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { methodLabel } from '@/screens/sales/payment/payments';
import { formatDateTime } from '@/services/dates';
import { SorimoMark } from '@/ui/brand';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { ReceiptLogo } from './ReceiptLogo';
import { getReceiptLine } from './receipt';
import { type Receipt, useReceipt } from './useReceipt';

/** The end of a sale: its receipt, to be sent, shared or left behind. */
export function ReceiptScreen() {
  const { t } = useTranslation();
  const receipt = useReceipt();
  const { busy, error } = receipt;
  return (
    <AubeScreen>
      <AubeHeader title={t('receipt.title')} screen="Receipt" onBack={receipt.goHome} />
      <FormFrame
        error={error}
        bar={
          <>
            <HeroButton
              label={t(busy ? 'receipt.sharing' : 'receipt.send')}
              onPress={receipt.send}
              disabled={busy}
            />
            <View style={styles.others}>
              <OutlineButton
                label={t(busy ? 'receipt.sharing' : 'receipt.share')}
                onPress={receipt.share}
                disabled={busy}
                style={styles.fill}
              />
              <OutlineButton
                label={t('receipt.newSale')}
                onPress={receipt.goHome}
                disabled={busy}
                style={styles.fill}
              />
            </View>
          </>
        }
      >
        {receipt.sale.isFirstSale && <FirstSale onPress={receipt.sellAgain} />}
        <ReceiptCard receipt={receipt} />
        <Signature />
      </FormFrame>
    </AubeScreen>
  );
}

function FirstSale({ onPress }: { onPress: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <GlassCard pad={[18, 18]} style={{ backgroundColor: palette.brandSoft }}>
      <AText w={700} size="heading" style={{ textAlign: 'center' }}>
        {t('receipt.firstSaleTitle')}
      </AText>
      <AText size="body" style={{ textAlign: 'center', marginTop: 4, marginBottom: 12 }}>
        {t('receipt.firstSaleText')}
      </AText>
      <LinkText label={t('receipt.secondArticleSuggestion')} onPress={onPress} color={palette.brand} />
    </GlassCard>
  );
}

function ReceiptCard({ receipt }: { receipt: Receipt }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { sale, business } = receipt;
  const { format } = receipt.reader;
  return (
    <GlassCard pad={[18, 18]}>
      <Result receipt={receipt} />
      <View style={styles.business}>
        <ReceiptLogo key={business?.logo_uri} logoUri={business?.logo_uri} />
        <AText w={700} style={styles.centred}>
          {sale.businessName}
        </AText>
        <AText style={[styles.small, { color: palette.muted }]}>
          {/* One number a line: together they would break in the middle of one. */}
          {getReceiptLine(sale, t).replace(' — ', '\n')}
        </AText>
        <AText style={[styles.small, { color: palette.muted }]}>
          {formatDateTime(sale.saleDate, language)}
        </AText>
      </View>
      {sale.customerName && (
        <>
          <Title>{t('receipt.customerTitle')}</Title>
          <AText w={500} size="body">
            {sale.customerName}
          </AText>
        </>
      )}
      <Title>{t('receipt.articlesTitle')}</Title>
      {sale.lines.map((line, index) => (
        <Line key={index} label={`${line.article_name} × ${line.quantity}`} value={format(line.line_total)} />
      ))}
      <View style={[styles.rule, { borderColor: palette.border2 }]} />
      <View style={styles.total}>
        <AText w={600} size="lead">
          {t('receipt.totalLabel')}
        </AText>
        <AText w={700} size="headline">
          {format(sale.totalAmount)}
        </AText>
      </View>
      {sale.payments.length > 0 && (
        <>
          <Title>{t(sale.payments.length > 1 ? 'receipt.paymentsTitle' : 'receipt.paymentTitle')}</Title>
          {sale.payments.map(({ method, amount }, index) => (
            <Line key={index} label={methodLabel(method, t)} value={format(amount)} />
          ))}
        </>
      )}
      {sale.soldByName && (
        <AText size="detail" style={{ marginTop: 14, color: palette.muted }}>
          {t('receipt.soldByTitle')} : {sale.soldByName}
        </AText>
      )}
    </GlassCard>
  );
}

function Result({ receipt: { result } }: { receipt: Receipt }) {
  const { palette } = useAube();
  const look = {
    debt: { bg: palette.red.bg, color: palette.red.accent, icon: icons.alert },
    change: { bg: palette.amber.bg, color: palette.amber.accent, icon: icons.alert },
    paid: { bg: palette.brandSoft, color: palette.brand, icon: icons.check },
  }[result.kind];
  return (
    <View style={[styles.result, { backgroundColor: look.bg }]}>
      <Icon d={look.icon} color={look.color} size={20} stroke={2.4} />
      <AText w={600} size="body" style={{ flexShrink: 1, color: look.color }}>
        {result.line}
      </AText>
    </View>
  );
}

function Title({ children }: { children: string }) {
  const { palette } = useAube();
  return (
    <AText w={600} accessibilityLabel={children} style={[styles.title, { color: palette.muted }]}>
      {children.toUpperCase()}
    </AText>
  );
}

const Line = ({ label, value }: { label: string; value: string }) => (
  <View style={styles.line}>
    <AText size="body" style={{ flex: 1 }}>
      {label}
    </AText>
    <AText w={600} size="body">
      {value}
    </AText>
  </View>
);

function Signature() {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <View style={styles.signature}>
      <SorimoMark size={18} />
      <AText size="caption" style={{ color: palette.muted }}>
        {t('receipt.signature')}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  result: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 16,
    paddingVertical: 10,
    paddingHorizontal: 14,
  },
  business: { alignItems: 'center', marginTop: 16, gap: 2 },
  centred: { fontSize: textSize.heading, textAlign: 'center' },
  small: { fontSize: textSize.caption, textAlign: 'center' },
  title: { fontSize: textSize.small, letterSpacing: 1.2, marginTop: 16, marginBottom: 4 },
  line: { flexDirection: 'row', gap: 12, paddingVertical: 4 },
  rule: { borderTopWidth: 1.5, borderStyle: 'dashed', marginTop: 12 },
  total: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', marginTop: 8 },
  signature: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    marginTop: 16,
  },
  others: { flexDirection: 'row', gap: 10, marginTop: 12 },
});
