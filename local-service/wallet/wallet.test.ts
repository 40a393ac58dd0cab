/*
 * Runs the wallet through its requests, with a simulated operator whose answer each case can
 * choose: success, failure, or null for none yet. Before each test a person with a business and a
 * secret code is set up, and the operator is told to succeed. Money is put in directly through the
 * ledger, and the results are read both from replies and from balances. The cases centre on money
 * not being lost or doubled, on the locks around the code, and on who may do what in a business.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';
import { type Account, accounts, balanceOf, giveMoney } from './ledger';
import { setOperator } from './operators';

const service = withService();
const PIN = '482915';

let awa: ServicePerson;
let shop: string;
let wallet: Account;

beforeEach(async () => {
  awa = addPerson(service, 'Awa');
  shop = addBusiness(service, awa, 'Chez Awa');
  wallet = accounts.wallet(awa.userId);
  setOperator(service.db, 'SUCCESSFUL');
  await awa.ask('POST', '/wallet/pin/set', { pin: PIN });
});

/**
 * Every movement has to balance, so the entries of all accounts together come to 0 whatever a
 * payment's outcome.
 */
const everything = () => service.db.prepare<[], number>('SELECT sum(hundredths) FROM entries').pluck().get();
const withdrawal = { amount: 1000, phoneNumber: '01 97 00 00 00', network: 'MTN', pin: PIN };
/**
 * A new key for each call makes it a new withdrawal; a test that means a repetition passes the key
 * itself.
 */
const withdraw = (changes: object = {}, key: string = randomUUID()) =>
  awa.ask('POST', '/wallet/withdraw', { ...withdrawal, ...changes }, key);

test.each([
  ['SUCCESSFUL', 10_000, 0],
  ['FAILED', 0, 0],
  [null, 0, 1],
] as const)('a deposit that ends with %s brings %d', async (outcome, balance, pendingCount) => {
  setOperator(service.db, outcome);
  const { reference } = await awa.ask('POST', '/wallet/deposit', { ...withdrawal, amount: 10_000 });
  expect(await awa.ask('GET', `/wallet/status/${reference}`)).toMatchObject({ status: outcome ?? 'PENDING' });
  expect(await awa.ask('GET', '/wallet/overview')).toMatchObject({ balance, pendingCount });
  const { entries } = await awa.ask('GET', '/wallet/history?filter=all');
  // null can't be a key of its own here, so a missing outcome is looked up as "none".
  const status = { SUCCESSFUL: 'CONFIRMED', FAILED: 'REFUSED', none: 'PENDING' }[outcome ?? 'none'];
  expect(entries).toMatchObject([{ direction: 'IN', amount: 10_000, status }]);
  expect(everything()).toBe(0);
});

test('money leaves once for one key, also when it is asked for twice at the same moment', async () => {
  giveMoney(service.db, wallet, 5000);
  const key = randomUUID();
  // Two requests run together and a third follows once they are done. All three replies have to be
  // alike, while the balance falls once: 5000 - 1015 = 3985.
  const replies = [...(await Promise.all([withdraw({}, key), withdraw({}, key)])), await withdraw({}, key)];
  for (const reply of replies) {
    expect(reply).toMatchObject({ status: 'SUCCESSFUL', amount: 1000, totalDebited: 1015 });
  }
  expect(balanceOf(service.db, wallet)).toBe(3985);
  // The key has already been paid, yet a wrong code is still refused as such: knowing the key
  // doesn't replace knowing the code.
  expect(await withdraw({ pin: '111222' }, key)).toMatchObject({ code: 'PIN_INVALID' });

  // The same key with another number isn't a repetition. The refusal names the number paid first,
  // without its spaces.
  const told = await withdraw({ phoneNumber: '0196000000' }, key);
  expect(told).toMatchObject({ code: 'ALREADY_PAID', error: expect.stringContaining('0197000000') });
  expect(balanceOf(service.db, wallet)).toBe(3985);
  // With a new key the other number is paid normally: 3985 - 1015 = 2970.
  await withdraw({ phoneNumber: '0196000000' });
  expect(balanceOf(service.db, wallet)).toBe(2970);
});

test.each([0, 50])(
  'what the operator refuses after %d ms comes back, and the same request may be made again',
  async (delayMs) => {
    // Exactly one withdrawal with its fee. The second attempt can only succeed if the first 1015
    // has come back.
    giveMoney(service.db, wallet, 1015);
    setOperator(service.db, 'FAILED', delayMs);
    const key = randomUUID();
    // Even with a delay of 0 the reply is still PENDING, and the money is already gone from the
    // wallet.
    expect(await withdraw({}, key)).toMatchObject({ status: 'PENDING' });
    expect(balanceOf(service.db, wallet)).toBe(0);
    await new Promise((resolve) => setTimeout(resolve, delayMs + 10));
    setOperator(service.db, 'SUCCESSFUL');
    // Nobody has looked at the wallet in between.
    expect(await withdraw({}, key)).toMatchObject({ status: 'SUCCESSFUL' });
    expect(balanceOf(service.db, wallet)).toBe(0);
    // Two entries for one key: the refused attempt stays in the history below the one that was
    // paid. The money given at the start has no text and isn't listed.
    expect((await awa.ask('GET', '/wallet/history?filter=all')).entries).toMatchObject([
      { status: 'CONFIRMED' },
      { status: 'REFUSED' },
    ]);
    expect(everything()).toBe(0);
  },
);

