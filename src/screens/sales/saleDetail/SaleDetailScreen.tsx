import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { methodLabel } from '@/screens/sales/payment/payments';
import { formatDateTime } from '@/services/dates';
import type { SaleEvent, SaleSituation } from '@/services/sales/saleDetail';
import { Avatar } from '@/ui/badges';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AmountRow, Notice } from '@/ui/notices';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { CancelSale } from './CancelSale';
import { EVENTS, RESULTS } from './saleDocuments';
import { type SaleDetail, useSaleDetail } from './useSaleDetail';

const SITUATIONS: Record<SaleSituation, TextKey> = {
  CLOSED: 'saleDetail.situationClosed',
  CANCELLED: 'saleDetail.situationCancelled',
  DEBT_PAID: 'saleDetail.situationDebtPaid',
  DEBT_IN_PROGRESS: 'saleDetail.situationDebtInProgress',
  CHANGE_RETURNED: 'saleDetail.situationChangeReturned',
  CHANGE_PENDING: 'saleDetail.situationChangePending',
};

/** One sale: how it stands, its receipts, and the way to cancel it. */
export function SaleDetailScreen() {
  const { t } = useTranslation();
  const sale = useSaleDetail();
  const scrollEnd = useScrollEnd();
  return (
    <AubeScreen>
      <AubeHeader title={sale.detail?.sale.sale_number ?? t('saleDetail.title')} screen="SaleDetail" />
      {sale.detail ? (
        <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
          <Summary sale={sale} />
          <Events sale={sale} />
          {sale.cancelling ? <CancelSale sale={sale} /> : <Actions sale={sale} />}
        </ScrollView>
      ) : sale.loading ? (
        <LoadingBars count={2} height={140} />
      ) : (
        <EmptyList>{t('saleDetail.missing')}</EmptyList>
      )}
    </AubeScreen>
  );
}

function Summary({ sale }: { sale: SaleDetail }) {
  const format = useAmountFormat('books');
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { businessId, userId } = useParams<'SaleDetail'>();
  const navigation = useNavigation();
  const detail = sale.detail!;
  const { customerId, customerName } = detail;
  const isCancelled = detail.sale.sale_status === 'CANCELLED';
  const resultTone = detail.saleResult === 'FULLY_SETTLED' ? 'green' : 'amber';
  const date = formatDateTime(detail.sale.sale_date, language);
  return (
    <>
      <View style={styles.tags}>
        <Tag label={t(SITUATIONS[detail.situationSummary])} tone={isCancelled ? 'red' : 'green'} />
        <Tag label={t(RESULTS[detail.saleResult])} tone={isCancelled ? 'grey' : resultTone} />
      </View>
      <AText size="detail" style={[styles.line, { color: palette.muted }]}>
        {[detail.businessName, detail.receiptNumber, date].join(' · ')}
      </AText>
      {customerName && (
        <>
          <SectionLabel>{t('saleDetail.customerTitle')}</SectionLabel>
          <ListCard mt={6}>
            <ListRow
              picture={<Avatar name={customerName} size={42} />}
              title={customerName}
              subtitle={detail.customerPhone}
              // Who has bought online is known by name alone: the row leads nowhere, and has no arrow.
              end={customerId ? undefined : <View />}
              disabled={!customerId}
              onPress={() =>
                customerId && navigation.navigate('ClientDetail', { businessId, userId, customerId })
              }
            />
          </ListCard>
        </>
      )}
      {detail.soldByName && (
        <Captioned title={t('receipt.soldByTitle')}>
          <AText w={600} size="item">
            {detail.soldByName}
          </AText>
        </Captioned>
      )}
      <Captioned title={t('saleDetail.articlesSoldTitle')}>
        {detail.lines.map((line, index) => (
          <AmountRow
            key={index}
            label={`${line.article_name} × ${line.quantity}`}
            value={format(line.line_total)}
          />
        ))}
        <View style={[styles.rule, { borderColor: palette.border2 }]} />
        <AmountRow
          big
          label={t('saleDetail.total')}
          value={format(detail.sale.total_amount)}
          color={isCancelled ? palette.muted : palette.brand}
        />
      </Captioned>
      {detail.encaissements.length > 0 && (
        <Captioned title={t('saleDetail.collectionsTitle')}>
          {detail.encaissements.map(({ method, amount }, index) => (
            <AmountRow key={index} label={methodLabel(method, t)} value={format(amount)} />
          ))}
        </Captioned>
      )}
    </>
  );
}

