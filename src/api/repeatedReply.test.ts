import { withScriptedServer } from '../../tests/support/scriptedServer';
import { read } from './client';
import { clearReadCache } from './offlineCache';
import { saveSession } from './sessionStorage';

const server = withScriptedServer();
const ask = () => read('/long');

test('a service that tags its replies need not send the same one again', async () => {
  await saveSession('awa', '+22890112233');
  const list = { text: 'riz '.repeat(1_000) };
  server.answer = ({ headers }) =>
    headers['if-none-match'] === '"1"' ? { status: 304, body: '' } : { headers: { ETag: '"1"' }, body: list };
  const first = await ask();
  await clearReadCache();
  const again = await ask();
  expect(again).toEqual({ success: true, data: list });
  expect(again.data).toBe(first.data);
  server.answer = () => null;
  expect(await ask()).toMatchObject({ offline: true, data: list });
  await saveSession('kofi', '+22890112234');
  await ask();
  expect(server.requests.map(({ headers }) => headers['if-none-match'])).toEqual([
    undefined,
    ...['"1"', '"1"'],
    undefined,
  ]);
});

test('a long reply that comes again is the same record, and still there on a dead line', async () => {
  await saveSession('awa', '+22890112233');
  const list = { text: 'riz '.repeat(20_000) };
  server.answer = () => ({ body: list });
  const first = await ask();
  expect(first.data).toEqual(list);
  expect((await ask()).data).toBe(first.data);

  await clearReadCache();
  await ask();
  server.answer = () => null;
  expect(await ask()).toMatchObject({ offline: true, data: list });

  server.answer = () => ({ body: { text: 'maïs' } });
  expect((await ask()).data).toEqual({ text: 'maïs' });
  await saveSession('kofi', '+22890112234');
  server.answer = () => ({ body: list });
  expect((await ask()).data).not.toBe(first.data);
});
