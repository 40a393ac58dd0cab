import { getDatabase } from '@/db/connection';
import { comeBack, putAway } from '@/platform/front.node';
import { writeItem } from '@/platform/storage';
import { emptyDatabase } from '../../tests/support/database';
import type { ApiResult } from './client';
import {
  askOnce,
  attend,
  findAsked,
  finishLeft,
  HOUR_MS,
  isUnanswered,
  newVisit,
  UNTIL_ANSWERED,
  type Wish,
} from './once';
import { NO_SESSION } from './replies';

const LOST: ApiResult = { success: false, errorMessage: 'Connexion impossible.' };
const DONE: ApiResult = { success: true, data: {} };
const wish: Wish = { purpose: 'wallet-transfer', subject: 'a', lastsMs: UNTIL_ANSWERED };
let keys: string[];
const answering = (reply: ApiResult | Promise<ApiResult>) => async (key: string) => {
  keys.push(key);
  return reply;
};

beforeEach(async () => {
  await emptyDatabase();
  keys = [];
});
afterEach(() => jest.useRealTimers());

test.each<[string, ApiResult, Partial<Wish>, 'the same' | 'another']>([
  ['a lost reply', LOST, {}, 'the same'],
  [
    'a server error',
    { success: false, errorMessage: 'Erreur serveur (500).', errorData: null },
    {},
    'the same',
  ],
  ['half of a reply that is needed', { success: true, data: null }, { needsReply: true }, 'the same'],
  ['a success without data', { success: true, data: null }, {}, 'another'],
  ['a refusal', { success: false, errorCode: 'TOO_MUCH' }, {}, 'another'],
])('after %s the next press is %s request', async (_, reply, rules, expected) => {
  await askOnce({ ...wish, ...rules }, answering(reply));
  expect(await isUnanswered(wish)).toBe(expected === 'the same');
  await askOnce({ ...wish, ...rules }, answering(DONE));
  expect(keys[1] === keys[0] ? 'the same' : 'another').toBe(expected);
});

test.each<[string, ApiResult]>([
  ['a wrong PIN', { success: false, errorCode: 'PIN' }],
  ['a session that has ended', { success: false, errorCode: 'NOT_SIGNED_IN' }],
  ['no session', { success: false, errorMessage: NO_SESSION }],
])('after %s the key goes on, and a later visit hears only of what was lost before', async (_, reply) => {
  const asked = { ...wish, goesOnAfter: ['PIN'] };
  await askOnce(asked, answering(reply));
  expect(await isUnanswered(wish)).toBe(false);
  expect(await askOnce(asked, answering(LOST))).toEqual(LOST);
  await askOnce(asked, answering(reply));
  expect(await isUnanswered(wish)).toBe(true);
  expect(await askOnce(asked, answering(DONE))).toHaveProperty('earlier');
  expect(new Set(keys).size).toBe(1);
});

test('a payment that got no answer before the app was renewed goes on with its key', async () => {
  await writeItem('sorimo_payment_wallet-transfer_a', 'old-key 1700000000000');
  expect(await isUnanswered(wish)).toBe(true);
  await askOnce(wish, answering(LOST));
  await askOnce(wish, answering(DONE));
  await askOnce(wish, answering(DONE));
  expect(keys.map((key) => key === 'old-key')).toEqual([true, true, false]);
});

test.each([
  ['just now', 1, true],
  ['hours ago', 5, false],
])('a deposit asked for %s, before the app was renewed, goes on for an hour', async (_, hours, isSame) => {
  const deposit = { purpose: 'deposit', subject: 'awa-5000-MTN', lastsMs: HOUR_MS };
  const askedAt = Date.now() - hours * 59 * 60_000;
  await writeItem('sorimo_payment_deposit_awa-5000-MTN', `old-key ${askedAt}`);
  expect(await isUnanswered(deposit)).toBe(isSame);
  await askOnce(deposit, answering(DONE));
  expect(keys[0] === 'old-key').toBe(isSame);
});

