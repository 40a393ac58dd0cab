import type { ApiResult } from './client';
import { newIntentions } from './idempotency';

type Send = (key: string) => Promise<ApiResult<object>>;

/** The app after a start: only the phone's storage is the same. */
const startApp = (): typeof import('./idempotency') => {
  let app!: typeof import('./idempotency');
  const storage = require('@/platform/storage');
  jest.isolateModules(() => {
    jest.doMock('@/platform/storage', () => storage);
    app = require('./idempotency');
  });
  return app;
};

const payment = { purpose: 'change-due', subject: 'a', goesOnAfter: ['PIN_INVALID'] };

test.each<[string, ApiResult<object>, 'the same' | 'a new']>([
  ['a time-out', { success: false, errorMessage: 'La requete a pris trop de temps.' }, 'the same'],
  ['a reply cut short', { success: true, data: null }, 'the same'],
  ['a server error', { success: false, errorMessage: 'Erreur serveur (500).', errorData: null }, 'the same'],
  ['a session that has ended', { success: false, errorCode: 'NOT_SIGNED_IN' }, 'the same'],
  ['a wrong PIN', { success: false, errorCode: 'PIN_INVALID' }, 'the same'],
  ['a refusal', { success: false, errorCode: 'AMOUNT_TOO_LARGE' }, 'a new'],
  ['a success', { success: true, data: {} }, 'a new'],
])('after %s the next attempt has %s key, also after a restart: %#', async (_, reply, expected) => {
  const keys: string[] = [];
  const send: Send = async (key) => {
    keys.push(key);
    return reply;
  };
  await startApp().payOnce(payment, send);
  const app = startApp();
  await Promise.all([app.payOnce(payment, send), app.payOnce({ ...payment, subject: 'b' }, send)]);
  expect(keys[1] === keys[0] ? 'the same' : 'a new').toBe(expected);
  expect(keys[2]).not.toBe(keys[1]);
});

test('two presses at once are one payment', async () => {
  const keys: string[] = [];
  const app = startApp();
  const send: Send = async (key) => {
    keys.push(key);
    return { success: false };
  };
  await Promise.all([
    app.payOnce({ ...payment, subject: 'c' }, send),
    app.payOnce({ ...payment, subject: 'c' }, send),
  ]);
  expect(keys[0]).toBe(keys[1]);
});

test('a late answer to an attempt made before leaves the key of the next payment alone', async () => {
  const sent: string[] = [];
  const app = startApp();
  const again = { ...payment, subject: 'd' };
  const send = (reply: ApiResult<object> | Promise<ApiResult<object>>): Send => {
    return async (key) => {
      sent.push(key);
      return reply;
    };
  };
  let answer = (_: ApiResult<object>): void => {};
  const slow = app.payOnce(
    again,
    send(
      new Promise((resolve) => {
        answer = resolve;
      }),
    ),
  );
  await app.payOnce(again, send({ success: true, data: {} }));
  await app.payOnce(again, send({ success: false }));
  answer({ success: true, data: {} });
  await slow;
  await startApp().payOnce(again, send({ success: true, data: {} }));
  expect(sent[1]).toBe(sent[0]);
  expect(sent[2]).not.toBe(sent[0]);
  expect(sent[3]).toBe(sent[2]);
});

test.each<[string, ApiResult, 'the same' | 'a new']>([
  ['a lost reply', { success: false, errorMessage: 'Connexion impossible.' }, 'the same'],
  ['a server error', { success: false, errorMessage: 'Erreur serveur (500).', errorData: null }, 'the same'],
  ['a refusal', { success: false, errorCode: 'FORBIDDEN' }, 'a new'],
  ['a success without data', { success: true, data: null }, 'a new'],
])('after %s a message goes with %s key', async (_, reply, expected) => {
  const { attempt, startAnew } = newIntentions();
  const keys: string[] = [];
  const send = async (key: string): Promise<ApiResult> => {
    keys.push(key);
    return reply;
  };
  await attempt('a', send);
  await attempt('b', send);
  await attempt('a', send);
  expect(keys[2] === keys[0] ? 'the same' : 'a new').toBe(expected);
  expect(keys[1]).not.toBe(keys[0]);
  startAnew();
  await attempt('a', send);
  expect(keys.slice(0, 3)).not.toContain(keys[3]);
});

test('an answer to what was sent before a change leaves the key of the new message alone', async () => {
  const { attempt, startAnew } = newIntentions();
  const keys: string[] = [];
  let answer = (_: ApiResult): void => {};
  const slow = attempt('a', (key) => {
    keys.push(key);
    return new Promise<ApiResult>((resolve) => {
      answer = resolve;
    });
  });
  startAnew();
  const lost = async (key: string): Promise<ApiResult> => {
    keys.push(key);
    return { success: false };
  };
  await attempt('a', lost);
  answer({ success: true });
  await slow;
  await attempt('a', lost);
  expect(keys[1]).not.toBe(keys[0]);
  expect(keys[2]).toBe(keys[1]);
});
