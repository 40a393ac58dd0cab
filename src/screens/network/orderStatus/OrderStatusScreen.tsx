/*
 * Loads an order with its events, contract and startup budget, and shows them as an amount, a
 * timeline and up to two cards. The four requests go through `useReplies` under a key that holds
 * the order's id. Only the order itself is needed to draw; the other replies may be missing, which
 * leaves their card out or their stages open.
 */
import { useIsFocused } from '@react-navigation/native';
import { ActivityIndicator, ScrollView } from 'react-native';
import {
  getOrderById,
  getOrderEvents,
  getReservationContract,
  getStartupBudgetSpends,
  type NetworkOrder,
  type ReservationContract,
  type StartupBudgetSpends,
} from '@/api/orders';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { getCost } from '@/services/shop/orderState';
import { AubeHeader } from '@/ui/header';
import { Notice } from '@/ui/notices';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useReplies } from '@/ui/useReplies';
import { useTicks } from '@/ui/useTicks';
import { ContractCard } from './ContractCard';
import { StartupBudgetCard } from './StartupBudgetCard';
import { TimelineStage } from './TimelineStage';
import { buildStages, type OrderEvent } from './timeline';

/**
 * The keys match the loaders given to `useReplies`. Each value is a whole reply, hence the doubled
 * names such as `replies.order?.order`.
 */
interface OrderReplies {
  order: { order: NetworkOrder };
  events: { events: OrderEvent[] };
  contract: { contract: ReservationContract | null };
  spends: StartupBudgetSpends;
}

/**
 * In milliseconds, so 15 seconds.
 */
const REFRESH_MS = 15_000;

/** What an order has gone through and what lies ahead, for its two sides. */
export function OrderStatusScreen() {
  const { orderId } = useParams<'OrderStatus'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const { replies, loading, reload } = useReplies<OrderReplies>(`order:${orderId}`, {
    order: () => getOrderById(orderId),
    events: () => getOrderEvents(orderId),
    contract: () => getReservationContract(orderId),
    spends: () => getStartupBudgetSpends(orderId),
  });
  // Who waits for a delivery looks at this screen until it comes.
  useTicks(REFRESH_MS, reload, useIsFocused());

  // Undefined until the order has come, and the general title stands until then. The order is
  // tested before `loading`, so a reload keeps the content in view instead of the spinner, and the
  // notice appears only once loading has ended without an order.
  const order = replies.order?.order;
  return (
    <AubeScreen>
      <AubeHeader
        title={t(order?.order_type === 'SERVICE' ? 'orderTimeline.titleRequest' : 'orderTimeline.title')}
        screen="OrderStatus"
      />
      {order ? (
        <Order {...replies} order={order} />
      ) : loading ? (
        <GlassCard pad={[34, 16]}>
          <ActivityIndicator color={palette.brand} />
        </GlassCard>
      ) : (
        <Notice tone="amber">{t('orderStatus.notFound')}</Notice>
      )}
    </AubeScreen>
  );
}

function Order({
  order,
  events,
  contract,
  spends,
}: Partial<Omit<OrderReplies, 'order'>> & { order: NetworkOrder }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const scrollEnd = useScrollEnd();
  const format = useAmountFormat('books');
  const money = (amount: number) => format(amount, order.currency);
  // Without events the stages are still built from the order's own fields; those that need an
  // event stay open until it comes.
  const stages = buildStages(order, events?.events ?? [], { t, money });
  // An inactive budget counts as none: its card is left out and the contract card is given null.
  const budget = spends?.active ? spends : null;
  // `total_amount` only decides whether the amount is shown; the figure itself is
  // `getCost(order)`, which follows the lines sold when there are some. Stages have no id, so
  // their index is the key, and rows of a cancellation come last and leave the earlier keys alone.
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
      {order.total_amount != null && (
        <GlassCard pad={[18, 20]}>
          <AText w={600} size="caption" style={{ letterSpacing: 1.2, color: palette.muted }}>
            {t('orderStatus.amountLabel').toUpperCase()}
          </AText>
          <AText w={700} style={{ fontSize: 34, marginTop: 4 }}>
            {money(getCost(order))}
          </AText>
        </GlassCard>
      )}
      <GlassCard pad={[20, 20]}>
        {stages.map((stage, index) => (
          <TimelineStage key={index} stage={stage} isLast={index === stages.length - 1} />
        ))}
      </GlassCard>
      {contract?.contract && (
        <ContractCard contract={contract.contract} order={order} budget={budget} money={money} />
      )}
      {budget && <StartupBudgetCard budget={budget} money={money} />}
    </ScrollView>
  );
}