test('something else is another request: another subject, another content, or an hour later', async () => {
  const oui = { purpose: 'message', subject: 'talk', content: 'Oui', lastsMs: HOUR_MS };
  await Promise.all([askOnce(oui, answering(LOST)), askOnce(oui, answering(LOST))]);
  expect(keys[1]).toBe(keys[0]);
  await askOnce({ ...oui, subject: 'talk 2' }, answering(LOST));
  await askOnce({ ...oui, content: 'Non' }, answering(LOST));
  await askOnce(wish, answering(LOST));
  jest.useFakeTimers({
    now: Date.now() + 61 * 60_000,
    doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask'],
  });
  await askOnce({ ...oui, content: 'Non' }, answering(LOST));
  expect(new Set(keys).size).toBe(keys.length - 1);
  await askOnce(wish, answering(LOST));
  expect(keys.at(-1)).toBe(keys.at(-3));
});

test('what a full phone can not remember does not leave, and the reason is told as of any failure', async () => {
  const db = await getDatabase();
  await db.run(`CREATE TRIGGER full BEFORE INSERT ON schema_meta
    BEGIN SELECT raise(ABORT, 'database or disk is full'); END`);
  const reply = await askOnce(wish, answering(DONE));
  await db.run('DROP TRIGGER full');
  expect(reply).toEqual({ success: false, errorMessage: expect.stringContaining('disk is full') });
  expect(keys).toEqual([]);
});

test('a late answer leaves alone what was begun since', async () => {
  let answer = (_: ApiResult) => {};
  const late = new Promise<ApiResult>((resolve) => {
    answer = resolve;
  });
  const slow = askOnce(wish, answering(late));
  await askOnce(wish, answering(DONE));
  await askOnce(wish, answering(LOST));
  answer(DONE);
  await slow;
  await askOnce(wish, answering(DONE));
  expect(keys[1]).toBe(keys[0]);
  expect(keys[2]).not.toBe(keys[0]);
  expect(keys[3]).toBe(keys[2]);
});

test('a later visit hears that it was asked for before; the press after that is a new one', async () => {
  const first = newVisit();
  await askOnce(wish, answering(LOST), first);
  expect(await askOnce(wish, answering(LOST), first)).toEqual(LOST);
  const { askedAt } = (await findAsked(wish))!;
  const second = newVisit();
  expect(await askOnce(wish, answering(DONE), second)).toEqual({ ...DONE, earlier: askedAt });
  expect(await askOnce(wish, answering(DONE), second)).toEqual(DONE);
  expect(new Set(keys).size).toBe(2);
});

test('whoever has left before the answer came hears of it at the next press', async () => {
  const visit = newVisit();
  const leave = attend(visit);
  const pressed = askOnce(wish, answering(DONE), visit);
  leave();
  await pressed;
  expect(await askOnce(wish, answering(DONE), newVisit())).toHaveProperty('earlier');
  expect(keys[1]).toBe(keys[0]);
});

test.each([
  ['comes back and asks again, wants it twice', comeBack, false],
  ['has to start anew, hears of it at the next press', () => {}, true],
])('whoever was in another app when the answer came, and %s', async (_, goOn, isTheSame) => {
  const visit = newVisit();
  putAway();
  await askOnce(wish, answering(DONE), visit);
  goOn();
  const next = await askOnce(wish, answering(DONE), isTheSame ? newVisit() : visit);
  comeBack();
  expect([keys[1] === keys[0], 'earlier' in next]).toEqual([isTheSame, isTheSame]);
});

test('what is left to do waits until it has happened, and each part is done once', async () => {
  const done: string[] = [];
  let isLineDead = true;
  const finish = () =>
    finishLeft<{ books: string; receipt: string }>(wish, {
      receipt: async (number) => !isLineDead && done.push(number),
      books: async (entry) => done.push(entry),
    });
  const purchase = { ...wish, left: { books: 'rice', receipt: 'R-1' } };
  await askOnce(purchase, answering(LOST));
  await finish();
  expect(done).toEqual([]);
  await askOnce(purchase, answering(DONE));
  await finish();
  isLineDead = false;
  await finish();
  await finish();
  expect(done).toEqual(['rice', 'R-1']);
  expect(await findAsked(wish)).toBeNull();
});
