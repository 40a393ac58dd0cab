import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { DeviceEventEmitter } from 'react-native';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { createCustomer } from '@/services/sales/customers';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, waitUntilGone } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ClientsScreen } from './ClientsScreen';

/** More customers than the list shows at first. */
const NUMBERS = Array.from({ length: 60 }, (_, index) => String(index + 10));

const server = withScriptedServer();
let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  shop = await createShop();
  await saveSession('token', '+22990000000');
  for (const number of NUMBERS) {
    await createCustomer({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      fullName: `Client ${number}`,
      phoneNumber: `+228901122${number}`,
    });
  }
  server.answer = () => ({ body: { found: false } });
});

const numbersAskedFor = () =>
  server.requests.flatMap(({ path }) => path.match(/lookup-by-phone\?phone=%2B228901122(\d\d)/)?.[1] ?? []);
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 200)));
const leaveAndComeBack = async () => {
  const [first] = await screen.findAllByRole('button', { name: /^Client \d/ });
  fireEvent.press(first!);
  await screen.findByText(/^ClientDetail/);
  await act(async () => void DeviceEventEmitter.emit('hardwareBackPress'));
  await settle();
};

test('the service is asked about the customers shown, and about each once', async () => {
  openScreen('MainTabs', ClientsScreen, { session: shop });
  await waitFor(() => expect(numbersAskedFor()).toHaveLength(50));
  await leaveAndComeBack();
  expect(numbersAskedFor()).toHaveLength(50);
  const below = NUMBERS.find((number) => !numbersAskedFor().includes(number))!;
  fireEvent.changeText(screen.getByPlaceholderText(/^Nom ou/), `Client ${below}`);
  await waitFor(() => expect(numbersAskedFor().slice(50)).toEqual([below]));
});

test('who could not be asked about is asked about at the next visit, and nobody twice at a time', async () => {
  let isDown = true;
  server.answer = () => (isDown ? null : { body: { found: false } });
  openScreen('MainTabs', ClientsScreen, { session: shop });
  await waitFor(() => expect(numbersAskedFor()).toHaveLength(50));
  isDown = false;
  await leaveAndComeBack();
  await waitFor(() => expect(numbersAskedFor()).toHaveLength(100));
  await leaveAndComeBack();
  expect(numbersAskedFor()).toHaveLength(100);
});

test('a photo that arrives after the list has changed is shown', async () => {
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  server.answer = async () => {
    await held;
    return { body: { found: true, id: 'someone', name: 'Afi', photoUri: 'https://service/afi.jpg' } };
  };
  openScreen('MainTabs', ClientsScreen, { session: shop });
  await waitFor(() => expect(numbersAskedFor()).toHaveLength(4));
  fireEvent.changeText(screen.getByPlaceholderText(/^Nom ou/), `Client ${numbersAskedFor()[0]}`);
  await screen.findByText('C');
  await settle();
  release();
  await waitUntilGone(() => screen.queryByText('C'));
  expect(numbersAskedFor()).toHaveLength(4);
});
