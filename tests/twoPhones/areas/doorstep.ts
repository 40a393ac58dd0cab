import type { InteractionMessage } from '@/api/conversations';
import type { ExpenseRow, SaleRow } from '@/db/rows';
import type { ServiceDatabase } from '../../../local-service/database';
import { neighbourId } from '../../../local-service/network/neighbourhood';
import { changeRecord, findRecord, saveRecord } from '../../../local-service/records';
import type { Random } from '../../../local-service/seededRandom';
import type { Area, Deed } from '../area';
import { type Records, rowsIn } from '../serverRecords';

const SELLER = 'Grossiste Akossombo';
const sellerId = neighbourId(SELLER);
/** Articles of the shop can be linked to it, which is then restocked. */
const articleId = neighbourId(SELLER, 'Riz parfumé 25 kg');
const PRICE = 100;

interface DoorOrder {
  interactionId: string;
  messageId: string;
  /** What the wholesaler's till has made of it, the last sale last. */
  saleIds: string[];
}

/** By the business that buys. */
const orders = new Map<string, DoorOrder[]>();

const order: Deed = async ({ app, userId, businessId }, random) => {
  const quantity = 1 + random.upTo(3);
  const sent = await app.submitStructuredOrder({
    userId,
    buyer: { type: 'BUSINESS', id: businessId },
    sellerBusinessId: sellerId,
    messageContent: `Commande ${app.generateId()}`,
    orderItems: [{ articleId, quantity, unitPrice: PRICE }],
  });
  if (!sent.success || !sent.messageId) return;
  const { messageId } = sent;
  const interactionId = sent.interaction.id;
  orders.set(businessId, [...(orders.get(businessId) ?? []), { interactionId, messageId, saleIds: [] }]);
  const line = { articleId, name: 'Riz', quantity, unitLabel: null, unitPrice: PRICE };
  const bought = { businessId, userId, interactionId, sellerId, sellerName: SELLER };
  await app.followOrder({ ...bought, restocking: random.chance(0.5) ? [line] : undefined }, { messageId });
};

let payments = 0;

const cashInSome: Area['happens'] = (db, businessId, random) => {
  for (const bought of (orders.get(businessId) ?? []).slice(-4)) {
    if (random.chance(0.6)) cashInOrTakeBack(db, bought, random);
  }
};

/** The wholesaler cashes an order in, or takes that back and may sell it again for less. */
function cashInOrTakeBack(db: ServiceDatabase, paid: DoorOrder, random: Random): void {
  const last = paid.saleIds.at(-1);
  if (last && findRecord(db, 'SALE', last)!.row.sale_status === 'ACTIVE') {
    changeRecord(db, 'SALE', last, { sale_status: 'CANCELLED' });
    return;
  }
  const saleId = `${paid.messageId} ${paid.saleIds.length}`;
  const quantity = 1 + random.upTo(3);
  // Later than any phone's first day.
  const saleDate = new Date(Date.UTC(2099, 0, 1) + ++payments * 60_000).toISOString();
  const sale = { business_id: sellerId, sale_date: saleDate, total_amount: quantity * PRICE };
  saveRecord(db, 'SALE', {
    ownerId: sellerId,
    row: {
      ...{ id: saleId, ...sale, source_message_id: paid.messageId },
      ...{
        sale_number: `V-${payments}`,
        payment_status: 'PAID',
        sale_status: 'ACTIVE',
        updated_at: saleDate,
      },
    },
  });
  const line = { article_id: articleId, article_name: 'Riz', quantity, unit_price: PRICE };
  saveRecord(db, 'SALE_ITEM', { ownerId: sellerId, row: { id: `${saleId} line`, sale_id: saleId, ...line } });
  paid.saleIds.push(saleId);
}

/** Opens the conversation with the wholesaler, which shows what became of each order. */
const lookAtOrders: Deed = async ({ app, userId, businessId }) => {
  const card = { kind: 'ORDER', mode: 'DELIVERY' } as unknown as InteractionMessage['card_data'];
  for (const { interactionId, messageId } of orders.get(businessId) ?? []) {
    const { data, offline } = await app.getOrderByMessage(messageId);
    if (!data?.order || offline) continue;
    const message = { id: messageId, sender_identity_id: businessId, card_data: card };
    await app.bookSeenOrders({ businessId, userId, interactionId }, [{ message, order: data.order }], false);
  }
};

/** The buyer's books hold what the wholesaler's till has kept. */
function findFaults(server: Records, db: ServiceDatabase): string[] {
  const [businessId] = rowsIn<{ id: string }>(server, 'BUSINESS').map(({ id }) => id);
  const bought = orders.get(businessId!) ?? [];
  const conversations = new Set(bought.map(({ interactionId }) => interactionId));
  const paid = bought
    .flatMap(({ saleIds }) => saleIds)
    .map((id) => findRecord(db, 'SALE', id)!.row as SaleRow)
    .filter((sale) => sale.sale_status === 'ACTIVE')
    .reduce((sum, sale) => sum + sale.total_amount, 0);
  const booked = rowsIn<ExpenseRow>(server, 'EXPENSE')
    .filter((row) => conversations.has(row.network_interaction_id ?? '') && !row.network_order_id)
    .filter((row) => row.expense_status === 'ACTIVE')
    .reduce((sum, row) => sum + row.amount, 0);
  return paid === booked ? [] : [`the wholesaler's till has ${paid}, the shop has booked ${booked}`];
}

/** What is ordered from a supplier and paid when it comes. */
export const doorstep: Area = {
  deeds: {
    'order from a supplier, to pay at the door': [2, order],
    'look at the orders': [3, lookAtOrders],
  },
  happens: cashInSome,
  lastDeed: lookAtOrders,
  findFaults,
};
