/*
 * Checks when written records leave by themselves: after a short quiet time in front, at once
 * behind another app, and after a longer pause when the sync itself wrote them. Each test starts
 * with a debt of 1,000 that the server knows, writes through repay or inShortTurns, and reads from
 * the server's requests what has come. Time moves in two ways: passTime fires the timers that are
 * due, and settle lets the work they began run out while the clock stands. A record that arrives
 * after settle alone has therefore needed no timer.
 */
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import type { CustomerDebtRow } from '@/db/rows';
import { changeRecord } from '@/db/syncedRecords';
import { comeBack, putAway } from '@/platform/front.node';
import { createArticle } from '@/services/catalogue/articles';
import { createCustomer } from '@/services/sales/customers';
import { recordDebtPayment } from '@/services/sales/debts';
import { createSale } from '@/services/sales/sales';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { NO_NEWS, withScriptedServer } from '../../tests/support/scriptedServer';
import { httpTransport } from './httpTransport';
import { runSyncCycle } from './pushPass';
import { inShortTurns } from './shortTurns';
import { sendWhatIsWritten } from './written';

// Its waits would stand still with the clock of these tests.
jest.mock('@/platform/replyFile', () => ({ receiveIntoFile: () => null, removeReplyFiles: () => false }));

const server = withScriptedServer();

let db: Database;
let shop: Shop;
let debt: CustomerDebtRow;

// Registered once for the whole file: its listeners and their timers' variables outlive each test.
beforeAll(() => sendWhatIsWritten(httpTransport));

/** Somebody owes 1,000, and the service knows all of it. Timers only run when a test lets them. */
beforeEach(async () => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const article = await createArticle({ ...made, articleType: 'PRODUCT', name: 'Riz', sellingPrice: 1000 });
  const customer = await createCustomer({ ...made, fullName: 'Kofi' });
  await createSale({
    ...made,
    customerId: customer.id,
    items: [{ article, quantity: 1 }],
    encaissements: [],
  });
  debt = (await db.first<CustomerDebtRow>('SELECT * FROM customer_debts'))!;
  await runSyncCycle(httpTransport);
  // The writes above have started the quiet time too. Its pass has to run now, or it would mix
  // with what the test sends.
  await passTime(1000);
  server.requests.length = 0;
});
afterEach(() => jest.useRealTimers());

const repay = (amountReceived: number) =>
  recordDebtPayment({
    debtId: debt.id,
    amountReceived,
    paymentMethod: 'CASH',
    createdByUserId: shop.userId,
  });

/** Until nothing more happens. */
async function settle(): Promise<void> {
  // Ends after 500 rounds without a new request, each new one starting the count again. The limit
  // of 200 requests ends a test whose passes would never stop.
  for (let quiet = 0, seen = 0; quiet < 500 && seen < 200; quiet++) {
    await new Promise((resolve) => setImmediate(resolve));
    if (server.requests.length !== seen) quiet = 0;
    seen = server.requests.length;
  }
}

async function passTime(milliseconds: number): Promise<void> {
  // Fires what is due before any of its work runs. A timer set while that work settles waits for
  // the next call.
  jest.advanceTimersByTime(milliseconds);
  await settle();
}

/** The repayments that the service has got. */
const arrived = () =>
  server.requests
    .map(({ body }) => body as { entityType?: string; payload: { amount: number } } | null)
    .flatMap((body) => (body?.entityType === 'SALE_PAYMENT' ? [body.payload.amount] : []));

test('what was written leaves a moment after the last of it, in one pass', async () => {
  await repay(100);
  await passTime(200);
  await repay(200);
  await passTime(200);
  expect(server.requests).toEqual([]);
  // The second repayment came at 200 ms and started the 300 ms afresh, so nothing leaves at 400
  // and both are gone by 600.
  await passTime(200);
  expect(arrived()).toEqual([100, 200]);
  // One look at the news, and no record twice.
  expect(server.requests.filter(({ path }) => path.startsWith('/sync/pull'))).toHaveLength(1);
});

