/*
 * Runs the advice rules against a real database and checks the observations they leave behind.
 * Shop events such as sales, stock corrections and calendar entries are made through the services,
 * then `runAllRules` is called and the stored rows are read back. The tests follow an observation
 * from new to seen, resolved and active again, along with its place in the sync queue, a failing
 * rule and rows from another engine. The database is emptied before each test, while registered
 * rules stay.
 */
import { type Database, getDatabase } from '@/db/connection';
import type { EconomicObservationRow } from '@/db/rows';
import { insertRow } from '@/db/writeRow';
import { createArticle } from '@/services/catalogue/articles';
import { correctStock, receiveRestock } from '@/services/catalogue/stock';
import { dayKey } from '@/services/dates';
import {
  addCalendarEvent,
  getCalendarEventsForMonth,
  removeCalendarEvent,
} from '@/services/home/calendarEvents';
import { returnChange } from '@/services/sales/changeReturns';
import { createCustomer } from '@/services/sales/customers';
import { getOpenDebts, recordDebtPayment } from '@/services/sales/debts';
import { createSale } from '@/services/sales/sales';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import {
  countNewObservations,
  markObservationSeen,
  registerRule,
  runAllRules,
  selectTopObservation,
} from '.';

const DAY_MS = 86_400_000;
/**
 * The extra minute keeps a date clear of the whole-day boundary while the test runs: -3 lies a
 * minute less than three days back, which counts as 2 full days late.
 */
const daysFromNow = (days: number) => new Date(Date.now() + days * DAY_MS + 60_000).toISOString();

let db: Database;
let shop: Shop;
let made: { businessId: string; createdByUserId: string };

beforeEach(async () => {
  await emptyDatabase();
  db = await getDatabase();
  shop = await createShop();
  made = { businessId: shop.businessId, createdByUserId: shop.userId };
});

const run = () => runAllRules(shop.businessId);
const product = (name: string, initialStock?: number) =>
  createArticle({ ...made, articleType: 'PRODUCT', name, sellingPrice: 1000, initialStock });

/**
 * Starts with one unit and corrects it to none, so the article has had stock and lost it.
 */
async function soldOut(name: string) {
  const article = await product(name, 1);
  await correctStock(article.id, 0, shop.userId);
  return article;
}

/**
 * Runs the rules before reading, so a test sees the state after its latest changes. The highest
 * severity comes first, and the payload is parsed from its stored text.
 */
async function active(): Promise<unknown[]> {
  await run();
  const rows = await db.all<EconomicObservationRow>(
    `SELECT * FROM economic_observations WHERE status = 'ACTIVE' ORDER BY severity DESC, id`,
  );
  return rows.map((row) => [row.rule_id, row.severity, JSON.parse(row.payload!)]);
}

/** A sale of 1,000 F for which less or more was paid. */
const sell = async (amount: number, debtDueDate?: string) =>
  createSale({
    ...made,
    customerId: (await createCustomer({ ...made, fullName: 'Kofi', phoneNumber: null })).id,
    items: [{ article: await product('Savon'), quantity: 1 }],
    encaissements: [{ amount, method: 'CASH' }],
    changeHandling: 'TO_RETURN_LATER',
    debtDueDate,
  });

test('each rule finds what is due and lets go of what was dealt with', async () => {
  const rice = await soldOut('Riz');
  // Paying 400 of 1,000 leaves a debt of 600. This one is overdue; the next falls due in a day and
  // must not show up.
  await sell(400, daysFromNow(-3));
  await sell(400, daysFromNow(1));
  // Overpaying by 500 here and by 200 in the next sale makes the two change dues with a total of
  // 700.
  await sell(1500);
  await sell(1200);
  const today = dayKey(Date.now());
  const slot = await addCalendarEvent(shop.businessId, shop.userId, today, '09:00', '10:00', 'Ama', false);

  const late = { customerName: 'Kofi', amount: 600, daysLate: 2 };
  // `toMatchObject` allows further fields in a payload but not further entries in the list, so an
  // unexpected observation fails the test.
  expect(await active()).toMatchObject([
    ['RULE_RESTOCK', 85, { articleName: 'Riz', stock: 0, threshold: 0 }],
    ['RULE_DEBT_DUE', 66, late],
    ['RULE_TODAYS_SCHEDULE', 55, { count: 1, date: today }],
    ['RULE_CHANGE_DUE_REMINDER', 40, { count: 2, total: 700 }],
  ]);

  await receiveRestock(rice.id, 5, shop.userId);
  // Relies on the overdue debt coming first. The other one stays open and still raises nothing.
  const [debt] = await getOpenDebts(shop.businessId);
  await recordDebtPayment({
    debtId: debt!.id,
    amountReceived: 600,
    paymentMethod: 'CASH',
    createdByUserId: shop.userId,
  });
  await removeCalendarEvent(shop.businessId, slot.id);
  for (const due of await db.all<{ id: string; remaining_due: number }>('SELECT * FROM change_dues')) {
    await returnChange(due.id, due.remaining_due, shop.userId);
  }
  expect(await active()).toEqual([]);
});

