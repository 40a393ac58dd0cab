/*
 * Runs the whole map screen against a scripted server and a fake phone position. The helpers below
 * fire the map's settled event, read the requests that went out and list the labels of the
 * markers. The tests cover when the map asks again, late answers, search, grouping and what
 * remains when the server fails.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { DiscoveredBusiness } from '@/api/discovery';
import { clearReadCache } from '@/api/offlineCache';
import { saveSession } from '@/api/sessionStorage';
import type { MapArea } from '@/platform/mapTypes';
import { putPhoneAt } from '@/platform/position.node';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { areaAround } from './areas';
import { DecouverteScreen } from './DecouverteScreen';

const server = withScriptedServer();
const COTONOU = { latitude: 6.3703, longitude: 2.3912 };
/**
 * COTONOU with 0.45 degrees on each side: 6.3703 - 0.45 = 5.9203 and 6.3703 + 0.45 = 6.8203.
 */
const FIRST_BOX = '?minLat=5.9203&maxLat=6.8203&minLng=1.9412&maxLng=2.8412';

/**
 * The name also serves as id and in the slug, so names within one test must differ. What is given
 * comes last and wins over the defaults.
 */
const aBusiness = (name: string, given: Partial<DiscoveredBusiness> = {}): DiscoveredBusiness => ({
  id: name,
  business_name: name,
  business_type: 'Commerce',
  ...COTONOU,
  boutique_slug: `shop-${name}`,
  badges: { certified: false, boutiqueActive: true },
  ...given,
});
const answer = (businesses: DiscoveredBusiness[]) => {
  server.answer = () => ({ body: { success: true, businesses } });
};

// The last test reads what an earlier visit stored, so each test has to start with an empty cache.
// With the position refused, the map opens around COTONOU, as FIRST_BOX expects.
beforeEach(async () => {
  await clearReadCache();
  await saveSession('token', '+22990000000');
  putPhoneAt({ outcome: 'refused' });
});

/**
 * The screen shows a spinner until it has a start and a view, hence the wait for the map.
 */
async function open() {
  const shown = openScreen('DecouverteCarte', DecouverteScreen);
  await screen.findByTestId('map');
  return shown;
}
const asked = () => server.requests.map(({ path }) => path.replace('/businesses/discover', ''));
const settle = (area: MapArea, zoom = 12) =>
  act(async () => {
    fireEvent(screen.getByTestId('map'), 'settled', area, zoom);
  });
/**
 * Throws when there is no marker at all, which waitFor takes as a reason to try again.
 */
const pins = () => screen.getAllByTestId('marker').map((pin) => pin.props.accessibilityLabel);

test('asks again only when the map rests far from where it asked last', async () => {
  answer([aBusiness('Maison Bio')]);
  await open();
  expect(asked()).toEqual([FIRST_BOX]);
  // The functions named here stay real, so that asynchronous work resting on them can finish while
  // the timers are moved by hand.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance', 'Date'] });
  const rest = (milliseconds: number) => act(async () => jest.advanceTimersByTime(milliseconds));
  // Where a map opens is no movement.
  await settle(areaAround(COTONOU, 0.1));
  await rest(750);
  const first = areaAround(COTONOU, 0.45);
  // Two edges lie exactly 0.05 from the first box, as 6.8703 - 6.8203 shows. isElsewhere wants
  // more than FAR, so this doesn't count as far.
  await settle({ ...first, maxLatitude: 6.8703, minLongitude: 1.9912 }, 9);
  await rest(750);

  // Far away, but left after 500 ms: this area must not turn up as the second question.
  await settle(areaAround({ latitude: 7, longitude: 2 }, 0.1));
  await rest(500);
  // Now the upper edge is 0.06 off, which is far. The two rests below add up to 750 ms from here.
  await settle({ ...first, maxLatitude: 6.8803 }, 9);
  await rest(500);
  await rest(250);
  jest.useRealTimers();
  // The second question of all.
  await waitFor(() => expect(asked()[1]).toBe('?minLat=5.8703&maxLat=6.9303&minLng=1.8912&maxLng=2.8912'));
});

