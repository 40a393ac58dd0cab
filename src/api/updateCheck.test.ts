import { translate } from '@/i18n/translate';
import { withScriptedServer } from '../../tests/support/scriptedServer';
import { APP_DOWNLOAD_URL } from './config';
import { checkForUpdate, isNewerVersion } from './updateCheck';

const server = withScriptedServer();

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
  server.answer = () => ({ body: { latestVersion: '9.1.0' } });
  expect(await check()).toMatchObject({
    message: expect.stringContaining('La version 9.1.0 de SORIMO'),
    target: { screen: 'ExternalLink', url: APP_DOWNLOAD_URL },
  });
  expect(server.requests[0]).toMatchObject({ method: 'GET', path: '/app-version' });
  expect(server.requests[0]!.headers.authorization).toBeUndefined();
  for (const reply of [
    { body: { latestVersion: 9 } },
    { body: 'soon' },
    { status: 500, body: { latestVersion: '9.1.0' } },
    null,
  ]) {
    server.answer = () => reply;
    expect(await check()).toBeNull();
  }
});
