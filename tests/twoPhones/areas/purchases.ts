import type { ApiResult } from '@/api/client';
import type { BusinessRow, ExpenseRow } from '@/db/rows';
import type { ServiceDatabase } from '../../../local-service/database';
import { neighbourId } from '../../../local-service/network/neighbourhood';
import { listRecords } from '../../../local-service/records';
import type { Random } from '../../../local-service/seededRandom';
import { changeOrder, createOrder, type Order } from '../../../local-service/shop/orders';
import { holdDeposit } from '../../../local-service/shop/settlement';
import { openBudget } from '../../../local-service/shop/startupBudgets';
import { accounts, balanceOf, giveMoney } from '../../../local-service/wallet/ledger';
import { type Actor, type Area, type Deed, read } from '../area';
import { type Records, rowsIn } from '../serverRecords';

const SELLER = 'Grossiste Akossombo';
const PLUMBER = 'Plomberie Express';
const TAP = "Pose d'un robinet";
const DAY = '2099-03-05';
const DEPOSIT = 100_000;

/** Presses the button of a checkout, and once more when the answer doesn't come. */
async function buyRice(
  { app, userId, businessId }: Actor,
  random: Random,
  pay: (orderId: string, key: string) => Promise<ApiResult>,
  escrowId?: string,
): Promise<void> {
  const sellerId = neighbourId(SELLER);
  const lines = [{ articleId: neighbourId(SELLER, 'Riz parfumé 25 kg'), quantity: 1 + random.upTo(3) }];
  const checkout = app.newCheckout(userId);
  const press = () =>
    checkout.pay({
      purchase: { buyerId: businessId, sellerId, sellerName: SELLER, lines, escrowId },
      order: async () => {
        const { data } = await app.createOrderForImmediatePayment(sellerId, lines, businessId);
        if (!data) throw new Error('no order');
        return { orderId: data.orderId, interactionId: data.interactionId, amount: data.totalAmount };
      },
      acceptsBoth: async () => true,
      accepts: async () => true,
      pay,
      books: ({ orderId, interactionId, amount }) => ({
        ...{
          businessId,
          userId,
          sellerId,
          sellerName: SELLER,
          orderId,
          interactionId,
          amount,
          kind: 'goods',
        },
        paidAt: DAY,
        lines: lines.map((line) => ({ ...line, name: 'Riz', unitLabel: null, unitPrice: 1 })),
      }),
    });
  await press().catch(press);
}

const buy: Deed = (actor, random) => buyRice(actor, random, actor.app.payOrderImmediately);

/** For a service that is booked, out of its deposit. */
const buyFromDeposit: Deed = async (actor, random) => {
  const { app, businessId } = actor;
  const { data } = await app.getBusinessStartupBudgets(businessId);
  const budget = data?.budgets.find(({ availableAmount }) => availableAmount > 0);
  if (!budget) return;
  const { escrowId } = budget;
  const pay = (orderId: string, key: string) =>
    app.payStartupBudget(orderId, { escrowId, quoteItemId: '' }, key);
  await buyRice(actor, random, pay, escrowId);
};

/** A customer books something of the shop, with a deposit that buys what it needs. */
function bookWithDeposit(db: ServiceDatabase, sellerId: string): void {
  const article = listRecords(db, 'ARTICLE', sellerId).find(({ selling_price }) => selling_price >= 0);
  if (!article) return;
  const buyerId = neighbourId('Maquis La Terrasse');
  giveMoney(db, accounts.business(buyerId), DEPOSIT);
  const order = createOrder(db, {
    ...{ buyerId, sellerId, conversation: null, lines: [{ articleId: article.id, quantity: 1 }] },
    details: { reservation_price: DEPOSIT, payment_status: 'RESERVATION_PAYEE' },
  });
  holdDeposit(db, order);
  openBudget(db, order);
  changeOrder(db, order, { request_status: 'ACCEPTEE' });
}