test('an observation stays seen while it lasts, and is new when it comes back', async () => {
  const rice = await soldOut('Riz');
  // Reads without a filter, which works because the test has a single observation: coming back
  // must reuse its row.
  const read = async () => {
    await run();
    return (await db.first<EconomicObservationRow>('SELECT * FROM economic_observations'))!;
  };
  const first = await read();
  expect(await countNewObservations(shop.businessId)).toBe(1);
  await markObservationSeen(first.id);
  // The second run finds the same shortage and must not make the observation new again.
  expect(await read()).toMatchObject({ is_new: 0, status: 'ACTIVE' });

  await receiveRestock(rice.id, 5, shop.userId);
  expect(await read()).toMatchObject({ status: 'RESOLVED', resolved_at: expect.any(String) });
  expect(await selectTopObservation(shop.businessId)).toBeNull();

  // Sells the 5 units just received, so the stock is back at 0 and the rule has the same thing to
  // report.
  await createSale({
    ...made,
    items: [{ article: rice, quantity: 5 }],
    encaissements: [{ amount: 5000, method: 'CASH' }],
  });
  // The date of the first sighting survives the resolving, unlike `is_new` and `resolved_at`,
  // which are reset.
  const { first_observed_at } = first;
  expect(await read()).toMatchObject({ is_new: 1, status: 'ACTIVE', resolved_at: null, first_observed_at });
});

test('looking again and again queues an observation once, and once more while it is being sent', async () => {
  await soldOut('Riz');
  const queued = () =>
    db.all(`SELECT operation_type FROM sync_queue WHERE entity_type = 'ECONOMIC_OBSERVATION' ORDER BY rowid`);
  // Repeated runs must not pile up entries while the first still waits.
  for (let look = 0; look < 3; look++) await run();
  expect(await queued()).toEqual([{ operation_type: 'CREATE' }]);
  // An entry that is being sent can't take in later changes, so the next run queues an UPDATE, and
  // the runs after it add no more.
  await db.run(`UPDATE sync_queue SET sync_status = 'PROCESSING'`);
  for (let look = 0; look < 3; look++) await run();
  expect(await queued()).toEqual([{ operation_type: 'CREATE' }, { operation_type: 'UPDATE' }]);
});

test('many alerts, two runs at once', async () => {
  for (let count = 0; count < 650; count++) await soldOut(`Article ${count}`);
  // Both runs start before either has finished, yet each article must end up with one observation:
  // 650, not 1,300.
  await Promise.all([run(), run()]);
  expect(await countNewObservations(shop.businessId)).toBe(650);
});

test('a rule that fails does not stop the others; the service keeps its own, also one that nobody can read', async () => {
  // Keeps the expected error out of the test output and records it for the check below.
  const logged = jest.spyOn(console, 'error').mockImplementation(() => {});
  const failure = new Error('no such table');
  // Nothing here takes the rule out again, so it stays registered for the tests that follow.
  registerRule({ id: 'RULE_BROKEN', version: 1, domain: 'VENTES', evaluate: () => Promise.reject(failure) });
  await soldOut('Riz');
  const at = new Date().toISOString();
  // Three kinds of bad content: `target` is cut-off JSON, while `payload` and `explanation_chain`
  // are valid JSON of a shape the reader turns down. Severity 99 puts the row above the restock
  // alert's 85.
  await insertRow(db, 'economic_observations', {
    id: 'from-the-service',
    business_id: shop.businessId,
    source_engine: 'ROYAUME',
    rule_id: 'ROYAUME_BRANCH_INACTIVE',
    observation_type: 'RISK',
    severity: 99,
    target: '{"screen": "MonRe',
    payload: '"a text"',
    explanation_chain: '{"why": 1}',
    first_observed_at: at,
    last_confirmed_at: at,
  });
  await run();
  expect(logged).toHaveBeenCalledWith('[economicEngine] regle RULE_BROKEN en echec', failure);
  // The restock alert and the service's row: the run neither drops the one for the broken rule nor
  // resolves the other for having no rule here.
  expect(await countNewObservations(shop.businessId)).toBe(2);
  // What can't be read comes back as null, and the observation itself is still shown.
  expect(await selectTopObservation(shop.businessId)).toMatchObject({
    id: 'from-the-service',
    target: null,
    payload: null,
    explanationChain: null,
  });
  logged.mockRestore();
});

test('a month of the calendar, in order, without what was removed', async () => {
  const add = (date: string, start: string) =>
    addCalendarEvent(shop.businessId, shop.userId, date, start, '18:00', 'Ama', true);
  // Added out of order on purpose, with one event in the month before and one that is removed
  // again.
  await add('2026-03-05', '14:00');
  await add('2026-03-05', '09:30');
  await add('2026-02-28', '08:00');
  const removed = await add('2026-03-31', '10:00');
  await removeCalendarEvent(shop.businessId, removed.id);
  // Months count from 0, as in `Date`, so 2 is March.
  const march = await getCalendarEventsForMonth(shop.businessId, 2026, 2);
  expect(march.map((event) => [event.eventDate, event.startTime, event.isBlocking])).toEqual([
    ['2026-03-05', '09:30', true],
    ['2026-03-05', '14:00', true],
  ]);
});
