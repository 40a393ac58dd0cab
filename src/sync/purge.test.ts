import type { Database } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { nextReadableNumber } from '@/db/readableNumbers';
import { type EntityType, enqueueSync } from '@/db/syncQueue';
import { type Columns, insertRow } from '@/db/writeRow';
import { runAllRules } from '@/engine';
import { createUser } from '@/services/accounts/users';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { purgeOutOfScopeLocalData } from './purge';

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await createUser({ id: 'me', firstName: 'Kofi', phoneNumber: '+1' });
  await createUser({ id: 'other', firstName: 'Ama', phoneNumber: '+2' });
  await db.run('DELETE FROM sync_queue');
  await insert(
    'articles',
    { id: 'rice', name: 'Riz', article_type: 'PRODUCT', selling_price: 500 },
    shop.userId,
  );
});

async function insert(table: string, row: Columns, creator: string): Promise<void> {
  const columns = await db.all<{ name: string }>(`PRAGMA table_info(${table})`);
  const now = nowISO();
  const usual: Columns = {
    business_id: shop.businessId,
    created_by_user_id: creator,
    created_at: now,
    updated_at: now,
  };
  const known = Object.entries(usual).filter(([name]) => columns.some((column) => column.name === name));
  await insertRow(db, table, { ...Object.fromEntries(known), ...row });
}

/** A sale with a line and its stock exit, a payment, a debt and change due, each named after it. */
async function addSale(sale: string, creator: string, customer: string): Promise<void> {
  await insert('sales', { id: sale, sale_number: sale, sale_date: nowISO(), total_amount: 500 }, creator);
  await insert(
    'sale_items',
    {
      id: `${sale}-item`,
      sale_id: sale,
      article_id: 'rice',
      article_name: 'Riz',
      article_type: 'PRODUCT',
      quantity: 1,
      unit_price: 500,
      line_total: 500,
    },
    creator,
  );
  await insert(
    'stock_movements',
    {
      id: `${sale}-exit`,
      article_id: 'rice',
      movement_date: nowISO(),
      movement_type: 'SALE',
      direction: 'OUT',
      quantity: 1,
      source_entity_type: 'SALE_ITEM',
      source_entity_id: `${sale}-item`,
    },
    creator,
  );
  await addPayment(`${sale}-payment`, sale, creator);
  await insert(
    'customer_debts',
    {
      id: `${sale}-debt`,
      sale_id: sale,
      customer_id: customer,
      original_amount: 1,
      remaining_amount: 1,
    },
    creator,
  );
  await addChange(`${sale}-change`, sale, creator);
}

const addPayment = (id: string, sale: string, creator: string) =>
  insert(
    'sale_payments',
    { id, sale_id: sale, amount: 1, payment_method: 'CASH', payment_date: nowISO() },
    creator,
  );

async function addChange(id: string, sale: string, creator: string): Promise<void> {
  await insert('change_dues', { id, sale_id: sale, amount_due: 5, remaining_due: 5 }, creator);
  await insert(
    'change_returns',
    { id: `${id}-return`, change_due_id: id, amount: 5, return_date: nowISO() },
    creator,
  );
}

const addCustomer = (id: string, creator: string) =>
  insert('customers', { id, customer_reference: id, full_name: id }, creator);

const wait = (entityType: EntityType, entityId: string) =>
  enqueueSync(db, { businessId: shop.businessId, entityType, entityId, operationType: 'CREATE' });

const TABLES = [
  'customers',
  'sales',
  'sale_items',
  'sale_payments',
  'customer_debts',
  'change_dues',
  'change_returns',
];

async function remaining(): Promise<string[]> {
  const ids = await db.all<{ id: string }>(TABLES.map((table) => `SELECT id FROM ${table}`).join(' UNION '));
  return ids.map((row) => row.id).sort();
}

const purge = (...permissions: string[]) =>
  purgeOutOfScopeLocalData(shop.businessId, 'me', { isOwner: false, permissions });

const idsOf = (sale: string) =>
  ['', '-item', '-payment', '-debt', '-change', '-change-return'].map((part) => sale + part);

test.each([
  ['neither customers nor transactions', [], ['Afi', ...idsOf('theirs')]],
  [
    'only customers',
    ['CLIENTS_VOIR_TOUS'],
    ['theirs', 'theirs-item', 'theirs-payment', 'theirs-change-return'],
  ],
  ['only transactions', ['TRANSACTIONS_VOIR_TOUTES'], ['Afi', 'theirs-debt', 'theirs-change']],
  ['both', ['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'], []],
])('who may see %s of others loses the rest', async (_rights, permissions, gone: string[]) => {
  await addCustomer('Afi', 'other');
  await addCustomer('Yao', 'me');
  await addSale('theirs', 'other', 'Afi');
  await addSale('mine', 'me', 'Yao');
  const before = await remaining();
  await purge(...permissions);
  expect(await remaining()).toEqual(before.filter((id) => !gone.includes(id)));
  expect(await db.first('PRAGMA foreign_keys')).toEqual({ foreign_keys: 1 });
});