test('the answer about a place that was left is dropped', async () => {
  answer([aBusiness('Maison Bio')]);
  await open();
  let release = () => {};
  // The promise runs its function at once, so release is already the real one when the test calls
  // it.
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  server.answer = async ({ path }) => {
    const isOlder = path.includes('minLat=6.9&');
    if (isOlder) await held;
    return { body: { businesses: [aBusiness(isOlder ? 'Older' : 'Newer')] } };
  };
  await settle(areaAround({ latitude: 7, longitude: 2 }, 0.1));
  // The question has to be out before the map moves on; a move that comes too early would replace
  // it, as in the test above.
  await waitFor(() => expect(asked()).toHaveLength(2));
  await settle(areaAround(COTONOU, 0.2));
  await waitFor(() => expect(pins()).toEqual(['Newer']));
  release();
  // Gives a late answer time to arrive. Without the wait the last check could pass before anything
  // had a chance to change the pins.
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(pins()).toEqual(['Newer']);
});

test('a business is found by its name, and its sheet leads to the shop', async () => {
  const names = ['Maison Bio', 'Le Marché', 'Atelier', ...Array.from({ length: 9 }, (_, i) => `Zem ${i}`)];
  // A name that is no string must not break the search through the others.
  const nameless = aBusiness('Sans nom', { business_name: 5 as never });
  answer([nameless, ...names.map((name) => aBusiness(name))]);
  await open();
  const field = screen.getByPlaceholderText('Chercher un commerce...');
  // Pins are buttons too and carry the same names, so markers are left out; the filter by name
  // then drops the screen's other buttons.
  const found = () =>
    screen
      .getAllByRole('button')
      .filter(({ props }) => props.testID !== 'marker')
      .map(({ props }) => props.accessibilityLabel)
      .filter((name) => names.includes(name));
  const search = (text: string) => {
    fireEvent.changeText(field, text);
    return found();
  };
  expect(search('  ')).toEqual([]);
  expect(search('ma')).toEqual(['Maison Bio', 'Le Marché']);
  // Nine names match, but the list ends at MOST_FOUND, so the first eight are expected.
  expect(search('zem')).toEqual(names.slice(3, 11));
  search(' marche');
  // The pin has this label as well. The search results are rendered after the map, so the last
  // button is the one in the list.
  fireEvent.press(screen.getAllByRole('button', { name: 'Le Marché' }).at(-1)!);
  expect(field.props.value).toBe('');
  expect(screen.queryByText('Certifié')).toBeNull();
  await press('Voir la Boutique');
  await screen.findByText('Boutique {"slug":"shop-Le Marché"}');
});

test('many stand in groups that part as one comes closer; the selected business keeps its own pin', async () => {
  // Two knots of 30: odd stalls stand 0.002 degrees off in both directions, while within a knot
  // the places differ by no more than 0.00058.
  const market = Array.from({ length: 60 }, (_, index) =>
    aBusiness(`Étal ${index}`, {
      latitude: COTONOU.latitude + (index % 2) * 0.002 + index * 1e-5,
      longitude: COTONOU.longitude + (index % 2) * 0.002,
    }),
  );
  answer([...market, aBusiness('Loin', { latitude: 6.4 })]);
  await open();
  expect(pins().sort()).toEqual(['60 commerces', 'Loin']);
  await press('60 commerces');
  await waitFor(() => expect(pins()).toEqual(['30 commerces', '30 commerces']));
  await act(async () => {
    fireEvent.changeText(screen.getByPlaceholderText('Chercher un commerce...'), 'etal 57');
  });
  await press('Étal 57');
  // Stall 57 is odd and leaves its knot with 29. The other 60 businesses are still more than
  // MOST_ALONE, so the knots stay grouped.
  await waitFor(() => expect(pins().sort()).toEqual(['29 commerces', '30 commerces', 'Étal 57']));
});

test.each([
  ['a dead line', null],
  ['a refusal', { status: 403, body: {} }],
  ['half a reply', { body: '{"success":true,"businesses":[{"id"' }],
])('after %s the map shows what it had here last time', async (_, failure) => {
  answer([aBusiness('Maison Bio'), aBusiness('Kara', { latitude: 6.75 })]);
  (await open()).unmount();
  server.answer = () => failure;
  // A box of 0.45 degrees around 6.2 ends at 6.65: Maison Bio at 6.3703 is inside and Kara at 6.75
  // is not, hence one business below.
  putPhoneAt({ outcome: 'found', point: { ...COTONOU, latitude: 6.2 } });
  await open();
  await screen.findByText(/^1 commerce/);
});
