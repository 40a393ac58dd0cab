import type {
  ArticleRow,
  ChangeDueRow,
  ChangeReturnRow,
  CustomerDebtRow,
  CustomerNoteRow,
  CustomerRow,
  FinancialMovementRow,
  SaleItemRow,
  SalePaymentRow,
  SaleRow,
  StockMovementRow,
} from '@/db/rows';
import { type Area, type Deed, read } from '../area';
import { heldFor, wasUndone } from '../hands';
import { changedApart } from '../ownColumns';
import { cancelledSales, type Records, returnsIntoWallets, rowsIn } from '../serverRecords';

const sell: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const articles = (await read<ArticleRow>(actor, 'articles')).filter(() => random.chance(0.4)).slice(0, 4);
  if (articles.length === 0) return;
  const customer = random.pick(await read<CustomerRow>(actor, 'customers'));
  const items = articles.map((article) => ({
    article,
    quantity: 1 + random.upTo(3),
    unitPrice: random.chance(0.2) ? random.pick([1, 33.33, 99_999_999])! : article.selling_price,
  }));
  const total = items.reduce((sum, { unitPrice, quantity }) => sum + unitPrice * quantity, 0);
  // A booking that comes with its deposit, or a sale on credit.
  const paidOnline = random.chance(0.15) ? total / 4 : 0;
  const rest = customer && random.chance(0.15) ? 0 : total - paidOnline;
  await app.createSale({
    paidOnline,
    businessId,
    createdByUserId: userId,
    items,
    customerId: customer?.id,
    changeHandling: customer ? 'TO_RETURN_LATER' : 'RETURNED_IMMEDIATELY',
    encaissements: [
      { amount: rest / 2, method: 'CASH' },
      {
        amount: rest && Math.max(0, rest / 2 + (customer ? 100 * (random.upTo(3) - 1) : 0)),
        method: 'MOBILE_MONEY',
      },
    ],
  });
};

const cancel: Deed = async (actor, random) => {
  const sale = random.pick(await read<SaleRow>(actor, 'sales', `sale_status = 'ACTIVE'`));
  if (sale) await actor.app.cancelSale(sale.id, actor.userId);
};

/** Customers of whom each phone knows something else. */
export const knownApart = new Set<string>();

const addCustomer: Deed = async ({ app, userId, businessId }, random) => {
  const fullName = `Client ${random.upTo(1000)}`;
  const isKnownApart = random.chance(0.5);
  const { id } = await app.createCustomer({ businessId, createdByUserId: userId, fullName });
  if (isKnownApart) knownApart.add(id);
};

const told = changedApart({
  type: 'CUSTOMER',
  list: async (actor) =>
    (await read<CustomerRow>(actor, 'customers')).filter((customer) => knownApart.has(customer.id)),
  columns: {
    full_name: ({ app, userId }, { id, phone_number }: CustomerRow, fullName) =>
      app.updateCustomer(id, { fullName, phoneNumber: phone_number }, userId),
    phone_number: ({ app, userId }, { id, full_name }: CustomerRow, phoneNumber) =>
      app.updateCustomer(id, { fullName: full_name, phoneNumber }, userId),
  },
});

/** All write into the same note, each phone in its own column. */
const noted = changedApart({
  type: 'CUSTOMER_NOTE',
  list: (actor) => read(actor, 'customer_notes'),
  columns: {
    title: ({ app, userId }, { id }: CustomerNoteRow, title) => app.updateCustomerNote(id, { title }, userId),
    content: ({ app, userId }, { id }: CustomerNoteRow, content) =>
      app.updateCustomerNote(id, { content }, userId),
    color: ({ app, userId }, { id }: CustomerNoteRow, color) => app.updateCustomerNote(id, { color }, userId),
  },
});

const NOTE_CATEGORIES = ['Mesures', 'Goûts'];

const writeNote: Deed = async (actor, random) => {
  const { app, userId: createdByUserId, businessId } = actor;
  const customer = random.pick(await read<CustomerRow>(actor, 'customers'));
  const note = { title: 'Taille', content: 'L', category: random.pick(NOTE_CATEGORIES) };
  if (customer && random.chance(0.5)) {
    await app.createCustomerNote({ ...note, customerId: customer.id, businessId, createdByUserId });
  } else await noted.change(actor, random);
};

/** Few notes, so that somebody else writes into one that is put away. */
const tidyNotes: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const note = random.pick((await read<CustomerNoteRow>(actor, 'customer_notes')).slice(-4));
  if (note && random.chance(0.3)) await app.archiveCustomerNote(note.id, userId);
  const [from, to] = random.chance(0.5) ? NOTE_CATEGORIES : [...NOTE_CATEGORIES].reverse();
  await app.renameKnownNoteCategory(businessId, from!, to!);
};

const renameCustomer: Deed = async (actor, random) => {
  const customer = random.pick(await read<CustomerRow>(actor, 'customers'));
  const fullName = `Client ${random.upTo(1000)}`;
  if (customer && !knownApart.has(customer.id))
    await actor.app.updateCustomer(customer.id, { fullName }, actor.userId);
};

