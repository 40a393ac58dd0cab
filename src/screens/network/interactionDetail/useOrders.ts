import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { InteractionMessage } from '@/api/conversations';
import { getOrderByMessage, type NetworkOrder } from '@/api/orders';
import { useParams } from '@/navigation/useNavigation';
import { findSoldOrders, type SoldOrders } from '@/services/sales/soldOrders';
import { isSameData } from '@/services/sameData';
import { bookSeenOrders } from '@/services/shop/boughtOrders';
import { isSettled } from '@/services/shop/orderState';
import { carriesOrder } from './orderRules';
import type { UserActs } from './userActs';

/** More questions at a time would hold up the till, which shares the line. */
const AT_A_TIME = 4;

const DAY_MS = 24 * 60 * 60_000;

/** Handed over the counter, many an order is never marked as delivered: after a day, hardly anything happens to it. */
const isLongPaid = ({ payment_status, paid_at, created_at }: NetworkOrder): boolean =>
  payment_status === 'PAYEE' && Date.now() - Date.parse(paid_at ?? created_at) > DAY_MS;

type Orders = Readonly<Record<string, NetworkOrder | undefined>>;

/** The orders among a conversation's messages, as they stand. */
export function useOrders(acts: UserActs) {
  const { interactionId, businessId, userId } = useParams<'InteractionDetail'>();
  const isFocused = useIsFocused();
  const [orders, setOrders] = useState<Orders>({});
  const [soldOrders, setSoldOrders] = useState<SoldOrders>({ sold: [], takenBack: [] });
  const held = useRef<Orders>({});
  /** The messages that carry an order, oldest first. */
  const carriers = useRef<InteractionMessage[]>([]);
  /** As the service has told them on this visit, and as the books have last heard of them. */
  const told = useRef<Orders>({});
  const booked = useRef({ orders: {} as Orders, areAllPaid: false });
  /** A stored list of messages may lack the latest ones. */
  const areAllKnown = useRef(false);
  /** Those whose order needs no further question while the screen is in view. */
  const settled = useRef(new Set<string>());
  /** Those whose order is asked for again only when the service has written another card. */
  const resting = useRef({ lastCard: undefined as string | undefined, ids: new Set<string>() });
  /** Those whose order is still to be asked for, newest first; null while nothing is asked. */
  const queue = useRef<string[] | null>(null);

  const hold = (next: Orders) => {
    held.current = next;
    setOrders(next);
  };

  /** Returns what it has found out, for who can't wait for the next drawing. */
  const checkSoldMessages = async (): Promise<string[]> => {
    const found = await findSoldOrders(carriers.current.map(({ id }) => id));
    setSoldOrders((known) => (isSameData(known, found) ? known : found));
    return found.sold;
  };

  const readOrder = (messageId: string) => {
    const { ids: rested } = resting.current;
    return acts.read(
      () => getOrderByMessage(messageId),
      ({ data, offline }) => {
        const known = held.current[messageId];
        // Offline, the answer is the stored copy: older than what the screen may hold.
        if (!data?.order || (offline && known)) return;
        if (!offline && !isSameData(told.current[messageId], data.order)) {
          told.current = { ...told.current, [messageId]: data.order };
        }
        if (!isSameData(known, data.order)) hold({ ...held.current, [messageId]: data.order });
        if (offline) return;
        if (isSettled(data.order)) settled.current.add(messageId);
        else if (isLongPaid(data.order)) rested.add(messageId);
      },
    );
  };

  const loadOrderStatuses = async (): Promise<void> => {
    const wanted = carriers.current
      .map(({ id }) => id)
      .filter((id) => !settled.current.has(id) && !resting.current.ids.has(id))
      .reverse();
    if (queue.current) {
      // A long round goes on, or old orders would never have their turn; what has just arrived comes first.
      const waiting = queue.current;
      const isNew = (id: string) => !held.current[id] && !waiting.includes(id);
      queue.current = [...wanted.filter(isNew), ...waiting];
      return;
    }
    queue.current = wanted;
    try {
      while (queue.current.length > 0) {
        await Promise.all(queue.current.splice(0, AT_A_TIME).map(readOrder));
      }
    } finally {
      queue.current = null;
    }
    await bookOrders();
  };

  /** The business's books follow what it has ordered here. */
  const bookOrders = async () => {
    const seen = carriers.current.flatMap((message) => {
      const order = told.current[message.id];
      return order ? [{ message, order }] : [];
    });
    const news = seen.filter(({ message: { id }, order }) => booked.current.orders[id] !== order);
    const arePaid = seen.every(({ order }) => order.payment_status === 'PAYEE');
    const areAllPaid = areAllKnown.current && arePaid && seen.length === carriers.current.length;
    if (!businessId || (news.length === 0 && areAllPaid === booked.current.areAllPaid)) return;
    const heard = { orders: told.current, areAllPaid };
    await bookSeenOrders({ interactionId, businessId, userId }, news, areAllPaid);
    booked.current = heard;
  };

  const checkSoldNow = useEffectEvent(() => {
    checkSoldMessages().catch(() => {});
  });
  useEffect(() => {
    if (!isFocused) return;
    // The user may come back from the till, without a line.
    checkSoldNow();
    return () => {
      if (queue.current) queue.current = [];
      settled.current.clear();
      resting.current = { ...resting.current, ids: new Set() };
    };
  }, [isFocused]);

  return {
    /** By the id of the message that carries the order. */
    orders,
    soldOrders,
    checkSoldMessages,
    /**
     * Finds out how the orders among these messages stand; called with what each load and each poll has brought, which
     * needn't wait for it: there may be hundreds.
     */
    follow: async (messages: InteractionMessage[], { isStored = false } = {}): Promise<void> => {
      const carrying = messages.filter(carriesOrder);
      carriers.current = carrying;
      areAllKnown.current = !isStored;
      if (carriers.current.length === 0) return;
      const lastCard = messages.findLast(({ card_data }) => card_data)?.id;
      if (lastCard !== resting.current.lastCard) resting.current = { lastCard, ids: new Set() };
      await checkSoldMessages();
      await loadOrderStatuses();
    },
    /** Shows what a step of the user has changed. */
    changeOrder: (orderId: string, changes: Partial<NetworkOrder>): void => {
      const entries = Object.entries(held.current).map(([messageId, order]) => [
        messageId,
        order?.id === orderId ? { ...order, ...changes } : order,
      ]);
      hold(Object.fromEntries(entries));
    },
  };
}
