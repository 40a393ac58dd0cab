import { idFor } from '@/db/ids';
import type { ChangeDueRow, ChangeReturnRow, CustomerDebtRow, SalePaymentRow, SaleRow } from '@/db/rows';
import { roundToCents } from '@/services/sales/saleMoney';
import type { Random } from '../../../local-service/seededRandom';
import { type Area, type Deed, read } from '../area';
import { heldFor, wasUndone } from '../hands';
import { cancelledSales, type Records, returnsIntoWallets, rowsIn } from '../serverRecords';
import { knownApart } from './sales';

/** The latest ones, so that several people collect on the same. */
const oneOf = <Row>(random: Random, rows: Row[]): Row | undefined => random.pick(rows.slice(-4)) ?? undefined;

const repay: Deed = async (actor, random) => {
  const { app, userId } = actor;
  const debt = oneOf(random, await read<CustomerDebtRow>(actor, 'customer_debts', `debt_status <> 'PAID'`));
  if (!debt) return;
  await app.recordDebtPayment({
    debtId: debt.id,
    amountReceived: 10 * (1 + random.upTo(12)),
    paymentMethod: 'CASH',
    createdByUserId: userId,
  });
  if (random.chance(0.3)) await moveDueDate(actor, random);
};

const moveDueDate: Deed = async (actor, random) => {
  const debt = oneOf(random, await read<CustomerDebtRow>(actor, 'customer_debts'));
  const day = new Date(Date.UTC(2027, 0, 1 + random.upTo(300))).toISOString();
  if (debt) await actor.app.updateDebtDueDate(debt.id, day, actor.userId);
};

const giveChange: Deed = async (actor, random) => {
  const due = oneOf(random, await read<ChangeDueRow>(actor, 'change_dues', `status <> 'RETURNED'`));
  if (due) await actor.app.returnChange(due.id, 10 * (1 + random.upTo(8)), actor.userId);
};

/** The customer has the owner's number, which is the one that signs in. Who hears of no payment hands over some cash. */
const payChangeIntoWallet: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const db = await app.getDatabase();
  const due = oneOf(random, await read<ChangeDueRow>(actor, 'change_dues', `status <> 'RETURNED'`));
  const owner = await db.first<{ phone_number: string }>(
    'SELECT phone_number FROM users WHERE id = (SELECT owner_user_id FROM businesses WHERE id = ?)',
    [businessId],
  );
  if (!due?.customer_id || knownApart.has(due.customer_id) || !owner?.phone_number) return;
  const customer = await app.getCustomerById(due.customer_id);
  if (customer && customer.phone_number !== owner.phone_number) {
    await app.updateCustomer(
      due.customer_id,
      { fullName: customer.full_name, phoneNumber: owner.phone_number },
      userId,
    );
  }
  const payer = { businessId, userId, changeDueId: due.id };
  if ((await app.hearOfEarlierPayment(payer)) !== null) return;
  const { settled } = await app.payIntoWallet(payer, 10 * (1 + random.upTo(5)));
  await settled;
  if ((await app.hearOfEarlierPayment(payer)) === null && random.chance(0.5)) {
    await app.returnChange(due.id, 10, userId);
  }
};

const cancelWhatIsOwed: Deed = async (actor, random) => {
  const table = random.chance(0.5) ? 'customer_debts' : 'change_dues';
  const owed = oneOf(random, await read<{ sale_id: string }>(actor, table));
  if (owed) await actor.app.cancelSale(owed.sale_id, actor.userId);
};

const sumOf = (rows: { amount: number }[]): number => rows.reduce((sum, row) => sum + row.amount, 0);

/**
 * What is left is the original amount less what was paid back, never below 0. For a cancelled sale nobody owes anything but
 * the business, and that only for what was collected while it was taken back.
 */
