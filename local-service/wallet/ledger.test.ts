import { openServiceDatabase, type ServiceDatabase } from '../database';
import {
  accounts,
  balanceOf,
  createLedgerTables,
  giveMoney,
  paidBackTo,
  paidBy,
  post,
  reverse,
  split,
} from './ledger';

let db: ServiceDatabase;
beforeEach(() => {
  db = openServiceDatabase();
  createLedgerTables(db);
});
afterEach(() => db.close());

const awa = accounts.wallet('awa');
const shop = accounts.business('shop');

test('money moves whole or not at all, and nobody gives what they do not have', () => {
  giveMoney(db, awa, 1000);
  const pay = (amount: number) =>
    post(db, {
      entries: [
        [awa, -amount],
        [shop, amount * 0.95],
        [accounts.service, amount * 0.05],
      ],
    });
  const id = pay(600);
  expect(() => pay(401)).toThrow('Solde insuffisant.');
  expect([awa, shop, accounts.service].map((account) => balanceOf(db, account))).toEqual([400, 570, 30]);
  reverse(db, id);
  expect(() => reverse(db, id)).toThrow();
  expect([awa, shop, accounts.service].map((account) => balanceOf(db, account))).toEqual([1000, 0, 0]);
  const { total } = db.prepare<[], { total: number }>('SELECT sum(hundredths) AS total FROM entries').get()!;
  expect(total).toBe(0);
});

test('entries that do not add up are never written', () => {
  expect(() =>
    post(db, {
      entries: [
        [accounts.outside, -10],
        [shop, 9.99],
      ],
    }),
  ).toThrow(/add up/);
});

test("money of a simulation gets to nobody else, and nobody else's gets there", () => {
  const founder = accounts.simulation('awa');
  giveMoney(db, awa, 500);
  for (const [from, to] of [
    [founder, awa],
    [awa, founder],
    [accounts.outside, founder],
  ] as const) {
    const entries = [[from, -10] as const, [to, 10] as const];
    expect(() => post(db, { entries })).toThrow(/never meets/);
  }
});

test('cashback is spent first', () => {
  giveMoney(db, awa, 500);
  giveMoney(db, accounts.cashback('awa'), 120);
  post(db, { entries: [...paidBy(db, 'awa', 300), [shop, 300]] });
  expect([balanceOf(db, accounts.cashback('awa')), balanceOf(db, awa)]).toEqual([0, 320]);
});

test('what is left of a deposit comes back without touching the wallet', () => {
  const deposit = accounts.escrow('order');
  giveMoney(db, awa, 1500);
  giveMoney(db, accounts.cashback('awa'), 500);
  post(db, { entries: [...paidBy(db, 'awa', 2000), [deposit, 2000]] });
  post(db, {
    entries: [
      [deposit, -1800],
      [shop, 1800],
    ],
  });
  post(db, { entries: paidBackTo(db, 'awa', { deposit, amount: 200 }) });
  expect([balanceOf(db, accounts.cashback('awa')), balanceOf(db, awa)]).toEqual([200, 0]);
});

test.each([
  [100, [1 / 3, 1 / 3, 1 / 3], [33.33, 33.33, 33.34]],
  [0.01, [0.5, 0.5], [0.01, 0]],
  [1250.5, [0.9, 0.1], [1125.45, 125.05]],
])('%d in shares of %j is %j', (amount, shares, parts) => {
  expect(split(amount, shares)).toEqual(parts);
});
