import { translate } from '@/i18n/translate';
import { type ScriptedServer, startScriptedServer } from '../../tests/support/scriptedServer';
import { checkForUpdate, isNewerVersion } from './updateCheck';

let mockServer: ScriptedServer;
jest.mock('./config', () => ({
  APP_VERSION: '0.3.0',
  APP_DOWNLOAD_URL: 'http://shop/download',
  get API_BASE_URL() {
    return mockServer.url;
  },
}));

beforeAll(async () => {
  mockServer = await startScriptedServer();
});
afterAll(() => mockServer.stop());

test.each([
  ['0.3.1', true],
  ['0.10.0', true],
  ['0.3.0.1', true],
  ['1.0.0-rc1', true],
  ['0.3.0', false],
  ['0.3', false],
  ['0.2.9', false],
  ['x', false],
])('%s against 0.3.0: %s', (candidate, expected) => {
  expect(isNewerVersion(candidate, '0.3.0')).toBe(expected);
});

test('a newer version becomes advice that leads to its download; every problem means none', async () => {
  const check = () => checkForUpdate((key, params) => translate('fr', key, params));
  mockServer.answer = () => ({ body: { latestVersion: '9.1.0' } });
  expect(await check()).toMatchObject({
    message: expect.stringContaining('La version 9.1.0 de SORIMO'),
    target: { screen: 'ExternalLink', url: 'http://shop/download' },
  });
  expect(mockServer.requests[0]).toMatchObject({ method: 'GET', path: '/app-version' });
  expect(mockServer.requests[0]!.headers.authorization).toBeUndefined();
  for (const reply of [
    { body: { latestVersion: 9 } },
    { body: 'soon' },
    { status: 500, body: { latestVersion: '9.1.0' } },
    null,
  ]) {
    mockServer.answer = () => reply;
    expect(await check()).toBeNull();
  }
});
