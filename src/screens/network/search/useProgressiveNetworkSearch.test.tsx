import { act, renderHook, waitFor } from '@testing-library/react-native';
import { signupPseudo } from '@/api/auth';
import { saveSession } from '@/api/sessionStorage';
import { addNeighbourhood, DEMO_PLACE, neighbourId } from '../../../../local-service/network/neighbourhood';
import { emptyDatabase } from '../../../../tests/support/database';
import { withService } from '../../../../tests/support/service';
import { type NetworkSearchOptions, useProgressiveNetworkSearch } from './useProgressiveNetworkSearch';

const service = withService();

beforeAll(async () => {
  await emptyDatabase();
  addNeighbourhood(service.db);
  const { token, pseudo } = await signupPseudo('Awa Mensah', 'Secret1!');
  await saveSession(token!, '', pseudo);
});
afterEach(() => service.recover());

const openSearch = (options: Partial<NetworkSearchOptions> = {}) =>
  renderHook(() =>
    useProgressiveNetworkSearch({
      getPosition: async () => DEMO_PLACE,
      getCallingCode: async () => '+228',
      debounceMs: 5,
      ...options,
    }),
  ).result;

type Search = ReturnType<typeof openSearch>;

const names = ({ current }: Search) => current.results.map(({ businessName }) => businessName);
const found = (search: Search, ...expected: string[]) =>
  waitFor(() => {
    expect(search.current.searching).toBe(false);
    expect(names(search)).toEqual(expected);
  });

test('a search widens one step at a time, as far as the whole network', async () => {
  const search = openSearch();
  act(() => search.current.setQuery('Iphone'));
  for (const next of ['WIDE', 'COUNTRY', 'NETWORK']) {
    await waitFor(() => expect(search.current).toMatchObject({ searched: true, nextLevel: next }));
    expect(names(search)).toEqual([]);
    act(() => search.current.extend());
  }
  await found(search, 'Ganhi Téléphones');
  expect(search.current).toMatchObject({ level: 'NETWORK', nextLevel: null });
});

test('without a dial code the country gives way to the whole network', async () => {
  const search = openSearch({ getCallingCode: async () => null });
  act(() => search.current.setQuery('karité'));
  await waitFor(() => expect(search.current.searched).toBe(true));
  act(() => search.current.extend());
  await waitFor(() => expect(search.current.level).toBe('WIDE'));
  act(() => search.current.extend());
  await found(search, 'Karité du Nord');
  expect(search.current.level).toBe('NETWORK');
});

test('a radius and a country chosen by hand exclude each other, and each searches at once', async () => {
  const search = openSearch({ excludeBusinessId: neighbourId('Grossiste Akossombo') });
  act(() => search.current.setQuery('tomates'));
  await waitFor(() => expect(search.current.searched).toBe(true));
  act(() => search.current.setManualRadiusKm(50));
  await found(search, 'Marché frais de Tsévié');
  act(() => search.current.setManualCountryCode('+229'));
  await found(search);
  expect(search.current).toMatchObject({ manualRadiusKm: null, manualCountryCode: '+229', level: 'DEFAULT' });
});

test('the answer to an older search is dropped', async () => {
  const search = openSearch();
  service.fail({ path: '/search', delayMs: 150, times: 1 });
  act(() => search.current.setQuery('tomates'));
  act(() => search.current.search());
  await act(() => new Promise((resolve) => setTimeout(resolve, 30)));
  act(() => search.current.setQuery('plombier'));
  await found(search, 'Plomberie Express');
  await act(() => new Promise((resolve) => setTimeout(resolve, 200)));
  expect(names(search)).toEqual(['Plomberie Express']);

  act(() => search.current.setQuery('p'));
  expect(search.current).toMatchObject({ results: [], rawResult: null, searched: false, searching: false });
});

test('a failure says why', async () => {
  const search = openSearch({
    getPosition: async () => {
      throw new Error('Permission refusée.');
    },
  });
  act(() => search.current.setQuery('riz'));
  await waitFor(() => expect(search.current.searchError).toBe('Permission refusée.'));
  expect(search.current).toMatchObject({ searched: true, searching: false, level: 'DEFAULT' });
});