test.each<[EntityType, string, string[]]>([
  ['SALE', 'theirs', ['theirs', 'theirs-item', 'theirs-payment']],
  ['SALE_ITEM', 'theirs-item', ['theirs', 'theirs-item', 'theirs-payment']],
  ['SALE_PAYMENT', 'theirs-payment', ['theirs', 'theirs-item', 'theirs-payment']],
  ['STOCK_MOVEMENT', 'theirs-exit', ['theirs', 'theirs-item', 'theirs-payment']],
  ['CUSTOMER', 'Afi', ['Afi']],
  ['CUSTOMER_DEBT', 'theirs-debt', ['Afi', 'theirs', 'theirs-debt', 'theirs-item', 'theirs-payment']],
  [
    'CHANGE_RETURN',
    'theirs-change-return',
    ['theirs', 'theirs-change', 'theirs-change-return', 'theirs-item', 'theirs-payment'],
  ],
])('an unsent %s stays with what it belongs to until it has been sent', async (type, id, kept) => {
  await addCustomer('Afi', 'other');
  await addSale('theirs', 'other', 'Afi');
  await addSale('sent', 'other', 'Afi');
  await wait(type, id);
  await purge();
  expect(await remaining()).toEqual(kept);
  await db.run(`UPDATE sync_queue SET sync_status = 'COMPLETED'`);
  await purge();
  expect(await remaining()).toEqual([]);
});

test.each<[EntityType, string, Columns]>([
  ['CUSTOMER_NOTE', 'customer_notes', { title: 'Avis', content: 'Fidèle' }],
  ['SALE', 'sales', { sale_number: 'V-1', sale_date: nowISO(), total_amount: 1 }],
  ['QUOTE', 'quotes', { quote_number: 'D-1', quote_date: nowISO() }],
])('a customer with an unsent %s stays until it has been sent', async (type, table, row) => {
  await addCustomer('Afi', 'other');
  await insert(table, { id: 'unsent', customer_id: 'Afi', ...row }, 'me');
  await wait(type, 'unsent');
  await purge();
  expect(await remaining()).toContain('Afi');
  await db.run(`UPDATE sync_queue SET sync_status = 'COMPLETED'`);
  await purge();
  expect(await remaining()).not.toContain('Afi');
});

test('what others recorded on the user’s own sale stays', async () => {
  await addCustomer('Yao', 'me');
  await addSale('mine', 'me', 'Yao');
  await addPayment('their-payment', 'mine', 'other');
  await addChange('their-change', 'mine', 'other');
  await purge();
  expect(await remaining()).toEqual(
    ['Yao', ...idsOf('mine'), 'their-payment', 'their-change', 'their-change-return'].sort(),
  );
});

test('advice about a debt, which names the customer, goes with the debt', async () => {
  await addCustomer('Afi', 'other');
  await addCustomer('Yao', 'me');
  await addSale('theirs', 'other', 'Afi');
  await addSale('mine', 'me', 'Yao');
  await db.run('UPDATE customer_debts SET due_date = ?', [nowISO()]);
  await runAllRules(shop.businessId);
  await db.run(`UPDATE sync_queue SET sync_status = 'COMPLETED'`);
  const findNamed = () =>
    db.all(`SELECT payload ->> 'customerName' AS name FROM economic_observations
            WHERE rule_id = 'RULE_DEBT_DUE' ORDER BY name`);
  await purge('CLIENTS_VOIR_TOUS');
  expect(await findNamed()).toEqual([{ name: 'Afi' }, { name: 'Yao' }]);
  await purge();
  expect(await findNamed()).toEqual([{ name: 'Yao' }]);
});

test('numbers given on this phone do not come back', async () => {
  const number = () => db.transaction((tx) => nextReadableNumber(tx, shop.businessId, 'V', 'sales', true));
  const given: string[] = [];
  for (const creator of ['other', 'me', 'other']) {
    given.push(await number());
    const sale_number = given.at(-1)!;
    await insert('sales', { id: sale_number, sale_number, sale_date: nowISO(), total_amount: 1 }, creator);
  }
  await purge();
  expect(given).not.toContain(await number());
});

test('a long purge leaves turns for the sales made meanwhile', async () => {
  await db.run(
    `WITH RECURSIVE n (i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 80000)
     INSERT INTO sales (id, business_id, sale_number, sale_date, total_amount, created_by_user_id, created_at, updated_at)
     SELECT 'sale-' || i, ?, i, '', 1, 'other', '', '' FROM n`,
    [shop.businessId],
  );
  let running = true;
  const purged = purge().finally(() => {
    running = false;
  });
  let turns = 0;
  for (; running; turns++) {
    await db.transaction((tx) => tx.run('UPDATE articles SET selling_price = selling_price + 1'));
    await new Promise((resolve) => setTimeout(resolve, 0));
  }
  await purged;
  expect(await remaining()).toEqual([]);
  expect(turns).toBeGreaterThan(6);
});
