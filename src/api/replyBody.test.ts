import { emptyDatabase } from '../../tests/support/database';
import { withScriptedServer } from '../../tests/support/scriptedServer';
import { setPassword } from './auth';
import { post, read } from './client';
import { API_BASE_URL } from './config';
import { readBody } from './replyBody';
import { saveSession } from './sessionStorage';

const server = withScriptedServer();

beforeEach(async () => {
  await emptyDatabase();
  await saveSession('token', '+22890112233');
});

test('a reply may take its time as long as it brings something; a silent one is given up', async () => {
  let goOn: (() => void) | null = null;
  async function* slowly() {
    for (const part of ['{"su', 'ccess":"é', 't', 'é"}']) {
      yield part;
      await new Promise<void>((resolve) => {
        goOn = resolve;
      });
    }
  }
  server.answer = () => ({ body: slowly() });
  /** By the real clock: on a busy machine, no number of turns says that a part has come. */
  const partArrives = async () => {
    const nextTurn = () => new Promise((resolve) => setImmediate(resolve));
    while (!goOn) await nextTurn();
    for (const end = performance.now() + 100; performance.now() < end; ) await nextTurn();
  };
  const sendNext = () => {
    const send = goOn;
    goOn = null;
    send?.();
  };
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
  try {
    const read = async () => readBody(await fetch(API_BASE_URL));
    const whole = read();
    for (let part = 0; part < 4; part++) {
      await partArrives();
      jest.advanceTimersByTime(59_000);
      sendNext();
    }
    expect(await whole).toBe('{"success":"été"}');

    const half = read();
    const lost = expect(half).rejects.toThrow('half-way');
    await partArrives();
    jest.advanceTimersByTime(60_000);
    await lost;
  } finally {
    jest.useRealTimers();
    sendNext();
  }
});

test.each([
  ['a page of the operator', '<!DOCTYPE html><h1>Rechargez votre forfait</h1>', false],
  ['an empty body', '', true],
  ['a plain text', 'OK', true],
])('%s with a 200', async (_what, body, isSuccess) => {
  server.answer = () => ({ body });
  expect((await setPassword('token', 'Secret1!')).success).toBe(isSuccess);
  expect((await post('/wallet/pay', {})).success).toBe(isSuccess);
});

test.each([
  ['a page of the operator', ' <html>Rechargez'],
  ['a reply that breaks off after its first bytes', '{"amount":'],
])('%s does not replace the stored copy', async (_what, body) => {
  server.answer = () => ({ body: { amount: 5 } });
  await read('/shop');
  server.answer = () => ({ body });
  expect(await read('/shop')).toMatchObject({
    data: { amount: 5 },
    offline: true,
  });
});