const Captioned = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <>
    <SectionLabel>{title}</SectionLabel>
    <GlassCard mt={6}>{children}</GlassCard>
  </>
);

function Events({ sale }: { sale: SaleDetail }) {
  const format = useAmountFormat('books');
  const { t } = useTranslation();
  const { events, returnedTooMuch } = sale.detail!;
  if (events.length === 0) return null;
  return (
    <>
      <SectionLabel>{t('saleDetail.linkedEventsTitle')}</SectionLabel>
      <ListCard mt={6}>
        {events.map((event, index) => (
          <EventRow key={index} event={event} sale={sale} />
        ))}
      </ListCard>
      {returnedTooMuch > 0 && (
        <Notice>{t('changeDetail.returnedTooMuch', { amount: format(returnedTooMuch) })}</Notice>
      )}
    </>
  );
}

function EventRow({ event, sale }: { event: SaleEvent; sale: SaleDetail }) {
  const format = useAmountFormat('books');
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { kind, date, receiptNumber: receipt, amount } = event;
  const link = (label: string, onPress: () => void) => (
    <LinkText label={sale.making ? t('receipt.sharing') : label} color={palette.brand} onPress={onPress} />
  );
  return (
    <View style={styles.event}>
      <View style={{ flex: 1, gap: 2 }}>
        <AText w={600} size="body">
          {t(EVENTS[kind])}
        </AText>
        <AText size="detail" style={{ color: palette.muted }}>
          {t('saleDetail.eventReceiptLine', { date: formatDateTime(date, language), receipt })}
        </AText>
        <View style={styles.links}>
          {link(t('receipt.send'), () => sale.sendEvent(event))}
          {link(t('saleDetail.share'), () => sale.shareEvent(event))}
        </View>
      </View>
      <AText w={600} size="body">
        {format(amount)}
      </AText>
    </View>
  );
}

function Actions({ sale }: { sale: SaleDetail }) {
  const { t } = useTranslation();
  const { making, documentError } = sale;
  return (
    <>
      {sale.cancelledByOther && <Notice>{t('saleDetail.alreadyCancelled')}</Notice>}
      <View style={styles.actions}>
        <HeroButton
          label={t(making ? 'receipt.sharing' : 'receipt.send')}
          disabled={making}
          onPress={sale.sendSale}
        />
        <OutlineButton
          label={t(making ? 'receipt.sharing' : 'saleDetail.shareReceipt')}
          onPress={sale.shareSale}
        />
      </View>
      {documentError && <Notice>{documentError}</Notice>}
      {sale.detail!.sale.sale_status === 'ACTIVE' && (
        <OutlineButton
          danger
          label={t('saleDetail.cancelSale')}
          onPress={sale.askToCancel}
          style={{ marginHorizontal: 20, marginTop: 12 }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginHorizontal: 20, marginTop: 16 },
  line: { lineHeight: 20, marginHorizontal: 24, marginTop: 10 },
  rule: { borderTopWidth: 1.5, borderStyle: 'dashed', marginVertical: 8 },
  event: { paddingVertical: 12, flexDirection: 'row', gap: 12 },
  links: { flexDirection: 'row', gap: 24, marginTop: 8 },
  actions: { marginHorizontal: 20, marginTop: 20, gap: 12 },
});
