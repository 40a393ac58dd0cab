/*
 * Checks how log entries become sentences, amounts, watch flags, days, people and totals. Most
 * entries come from the real services, so a change in what they record shows up here as a changed
 * sentence. Others are built by hand or written straight to the log, for cases such as unreadable
 * data or an old date. Each test starts from an empty database with a new shop, and reads the log
 * back newest first.
 */
import { getDatabase } from '@/db/connection';
import { updateRow } from '@/db/writeRow';
import { translate } from '@/i18n/translate';
import { type AuditLogEntry, getAuditLogForBusiness, logAction } from '@/services/accounts/auditLog';
import { updateBusinessProfile } from '@/services/accounts/businesses';
import { createArticle, getActiveArticleNames, updateArticle } from '@/services/catalogue/articles';
import { correctStock, receiveRestock } from '@/services/catalogue/stock';
import { returnChange } from '@/services/sales/changeReturns';
import { createCustomer } from '@/services/sales/customers';
import { cancelSale, createSale } from '@/services/sales/sales';
import { fmtF } from '@/ui/format';
import { createShop, emptyDatabase, hire, type Shop } from '../../../../tests/support/database';
import {
  type ActivityRow,
  buildRow,
  byDay,
  figuresOf,
  isStillWatched,
  peopleOf,
  whenLabel,
} from './activity';

let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

const t: Parameters<typeof whenLabel>[1] = (key, params) => translate('fr', key, params);
/**
 * The two forms differ on purpose: alone groups the digits, while inSentence gives a bare "7500
 * F", so a title shows which one was used.
 */
const money = { alone: fmtF, inSentence: (amount: number) => `${amount} F` };
/**
 * French amounts are spaced with no-break spaces; plain ones let the expected texts be typed
 * normally.
 */
const plain = (text?: string) => text?.replace(/[\u00a0\u202f]/g, ' ');

/** The log as the owner reads it, newest first. */
async function readRows(articleIds: string[] = []): Promise<ActivityRow[]> {
  const entries = await getAuditLogForBusiness(shop.businessId);
  const articleNames = await getActiveArticleNames(articleIds);
  return entries.map((entry) => buildRow(entry, { t, userId: shop.userId, articleNames, money }));
}

/**
 * Dates in the log count milliseconds, so two entries written at once could tie; a short wait
 * keeps their order certain.
 */
const moment = () => new Promise((resolve) => setTimeout(resolve, 2));

test('what the services record reads as sentences', async () => {
  const db = await getDatabase();
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const article = await createArticle({
    ...made,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 1500,
    initialStock: 10,
  });
  const customer = await createCustomer({ ...made, fullName: 'Ama', phoneNumber: null });
  // Order matters, as each step starts from what the last one left. Stock goes from 10 to 7 (−3),
  // then to 12 (+5). The sale is handed the article as first created, hence 1 500 F in spite of
  // the new price; 6 500 paid leaves 5 000 of change, of which 3 000 is then returned.
  const newest: [() => Promise<unknown>, object][] = [
    [
      () => updateArticle(article.id, { sellingPrice: 2000 }, shop.userId),
      { rest: ' a changé le prix de « Riz »', sub: '1 500 F → 2 000 F', before: '1 500 F', watch: true },
    ],
    [
      () => correctStock(article.id, 7, shop.userId),
      { rest: ' a corrigé le stock de « Riz »', amount: { text: '−3', tone: 'red' }, watch: true },
    ],
    [
      () => correctStock(article.id, 12, shop.userId),
      { amount: { text: '+5', tone: 'green' }, watch: false },
    ],
    [() => receiveRestock(article.id, 4, shop.userId), { rest: ' a réapprovisionné « Riz »', watch: false }],
    [
      () =>
        createSale({
          ...made,
          items: [{ article, quantity: 1 }],
          customerId: customer.id,
          encaissements: [{ amount: 6500, method: 'CASH' }],
          changeHandling: 'TO_RETURN_LATER',
        }),
      { title: 'Vente enregistrée', amount: { text: '1 500 F', tone: 'green' } },
    ],
    [
      async () => {
        // One sale leaves one amount of change due, so the first record is the right one.
        const due = await db.first<{ id: string }>('SELECT id FROM change_dues');
        await returnChange(due!.id, 3000, shop.userId);
      },
      { title: 'Monnaie rendue', amount: { text: '3 000 F', tone: 'amber' } },
    ],
    [
      async () => {
        const sale = await db.first<{ id: string }>('SELECT id FROM sales');
        await cancelSale(sale!.id, shop.userId);
      },
      {
        title: 'Vente annulée',
        sub: 'Après encaissement',
        amount: { text: '1 500 F', tone: 'red' },
        watch: true,
      },
    ],
    [
      () => updateBusinessProfile(shop.businessId, shop.userId, { businessName: 'Chez Awa et Ama' }),
      { title: 'Awa a changé le nom du commerce', watch: false },
    ],
  ];
  for (const [act, expected] of newest) {
    await moment();
    await act();
    // The newest entry is the one that the step has just written.
    const [row] = await readRows([article.id]);
    // Going through JSON cleans the spaces in each text of the row at one stroke.
    const text = JSON.parse(plain(JSON.stringify(row))!);
    // Compares the named fields alone, so a step lists just what it is about.
    expect(text).toMatchObject({ actor: 'Awa', ...expected });
  }
});

/**
 * By default an action and a kind of record for which the general sentence is expected, with no
 * name, so the actor reads "Quelqu'un".
 */