test('an amount too large to be counted to the franc is refused', async () => {
  // The first two are beyond the whole numbers that a double counts exactly. The last is exact, so
  // it shows that the limit lies far lower, at a billion or less.
  for (const amount of [1e300, 9e16, 1_000_000_001]) {
    expect(await awa.ask('POST', '/wallet/deposit', { ...withdrawal, amount })).toMatchObject({
      status: 400,
    });
  }
  expect(balanceOf(service.db, wallet)).toBe(0);
});

test('two withdrawals of everything at the same moment: one is refused', async () => {
  giveMoney(service.db, wallet, 1015);
  const replies = await Promise.all([withdraw(), withdraw()]);
  // Either request may win. sort() puts undefined last, so the order is the same in both cases.
  expect(replies.map(({ code }) => code).sort()).toEqual(['BALANCE_TOO_LOW', undefined]);
  expect(balanceOf(service.db, wallet)).toBe(0);
});

test('the fifth wrong code locks the wallet, wherever it was typed', async () => {
  giveMoney(service.db, wallet, 5000);
  // Three wrong codes here and one in the change below make four; the second change is the fifth
  // and locks. After that the right code gets PIN_LOCKED too.
  for (const _ of [1, 2, 3]) expect(await withdraw({ pin: '000001' })).toMatchObject({ code: 'PIN_INVALID' });
  const change = () => awa.ask('POST', '/wallet/pin/change', { oldPin: '000001', newPin: '739104' });
  expect(await change()).toMatchObject({ code: 'PIN_INVALID' });
  expect(await change()).toMatchObject({ code: 'PIN_LOCKED' });
  expect(await withdraw()).toMatchObject({ code: 'PIN_LOCKED' });
});

test('a changed code stops withdrawals for a day', async () => {
  giveMoney(service.db, wallet, 5000);
  // A run, a repeated digit and a code of five digits. The old code is right each time, so none of
  // these counts as a wrong try.
  for (const newPin of ['123456', '777777', '12345']) {
    expect(await awa.ask('POST', '/wallet/pin/change', { oldPin: PIN, newPin })).toMatchObject({
      status: 400,
    });
  }
  await awa.ask('POST', '/wallet/pin/change', { oldPin: PIN, newPin: '739104' });
  expect(await awa.ask('GET', '/wallet/overview')).toMatchObject({ freeze: { frozen: true } });
  // FROZEN rather than PIN_INVALID shows that the new code is in force and only the freeze stands
  // in the way.
  expect(await withdraw({ pin: '739104' })).toMatchObject({ code: 'FROZEN' });
});

test('a business is filled from its owner, emptied by who holds the till, and seen by who may', async () => {
  giveMoney(service.db, wallet, 5000);
  giveMoney(service.db, accounts.cashback(awa.userId), 1000);
  const send = (person: ServicePerson, amount: number) =>
    person.ask('POST', '/wallet/transfer-to-business', { businessId: shop, amount }, randomUUID());
  // The wallet has 5000 and the cashback 1000, so 5500 would fit if both counted; only the wallet
  // pays for a transfer.
  expect(await send(awa, 5500)).toMatchObject({ code: 'BALANCE_TOO_LOW' });
  await send(awa, 4000);

  const kofi = addPerson(service, 'Kofi');
  setMember(service.db, { businessId: shop, person: kofi.userId, permissions: ['SOLDES_VOIR'] });
  // Without a code of his own, his withdrawal could be refused for that with 409, and the 403
  // below wouldn't prove the missing permission.
  await kofi.ask('POST', '/wallet/pin/set', { pin: PIN });
  expect(await send(kofi, 100)).toMatchObject({ status: 403 });
  expect(await kofi.ask('GET', `/businesses/${shop}/balance`)).toMatchObject({ balance: 4000 });
  const empty = (person: ServicePerson) =>
    person.ask('POST', '/wallet/business-withdraw', { ...withdrawal, businessId: shop }, randomUUID());
  expect(await empty(kofi)).toMatchObject({ status: 403 });
  // The refused payout gives the till its 1015 back, and the next one stays open. The journal
  // lists both with the fee included, latest first, above the transfer.
  setOperator(service.db, 'FAILED');
  await empty(awa);
  setOperator(service.db, null);
  await empty(awa);
  const { entries } = await kofi.ask('GET', `/businesses/${shop}/balance-journal?v=2`);
  expect(entries.map(({ kind, amount }: { kind: string; amount: number }) => [kind, amount])).toEqual([
    ['PAYOUT_PENDING', 1015],
    ['PAYOUT_FAILED', 1015],
    ['WALLET_TRANSFER_IN', 4000],
  ]);
  // Taking the permission away works at once, on the same route that answered before.
  setMember(service.db, { businessId: shop, person: kofi.userId, permissions: [] });
  expect(await kofi.ask('GET', `/businesses/${shop}/balance`)).toMatchObject({ status: 403 });
});

test('the history comes in pages, each movement once, although many fall into one moment', async () => {
  for (let amount = 1; amount <= 65; amount++) {
    // The text is stored under the wallet's account, where the history looks for it; without one
    // the movement wouldn't be listed.
    giveMoney(service.db, wallet, amount, { [wallet]: { title: 'Dépôt' } });
  }
  const amounts: number[] = [];
  let before = '';
  do {
    const page = await awa.ask('GET', `/wallet/history?filter=in&before=${before}`);
    amounts.push(...page.entries.map((entry: { amount: number }) => entry.amount));
    before = page.nextBefore;
  } while (before);
  expect(amounts).toEqual(Array.from({ length: 65 }, (_, index) => 65 - index));
});
