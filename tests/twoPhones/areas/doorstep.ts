import type { InteractionMessage } from '@/api/conversations';
import type { ExpenseRow, SaleRow } from '@/db/rows';
import type { ServiceDatabase } from '../../../local-service/database';
import { neighbourId } from '../../../local-service/network/neighbourhood';
import { changeRecord, findRecord, listRecords, saveRecord } from '../../../local-service/records';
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
    if (random.chance(0.6)) goOn(db, bought, random);
  }
};

/** Later than any phone's first day. */
const nextMoment = (): string => new Date(Date.UTC(2099, 0, 1) + ++payments * 60_000).toISOString();

/** The wholesaler cashes an order in, has the rest of what is owed, or takes the sale back and may sell for less. */
function goOn(db: ServiceDatabase, paid: DoorOrder, random: Random): void {
  const last = paid.saleIds.at(-1);
  const sale = last ? findRecord(db, 'SALE', last)!.row : null;
  if (sale?.sale_status !== 'ACTIVE') cashIn(db, paid, random);
  else if (leftToPay(db, sale) > 0 && random.chance(0.6)) {
    const isLast = random.chance(0.7);
    payAtTill(db, sale, isLast ? leftToPay(db, sale) : leftToPay(db, sale) / 2);
    if (isLast) {
      const debt = { id: `${sale.id} debt`, sale_id: sale.id, debt_status: 'PAID', updated_at: nextMoment() };
      saveRecord(db, 'CUSTOMER_DEBT', { ownerId: sellerId, row: debt });
    }
  } else changeRecord(db, 'SALE', sale.id, { sale_status: 'CANCELLED' });
}

function cashIn(db: ServiceDatabase, paid: DoorOrder, random: Random): void {
  const id = `${paid.messageId} ${paid.saleIds.length}`;
  const quantity = 1 + random.upTo(3);
  const isPart = random.chance(0.5);
  const saleDate = nextMoment();
  // What is paid in part has no other date.
  db.prepare('UPDATE orders SET created_at = ? WHERE message_id = ?').run(saleDate, paid.messageId);
  const sale = {
    ...{ id, business_id: sellerId, sale_date: saleDate, total_amount: quantity * PRICE },
    ...{ source_message_id: paid.messageId, sale_number: `V-${payments}`, updated_at: saleDate },
    payment_status: isPart ? 'PARTIALLY_PAID' : 'PAID',
    sale_status: 'ACTIVE',
  };
  saveRecord(db, 'SALE', { ownerId: sellerId, row: sale });
  const line = { article_id: articleId, article_name: 'Riz', quantity, unit_price: PRICE };
  saveRecord(db, 'SALE_ITEM', { ownerId: sellerId, row: { id: `${id} line`, sale_id: id, ...line } });
  payAtTill(db, sale, isPart ? sale.total_amount / 2 : sale.total_amount);
  paid.saleIds.push(id);
}

type Sale = Pick<SaleRow, 'id' | 'total_amount'>;

function payAtTill(db: ServiceDatabase, { id }: Sale, amount: number): void {
  const at = nextMoment();
  const payment = { id: `${id} ${at}`, business_id: sellerId, sale_id: id, amount, payment_date: at };
  saveRecord(db, 'SALE_PAYMENT', { ownerId: sellerId, row: payment });
}

const paidFor = (db: ServiceDatabase, saleId: string): number =>
  listRecords(db, 'SALE_PAYMENT', sellerId)
    .filter(({ sale_id }) => sale_id === saleId)
    .reduce((sum, { amount }) => sum + amount, 0);

const leftToPay = (db: ServiceDatabase, { id, total_amount }: Sale): number => total_amount - paidFor(db, id);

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
    .reduce((sum, sale) => sum + paidFor(db, sale.id), 0);
  const booked = rowsIn<ExpenseRow>(server, 'EXPENSE')
    .filter((row) => conversations.has(row.network_interaction_id ?? '') && !row.network_order_id)
    .filter((row) => row.expense_status === 'ACTIVE')
    .reduce((sum, row) => sum + row.amount, 0);
  return paid === booked ? [] : [`the wholesaler's till has ${paid}, the shop has booked ${booked}`];
}

/** What is ordered from a supplier and paid when it comes. */
export const doorstep: Area = {
  deeds: {
    'order from a supplier, to pay at the door': [2, order, 'RESEAU_ACHETER'],
    'look at the orders': [3, lookAtOrders],
  },
  happens: cashInSome,
  lastDeed: lookAtOrders,
  findFaults,
};
