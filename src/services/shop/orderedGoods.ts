import { finishLeft, isRefused, listAsked, noteLeft } from '@/api/once';
import { getOrderByMessage } from '@/api/orders';
import { type OrderedGoods, trackReapproOrder } from '@/services/catalogue/reapproOrders';

// Restocking that is paid on delivery becomes an expense when its order is paid. Which order that is, only the service
// can say: until it has, the goods stay noted with the message that ordered them.

type Goods = Omit<OrderedGoods, 'orderId'>;

const PURPOSE = 'restocking';

/** `messageId`: of the message that ordered them, as far as the service has told it. */
export async function trackGoodsOnDelivery(goods: Goods, messageId?: string): Promise<void> {
  if (!messageId) {
    await trackReapproOrder({ ...goods, orderId: null });
    return;
  }
  const subject = `${goods.userId}:${messageId}`;
  await noteLeft({ purpose: PURPOSE, subject }, { goods });
  await track(subject);
}

/** For the next start, and before the orders of a conversation are booked. */
export async function trackEarlierGoods(userId: string): Promise<void> {
  for (const { subject } of await listAsked(PURPOSE, `${userId}:`)) await track(subject);
}

const track = (subject: string): Promise<void> =>
  finishLeft<{ goods: Goods }>(
    { purpose: PURPOSE, subject },
    {
      goods: async (goods) => {
        const reply = await getOrderByMessage(subject.slice(goods.userId.length + 1));
        const orderId = reply.data?.order?.id ?? null;
        if (!orderId && !isRefused(reply)) return false;
        await trackReapproOrder({ ...goods, orderId });
      },
    },
  );