const entry = (part: Partial<AuditLogEntry>): AuditLogEntry => ({
  id: 'entry',
  entity_type: 'QUOTE_ITEM',
  entity_id: 'record',
  action_type: 'MERGE',
  actor_name: null,
  action_date: new Date().toISOString(),
  new_data: null,
  previous_data: null,
  user_id: shop.userId,
  ...part,
});

// The last two rows differ in the user alone: an expense of 10 is to be watched when somebody
// other than the reader recorded it.
test.each([
  [{}, "Quelqu'un a agi sur un élément", false],
  [{ action_type: 'LOGIN', entity_type: 'USER' }, "Quelqu'un s'est connecté(e)", false],
  [{ action_type: 'ROLE_CHANGE', entity_type: 'USER' }, "Quelqu'un a changé le rôle sur un profil", true],
  [
    { action_type: 'UPDATE', entity_type: 'CUSTOMER_DEBT', new_data: { remaining_amount: 7500 } },
    "Quelqu'un a modifié cette dette client (7500 F)",
    false,
  ],
  [{ action_type: 'CREATE', entity_type: 'EXPENSE', new_data: { amount: 10 } }, 'Dépense enregistrée', false],
  [
    { action_type: 'CREATE', entity_type: 'EXPENSE', new_data: { amount: 10 }, user_id: 'somebody else' },
    'Dépense enregistrée',
    true,
  ],
])('entry %j reads "%s"', (part, title, watch) => {
  const row = buildRow(entry(part), { t, userId: shop.userId, articleNames: new Map(), money });
  expect(row).toMatchObject({ title, watch });
});

test('an entry whose data can’t be read leaves the others where they are', async () => {
  const db = await getDatabase();
  // Two texts that are valid JSON but no object, and one cut off in the middle, which does not
  // parse at all.
  for (const data of ['"une vente"', '7', '{"total_amount":']) {
    const event = { businessId: shop.businessId, userId: shop.userId, entityId: data } as const;
    // The entry is first logged in the normal way, then its data is overwritten in the table. The
    // text also serves as entity_id, which is how the update finds its row.
    await db.transaction((tx) => logAction(tx, { ...event, entityType: 'BUSINESS', actionType: 'UPDATE' }));
    await db.run('UPDATE audit_log SET new_data = ?, previous_data = ? WHERE entity_id = ?', [
      data,
      data,
      data,
    ]);
  }
  expect(await readRows()).toHaveLength(3);
});

test('days and people, and what is too old to be watched', async () => {
  const sellerId = await hire(shop, '+22890445566');
  const db = await getDatabase();
  // Logs a cancellation, then moves its date back by the given days.
  const log = async (userId: string, daysAgo: number) => {
    const event = { businessId: shop.businessId, userId, entityId: 'sale', entityType: 'SALE' } as const;
    await db.transaction((tx) =>
      logAction(tx, { ...event, actionType: 'CANCEL', newData: { total_amount: 100 } }),
    );
    // By rowid, the order of insertion, because the dates are being changed and can't tell which
    // entry came last.
    const last = await db.first<{ id: string }>('SELECT id FROM audit_log ORDER BY rowid DESC');
    const date = new Date();
    // A day below 1 rolls back into the month before: on the 3rd, eight days ago is asked for as
    // day −5.
    date.setDate(date.getDate() - daysAgo);
    await updateRow(db, 'audit_log', last!.id, { action_date: date.toISOString() });
  };
  await log(shop.userId, 8);
  await log(shop.userId, 1);
  await log(sellerId, 0);
  const rows = await readRows();
  // Newest first: today and yesterday are still watched, eight days ago is not, though the action
  // is the same.
  expect(rows.map(isStillWatched)).toEqual([true, true, false]);
  expect(byDay(rows)).toHaveLength(3);
  // Awa has two of the three entries and is listed once.
  expect(peopleOf(rows).map(({ name }) => name)).toEqual(['Kofi', 'Awa']);
  expect(whenLabel(rows[1]!.entry.action_date, t, 'fr')).toMatch(/^Hier \d\d:\d\d$/);
});

test('an expense counts once, as it stands: not what was taken back, nor the part that came back', async () => {
  const active = { amount: 15_000, expense_status: 'ACTIVE' };
  const sellerId = await hire(shop, '+22890445566');
  // Rice is noted twice under one id and counts once, 15 000. Part is cancelled and counts
  // nothing. Rent is updated without a change, 15 000. The deposit falls from 10 000 to 7 000 to 4
  // 000 and counts 4 000. Together that makes 34 000.
  for (const [entityId, actionType, newData, userId] of [
    ['rice', 'CREATE', active],
    ['rice', 'CREATE', active],
    ['part', 'CREATE', active],
    ['part', 'UPDATE', { ...active, expense_status: 'CANCELLED' }],
    ['rent', 'CREATE', active],
    ['rent', 'UPDATE', active],
    ['deposit', 'CREATE', { ...active, amount: 10_000 }],
    ['deposit', 'UPDATE', { ...active, amount: 7000 }],
    ['deposit', 'UPDATE', { ...active, amount: 4000 }, sellerId],
  ] as const) {
    const noted = {
      businessId: shop.businessId,
      userId: userId ?? shop.userId,
      entityType: 'EXPENSE',
    } as const;
    await logAction(await getDatabase(), { ...noted, entityId, actionType, newData });
    // The last state of an expense decides, so its entries must not share a date.
    await moment();
  }
  const rows = await readRows();
  const own = rows.filter(({ entry }) => entry.user_id === shop.userId);
  // The owner's rows alone end with the deposit at 7 000, which would make 37 000. Passing all the
  // rows beside them brings in the seller's correction and gives 34 000 again.
  expect([figuresOf(rows).expenses, figuresOf(own, rows).expenses]).toEqual([34_000, 34_000]);
});