/** Few hours, so that others want the same. */
const book: Deed = async ({ app, userId, businessId }, random) => {
  const sellerId = neighbourId(PLUMBER);
  const lines = [{ articleId: neighbourId(PLUMBER, TAP), quantity: 1 }];
  const requestedTime = `1${random.upTo(9)}:00`;
  const terms = { refundPercentage: 50, delayHours: 24, durationMinutes: 60 };
  const press = () =>
    app.newCheckout(userId).pay({
      purchase: {
        ...{ buyerId: businessId, sellerId, sellerName: PLUMBER, lines },
        ...{ day: DAY, time: requestedTime },
      },
      order: async () => {
        const { data } = await app.createReservationOrder({
          ...{ businessId: sellerId, serviceLines: lines, requestedDate: DAY, requestedTime },
          ...{ interactionId: '', customerName: '', customerPhone: '', buyerIdentityId: businessId },
          acceptedTerms: { ...terms, depositAmount: 2000, totalAmount: 7500 },
        });
        if (!data) throw new Error('no booking');
        return { orderId: data.orderId, interactionId: '', amount: 2000 };
      },
      acceptsBoth: async () => true,
      accepts: async () => true,
      pay: app.payOrderImmediately,
      books: ({ orderId, interactionId, amount }) => ({
        ...{ businessId, userId, sellerId, sellerName: PLUMBER, orderId, interactionId, amount },
        ...{ kind: 'deposit', paidAt: DAY, lines: [] },
      }),
    });
  const paid = await press().catch(press);
  if (paid && random.chance(0.3)) await app.cancelReservationOrder(paid.orderId, 'CLIENT');
};

/** Opens the conversation with the plumber, which shows what became of each booking. */
const lookAtBookings: Deed = async (actor) => {
  const { app, userId, businessId } = actor;
  const deposits = await read<ExpenseRow>(actor, 'expenses', `description LIKE 'Acompte%'`);
  for (const { network_order_id: id } of deposits) {
    const { data, offline } = await app.getOrderById(id!);
    if (!data?.order || offline) continue;
    const message = { id: '', sender_identity_id: businessId, card_data: null };
    await app.bookSeenOrders(
      { businessId, userId, interactionId: '' },
      [{ message, order: data.order }],
      false,
    );
  }
};

/** Each order was paid once or not at all: in the books of the service, and in the expenses of who has bought. */
function findFaults(server: Records, db: ServiceDatabase): string[] {
  const orders = db
    .prepare<[string, string], Order>('SELECT * FROM orders WHERE business_id IN (?, ?)')
    .all(neighbourId(SELLER), neighbourId(PLUMBER));
  const faults: string[] = [];
  const buyers = rowsIn<BusinessRow>(server, 'BUSINESS').map(({ id }) => id);
  const booked = rowsIn<ExpenseRow>(server, 'EXPENSE');
  for (const order of orders) {
    const { id, buyer_id, payment_status, total_amount, reservation_price, request_status } = order;
    const isPaid = payment_status !== 'NON_PAYEE';
    const amounts = booked
      .filter((row) => row.network_order_id === id && row.expense_status === 'ACTIVE')
      .map(({ amount }) => amount);
    if (reservation_price !== null) {
      const held = isPaid && request_status !== 'ANNULEE' ? reservation_price : 0;
      if (balanceOf(db, accounts.escrow(id)) !== held) faults.push(`booking ${id} doesn't hold ${held}`);
      if (buyers.includes(buyer_id) && String(amounts) !== String(held || '')) {
        faults.push(`booking ${id}, ${request_status}, is booked as ${amounts}`);
      }
      continue;
    }
    if (!buyers.includes(buyer_id)) continue;
    if (String(amounts) !== String(isPaid ? [total_amount] : [])) {
      faults.push(`order ${id}, ${payment_status}, ${total_amount}, is booked as ${amounts}`);
    }
  }
  const sold = orders.filter((one) => one.payment_status === 'PAYEE');
  const earned = sold.reduce((sum, { total_amount }) => sum + total_amount * 0.95, 0);
  const got = balanceOf(db, accounts.business(neighbourId(SELLER)));
  if (Math.abs(got - earned) > 0.01) faults.push(`the seller has ${got} for ${earned}`);
  const sum = db.prepare<[], number>('SELECT sum(hundredths) FROM entries').pluck().get();
  if (sum) faults.push(`the books are ${sum} out`);
  return faults;
}

export const purchases: Area = {
  findFaults,
  happens: bookWithDeposit,
  deeds: {
    'buy from a neighbour': [4, buy],
    'buy out of a deposit': [2, buyFromDeposit],
    'book a plumber': [2, book],
    'look at the bookings': [1, lookAtBookings],
  },
  lastDeed: lookAtBookings,
};
