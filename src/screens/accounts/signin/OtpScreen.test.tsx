import { act, fireEvent, screen } from '@testing-library/react-native';
import { clearStoredSession } from '@/api/sessionStorage';
import type { PageWithoutShop } from '@/navigation/params/accounts';
import { createUser } from '@/services/accounts/users';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { openScreen } from '../../../../tests/support/screen';
import { withService } from '../../../../tests/support/service';
import { OtpScreen } from './OtpScreen';

const service = withService();

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance', 'Date'] });
});
afterEach(() => jest.useRealTimers());

const passSeconds = async (seconds: number) => {
  for (let second = 0; second < seconds; second++) await act(async () => jest.advanceTimersByTime(1000));
};

test('another code can be asked for after a minute; only one that was sent starts the wait again', async () => {
  openScreen('Otp', OtpScreen, { params: { phoneNumber: '+22890112233' } });
  await screen.findByText('Renvoyer le code (60s)');
  await passSeconds(59);
  expect(screen.queryByRole('link')).toBeNull();
  screen.getByText('Renvoyer le code (1s)');
  await passSeconds(1);

  service.fail({ path: '/auth/request-otp', status: 500, times: 1 });
  fireEvent.press(screen.getByRole('link', { name: 'Renvoyer le code' }));
  await screen.findByText('Erreur serveur (500).');
  fireEvent.press(screen.getByRole('link', { name: 'Renvoyer le code' }));
  await screen.findByText('Renvoyer le code (60s)');
  expect(screen.queryByText('Erreur serveur (500).')).toBeNull();
});

test('a request on a dead line ends, and the button is free again', async () => {
  openScreen('Otp', OtpScreen, { params: { phoneNumber: '+22890112233' } });
  fireEvent.changeText(await screen.findByPlaceholderText('000000'), '123456');
  service.fail({ path: '/auth/verify-otp', delayMs: 3_600_000, times: 1 });
  fireEvent.press(screen.getByRole('button', { name: 'Continuer' }));
  await passSeconds(61);
  await screen.findByText('Connexion impossible. Vérifiez votre accès Internet et réessayez.');
  expect(screen.getByRole('button', { name: 'Continuer' })).toBeEnabled();
});

test('only who began on this phone is led to another number', async () => {
  const db = await emptyDatabase();
  await clearStoredSession();
  const { businessId } = await createShop();
  const phoneNumber = '+2290190112233';
  const { id: userId } = await createUser({ firstName: '', phoneNumber, phoneVerified: false });
  const open = (leadsTo?: PageWithoutShop) =>
    openScreen('Otp', OtpScreen, { params: { phoneNumber, leadsTo }, session: { businessId, userId } });
  for (const leadsTo of [undefined, 'ReseauTabs'] as const) {
    open(leadsTo);
    fireEvent.press(await screen.findByRole('link', { name: 'Corriger le numéro' }));
    const correction = { businessId, userId, edit: 'phone', leadsBack: leadsTo !== undefined };
    await screen.findByText(`Settings ${JSON.stringify(correction)}`);
    screen.unmount();
  }

  await db.run('UPDATE users SET phone_verified = 1');
  open();
  await screen.findByText(/^Renvoyer le code/);
  await act(async () => {});
  expect(screen.queryByRole('link', { name: 'Corriger le numéro' })).toBeNull();
});