function findFaults(server: Records): string[] {
  const cancelled = cancelledSales(server);
  const payments = rowsIn<SalePaymentRow>(server, 'SALE_PAYMENT');
  const returns = rowsIn<ChangeReturnRow>(server, 'CHANGE_RETURN');
  const owed = [
    ...rowsIn<CustomerDebtRow>(server, 'CUSTOMER_DEBT').map((debt) => ({
      name: `debt ${debt.id}`,
      saleId: debt.sale_id,
      left: debt.remaining_amount,
      status: debt.debt_status,
      statuses: ['OPEN', 'PARTIALLY_PAID', 'PAID'] as string[],
      original: debt.original_amount,
      paid: payments.filter(
        (payment) => payment.sale_id === debt.sale_id && payment.payment_date > debt.created_at,
      ),
    })),
    ...rowsIn<ChangeDueRow>(server, 'CHANGE_DUE').map((due) => ({
      name: `change due ${due.id}`,
      saleId: due.sale_id,
      left: due.remaining_due,
      status: due.status,
      statuses: ['OPEN', 'PARTIALLY_RETURNED', 'RETURNED'],
      original: due.amount_due,
      paid: returns.filter((given) => given.change_due_id === due.id),
    })),
  ];
  const dues = rowsIn<ChangeDueRow>(server, 'CHANGE_DUE');
  const unreturned = rowsIn<CustomerDebtRow>(server, 'CUSTOMER_DEBT').flatMap((debt) => {
    const repaid = payments.filter(
      (payment) => payment.sale_id === debt.sale_id && payment.payment_date > debt.created_at,
    );
    const excess = roundToCents(sumOf(repaid) - debt.original_amount);
    const due = dues.find(({ id }) => id === idFor('excess of debt', debt.id))?.amount_due ?? 0;
    return cancelled.has(debt.sale_id) || Math.max(0, excess) === due
      ? []
      : [`on debt ${debt.id} ${excess} too much was collected, and ${due} is due`];
  });
  const wrong = owed.flatMap(({ name, saleId, left, status, statuses, original, paid }) => {
    const [open, partly, closed] = statuses;
    if (cancelled.has(saleId) && ['CANCELLED', closed].includes(status)) return [];
    if (cancelled.has(saleId) && closed === 'PAID') return [`${name} of a cancelled sale is ${status}`];
    const due = Math.max(0, roundToCents(original - sumOf(paid)));
    const expected = `${due === 0 ? closed : paid.length ? partly : open} ${due}`;
    return `${status} ${left}` === expected ? [] : [`${name} is ${status} ${left}, not ${expected}`];
  });
  return [...wrong, ...unreturned, ...keptFaults(server)];
}

/**
 * What was collected while somebody took the sale back is owed to the customer: all that is left of it, and no more than
 * came in.
 */
function keptFaults(server: Records): string[] {
  const payments = rowsIn<SalePaymentRow>(server, 'SALE_PAYMENT');
  const returns = rowsIn<ChangeReturnRow>(server, 'CHANGE_RETURN');
  const intoWallets = returnsIntoWallets(server);
  const cancelled = rowsIn<SaleRow>(server, 'SALE').filter((sale) => sale.sale_status === 'CANCELLED');
  return cancelled.flatMap(({ id: saleId, created_at: soldAt }) => {
    const dues = rowsIn<ChangeDueRow>(server, 'CHANGE_DUE').filter((due) => due.sale_id === saleId);
    const late = [
      ...payments.filter((row) => row.sale_id === saleId && row.payment_method !== 'SORIMO_ONLINE'),
      ...dues
        .filter((due) => due.created_at > soldAt)
        .map(({ id, amount_due }) => ({ id, amount: amount_due })),
    ].filter(({ id }) => !wasUndone(saleId, id));
    const paidIntoWallets = returns.filter(
      ({ id, change_due_id }) => intoWallets.has(id) && dues.some((due) => due.id === change_due_id),
    );
    const left = heldFor(saleId) - sumOf(paidIntoWallets);
    const owed = dues
      .filter(({ status }) => status === 'OPEN' || status === 'PARTIALLY_RETURNED')
      .reduce((sum, due) => sum + due.remaining_due, 0);
    return owed > left - 0.02 && owed < sumOf(late) + 0.02
      ? []
      : [`${owed} is due for the cancelled sale ${saleId}: people have ${left}, ${sumOf(late)} came late`];
  });
}

/** Debts and change due. */
export const owed: Area = {
  deeds: {
    'collect on a debt': [8, repay],
    'move a due date': [1, moveDueDate],
    'give change back': [5, giveChange],
    'pay change into a wallet': [3, payChangeIntoWallet],
    'cancel a sale that owes': [2, cancelWhatIsOwed],
  },
  findFaults,
};
