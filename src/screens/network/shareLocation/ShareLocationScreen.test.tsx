import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import { putPhoneAt } from '@/platform/position.node';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { ShareLocationScreen } from './ShareLocationScreen';

const server = withScriptedServer();
const HOME = { latitude: 6.2, longitude: 1.1 };
const PIN = 'Envoyer cette position';
const HERE = 'Envoyer ma position actuelle';

beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  await saveSession('token', '+22990000000');
  putPhoneAt({ outcome: 'refused' });
});

const open = () =>
  openScreen('ShareLocation', ShareLocationScreen, {
    params: { interactionId: 'talk', myIdentityId: 'awa' },
  });
const posts = () => server.requests.filter(({ method }) => method === 'POST');
const searches = () =>
  server.requests.filter(({ path }) => path.startsWith('/geocode')).map(({ path }) => path);

const tapMap = async () => {
  const map = await screen.findByTestId('map');
  await act(async () => {
    fireEvent(map, 'press', HOME);
  });
};

test('nothing is sent before a place is known; then the pin from where it was put, without a label', async () => {
  open();
  expect(screen.getByRole('button', { name: PIN })).toBeDisabled();
  await screen.findByTestId('map');
  await press(PIN);
  expect(posts()).toEqual([]);
  await tapMap();
  await press(PIN);
  await waitFor(() => expect(posts()).toHaveLength(1));
  expect(posts()[0]!.body).toEqual({
    content: '📍 Position partagée',
    actingIdentityId: 'awa',
    locationData: HOME,
  });
});

test('both buttons at once send one position', async () => {
  putPhoneAt({ outcome: 'found', point: HOME });
  open();
  const buttons = [HERE, PIN, HERE].map((name) => screen.getByRole('button', { name }));
  await act(async () => {
    for (const button of buttons) fireEvent.press(button);
  });
  await waitFor(() => expect(posts()).toHaveLength(1));
  expect(posts()[0]!.body).toMatchObject({ locationData: { ...HOME, label: 'Ma position actuelle' } });
});

test('after a lost reply it is the same message until the pin moves', async () => {
  server.answer = ({ method }) => (method === 'POST' ? null : { body: { results: [] } });
  putPhoneAt({ outcome: 'found', point: { latitude: 6.3, longitude: 2.4 } });
  open();
  await screen.findByTestId('map');
  const send = async () => {
    await press(PIN);
    await press('OK');
  };
  await send();
  await send();
  await tapMap();
  await send();
  const [first, again, moved] = posts().map(({ headers }) => headers['idempotency-key']);
  expect(again).toBe(first);
  expect(moved).not.toBe(first);
  expect(posts()[2]!.body).toMatchObject({ locationData: HOME });
});

test('a place is searched from three letters on, near the phone, and its point is sent', async () => {
  putPhoneAt({ outcome: 'found', point: HOME });
  const place = { label: 'Marché Dantokpa', latitude: 6.37, longitude: 2.43 };
  server.answer = ({ method }) => ({ body: method === 'GET' ? { results: [place] } : {} });
  open();
  await screen.findByTestId('map');
  const field = screen.getByPlaceholderText('Rechercher un lieu...');
  for (const text of ['Da', ' Da', 'Dan é']) fireEvent.changeText(field, text);
  await press(place.label);
  expect(searches()).toEqual(['/geocode/search?q=Dan%20%C3%A9&lat=6.2&lon=1.1']);
  expect(field.props.value).toBe(place.label);
  await press(PIN);
  await waitFor(() => expect(posts()).toHaveLength(1));
  expect(posts()[0]!.body).toMatchObject({ locationData: { latitude: 6.37, longitude: 2.43 } });
});

test('without the permission the phone is not looked for', async () => {
  open();
  await press(HERE);
  await screen.findByText('Autorisation de position refusée.');
  expect(posts()).toEqual([]);
});

test('an area is nobody’s place: it is told, not sent, and what is chosen in it goes out', async () => {
  putPhoneAt({ outcome: 'rough', point: { latitude: 6.3, longitude: 2.4 } });
  open();
  await screen.findByTestId('map');
  expect(screen.getByRole('button', { name: PIN })).toBeDisabled();
  await press(HERE);
  await screen.findByText(/^Votre téléphone n'indique que le quartier/);
  await press('Annuler');
  expect(posts()).toEqual([]);
  await tapMap();
  await press(PIN);
  await waitFor(() => expect(posts()).toHaveLength(1));
  expect(posts()[0]!.body).toMatchObject({ locationData: HOME });
});
