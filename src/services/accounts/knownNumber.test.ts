import { withScriptedServer } from '../../../tests/support/scriptedServer';
import { findNumberAtService } from './knownNumber';

const server = withScriptedServer();
const [OLD_FORM, TODAY] = ['+22990112233', '+2290190112233'];

/** A service that knows each number only as it was given. */
function know(accounts: Record<string, { hasPassword: boolean } | 'silent'>): void {
  server.answer = ({ path }) => {
    const account = accounts[new URL(path, 'http://service').searchParams.get('phoneNumber')!];
    return account === 'silent' ? null : { body: { verified: account !== undefined, ...account } };
  };
}

test.each([
  ['the other form of what was typed', { [TODAY]: { hasPassword: true } }, OLD_FORM, TODAY],
  ['an account with the old form', { [OLD_FORM]: { hasPassword: true } }, TODAY, OLD_FORM],
  [
    'what was typed before somebody else’s',
    { [OLD_FORM]: { hasPassword: true }, [TODAY]: { hasPassword: false } },
    OLD_FORM,
    OLD_FORM,
  ],
])('the service is asked for %s', async (_, accounts, typed, phoneNumber) => {
  know(accounts);
  expect(await findNumberAtService(typed)).toEqual({ phoneNumber, verified: true, hasPassword: true });
});

test('a number is unknown, and gets today’s form, only when the service has answered for both', async () => {
  know({});
  const unknown = { phoneNumber: TODAY, verified: false, hasPassword: false };
  expect(await findNumberAtService(OLD_FORM)).toEqual(unknown);
  know({ [TODAY]: 'silent' });
  expect(await findNumberAtService(OLD_FORM)).toBeNull();
});
