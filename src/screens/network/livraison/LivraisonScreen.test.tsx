import { screen } from '@testing-library/react-native';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import type { RootParams } from '@/navigation/params';
import { anOrder } from '../../../../tests/support/orders';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { LivraisonScreen } from './LivraisonScreen';

const server = withScriptedServer();
const given = { latitude: 6.3703, longitude: 2.3912 };

beforeEach(async () => {
  await clearReadCache();
  await saveSession('token', '+22990000000');
});

const open = (params: RootParams['Livraison'], order: object = {}) => {
  server.answer = () => ({ body: { order: anOrder(order) } });
  return openScreen('Livraison', LivraisonScreen, { params });
};

test.each([
  ['a shared position', given, {}, '6.3703, 2.3912'],
  ['the place of an order', { orderId: 'order' }, { delivery_latitude: 0, delivery_longitude: 1 }, '0, 1'],
  [
    'a position when the order has half a place',
    { orderId: 'order', ...given },
    { delivery_latitude: 1 },
    '6.3703, 2.3912',
  ],
])('shows %s', async (_, params, order, place) => {
  open(params, order);
  expect((await screen.findByTestId('marker')).props.accessibilityValue).toEqual({ text: place });
});

test.each([[{ orderId: 'order' }], [{ latitude: 6.3703 }]])('%j leads nowhere', async (params) => {
  open(params);
  await screen.findByText("Aucune position de livraison n'a été indiquée pour cette commande.");
});

test('the way there is shown by the map service that the app was built with', async () => {
  process.env.EXPO_PUBLIC_DIRECTIONS_URL = 'https://maps.test';
  open(given);
  await press('Itinéraire');
  await screen.findByText(/https:\/\/maps\.test\/maps\/dir\/\?api=1&destination=6\.3703,2\.3912/);
  delete process.env.EXPO_PUBLIC_DIRECTIONS_URL;
});