test('what is written during a pass leaves right after it', async () => {
  server.answer = async ({ path }) => {
    if (path !== '/sync/push') return NO_NEWS;
    // Replaced before the repayment, or each later push would record another one.
    server.answer = () => NO_NEWS;
    await repay(200);
    // The quiet time of the second repayment ends while the first is still being sent. The call
    // for a pass that comes then must not get lost, as no later timer repeats it.
    jest.advanceTimersByTime(1000);
    return NO_NEWS;
  };
  await repay(100);
  await passTime(1000);
  expect(arrived()).toEqual([100, 200]);
});

test('a dead line is not tried again and again', async () => {
  server.answer = () => null;
  await repay(100);
  // Twenty seconds outlast both the 300 ms of quiet and the 10 seconds between corrections. The
  // change of the debt, queued with the repayment, isn't tried on the dead line either.
  for (let second = 0; second < 20; second++) await passTime(1000);
  expect(server.requests.filter(({ path }) => path === '/sync/push')).toHaveLength(1);
});

describe('behind another app, where timers stand still', () => {
  // The other tests count on being in front, where a write waits for its quiet time.
  afterEach(comeBack);

  test('what was written just before leaves at once, and so does what is written there', async () => {
    await repay(100);
    putAway();
    await settle();
    expect(arrived()).toEqual([100]);
    await repay(200);
    await settle();
    expect(arrived()).toEqual([100, 200]);
  });

  test("a repayment doesn't wait there for news that are slow to come", async () => {
    let answer = () => {};
    server.answer = ({ path }) =>
      path.startsWith('/sync/pull')
        ? new Promise((resolve) => {
            // Keeps the pull open until the test calls `answer`.
            answer = () => resolve(NO_NEWS);
          })
        : NO_NEWS;
    await repay(100);
    await passTime(1000);
    expect(arrived()).toEqual([]);
    putAway();
    await settle();
    expect(arrived()).toEqual([100]);
    answer();
    await settle();
    expect(server.requests.map(({ body }) => (body as { entityType?: string } | null)?.entityType)).toContain(
      'CUSTOMER_DEBT',
    );
  });

  test('a pull that takes many turns goes on', async () => {
    jest.useRealTimers();
    // The real `performance` is needed: with a clock that stands still, the loop in the step would
    // never end.
    jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
    let done = 0;
    const step = async () => {
      // Steps get 50 ms of a turn at most, so after each of these the work pauses in
      // letOthersWork. Behind another app that pause must end without a timer, or `done` would
      // stay at 1.
      for (const start = performance.now(); performance.now() - start < 60; );
      done++;
    };
    putAway();
    void inShortTurns(Array(5).fill(step), async () => {});
    await settle();
    expect(done).toBe(5);
  });
});

test('two phones that correct each other pause between their passes; what a person writes takes it along', async () => {
  // inShortTurns marks its writes as those of the sync, so they wait for the longer pause.
  const correct = (amount: number) =>
    inShortTurns(
      [
        (tx) =>
          changeRecord(tx, shop.businessId, 'CUSTOMER_DEBT', debt.id, {
            remaining_amount: amount,
            updated_at: new Date().toISOString(),
          }),
      ],
      async () => {},
    );
  const corrections = () =>
    server.requests
      .map(({ body }) => body as { entityType?: string; payload: CustomerDebtRow } | null)
      .flatMap((body) => (body?.entityType === 'CUSTOMER_DEBT' ? [body.payload.remaining_amount] : []));

  await correct(900);
  await passTime(8000);
  expect(corrections()).toEqual([]);
  // The first look after 300 ms finds the last pass too recent and sets a timer for the rest of
  // the 10 seconds: nothing at 8, the correction by 10.
  await passTime(2000);
  expect(corrections()).toEqual([900]);
  await correct(800);
  await passTime(5000);
  expect(corrections()).toEqual([900]);
  await repay(100);
  await passTime(300);
  // The repayment's pass takes the waiting correction along. Both entries of the debt carry the
  // row as it is by then, 800 less 100, so 800 itself is never sent.
  expect(corrections()).toEqual([900, 700, 700]);
});