/**
 * Each payment, excess and return is in the money ledger once, and once more in reverse when somebody who took the sale
 * back gave it back. What was paid online, or into a wallet, has not moved the till.
 */
function ledgerFaults(server: Records): string[] {
  const dues = rowsIn<ChangeDueRow>(server, 'CHANGE_DUE');
  const debts = rowsIn<CustomerDebtRow>(server, 'CUSTOMER_DEBT');
  const intoWallets = returnsIntoWallets(server);
  const moved = new Map<string, string[]>();
  for (const movement of rowsIn<FinancialMovementRow>(server, 'FINANCIAL_MOVEMENT')) {
    const id = movement.source_entity_id;
    moved.set(id, [...(moved.get(id) ?? []), `${movement.direction} ${movement.amount}`].sort());
  }
  return [
    ...rowsIn<SalePaymentRow>(server, 'SALE_PAYMENT')
      .filter((payment) => payment.payment_method !== 'SORIMO_ONLINE')
      .map((payment) => ({ ...payment, direction: 'IN' })),
    ...dues
      .filter((due) => debts.some((debt) => debt.sale_id === due.sale_id && debt.created_at < due.created_at))
      .map((due) => ({ ...due, amount: due.amount_due, direction: 'IN' })),
    ...rowsIn<ChangeReturnRow>(server, 'CHANGE_RETURN').map((given) => ({
      ...given,
      sale_id: dues.find((due) => due.id === given.change_due_id)!.sale_id,
      direction: 'OUT',
    })),
  ].flatMap(({ id, sale_id, amount, direction }) => {
    const back = wasUndone(sale_id, id) ? [`${direction === 'IN' ? 'OUT' : 'IN'} ${amount}`] : [];
    const expected = [...(intoWallets.has(id) ? [] : [`${direction} ${amount}`]), ...back].sort().join(', ');
    const found = (moved.get(id) ?? []).join(', ');
    return found === expected ? [] : [`${id} of sale ${sale_id} moved ${found}, not ${expected}`];
  });
}

/** The till holds for each sale what went through people's hands. */
function tillFaults(server: Records): string[] {
  const saleOf = new Map([
    ...rowsIn<SalePaymentRow>(server, 'SALE_PAYMENT').map((row) => [row.id, row.sale_id] as const),
    ...rowsIn<ChangeDueRow>(server, 'CHANGE_DUE').map((row) => [row.id, row.sale_id] as const),
  ]);
  for (const { id, change_due_id } of rowsIn<ChangeReturnRow>(server, 'CHANGE_RETURN')) {
    saleOf.set(id, saleOf.get(change_due_id)!);
  }
  const till = new Map(rowsIn<SaleRow>(server, 'SALE').map(({ id }) => [id, 0]));
  for (const { source_entity_id, direction, amount } of rowsIn<FinancialMovementRow>(
    server,
    'FINANCIAL_MOVEMENT',
  )) {
    const saleId = saleOf.get(source_entity_id);
    if (saleId) till.set(saleId, till.get(saleId)! + (direction === 'IN' ? amount : -amount));
  }
  return [...till].flatMap(([saleId, amount]) =>
    Math.abs(amount - heldFor(saleId)) < 0.02
      ? []
      : [`the till has ${amount} for sale ${saleId}, and people have ${heldFor(saleId)}`],
  );
}

/** A cancelled sale gives back what it took from the shelf. */
function cancellationFaults(server: Records): string[] {
  const cancelled = cancelledSales(server);
  const movements = rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT');
  const typesOf = (itemId: string) =>
    movements
      .filter((movement) => movement.source_entity_id === itemId)
      .map((movement) => movement.movement_type);
  const notGivenBack = rowsIn<SaleItemRow>(server, 'SALE_ITEM').filter(
    (item) => cancelled.has(item.sale_id) && typesOf(item.id).length === 1,
  );
  return notGivenBack.map((item) => `line ${item.id} of a cancelled sale still lacks in the stock`);
}

export const sales: Area = {
  deeds: {
    sell: [8, sell],
    cancel: [3, cancel],
    'add a customer': [2, addCustomer],
    'rename a customer': [1, renameCustomer],
    'tell more of a customer': [2, told.change],
    'write a note about a customer': [2, writeNote],
    'put notes away and rename their category': [2, tidyNotes],
  },
  findFaults: (server) => [
    ...ledgerFaults(server),
    ...tillFaults(server),
    ...cancellationFaults(server),
    ...told.findFaults(server),
    ...noted.findFaults(server),
  ],
  numbers: { SALE: 'sale_number', RECEIPT: 'receipt_number', CUSTOMER: 'customer_reference' },
  shownBy: {
    CUSTOMER: 'CLIENTS_VOIR_TOUS',
    SALE: 'TRANSACTIONS_VOIR_TOUTES',
    FINANCIAL_MOVEMENT: 'TRANSACTIONS_VOIR_TOUTES',
    RECEIPT: 'TRANSACTIONS_VOIR_TOUTES',
  },
};
