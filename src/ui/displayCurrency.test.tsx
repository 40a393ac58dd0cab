import { act, renderHook, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { deleteItem, readItem } from '@/platform/storage';
import { CurrencyProvider, useCurrency } from './displayCurrency';

const KEY = 'sorimo.displayCurrency';

/** Replies to the requests for rates, in their order. */
let replies: ((rates: Record<string, number>) => void)[];

beforeEach(async () => {
  replies = [];
  await deleteItem(KEY);
  await saveSession('token', '+22890112233');
  jest.spyOn(globalThis, 'fetch').mockImplementation(
    () =>
      new Promise((resolve) => {
        replies.push((rates) => resolve(new Response(JSON.stringify({ rates }))));
      }),
  );
});

// An open request keeps its timer running.
afterEach(() => act(async () => replies.forEach((answer) => void answer({}))));

const reply = (request: number, rates: Record<string, number>) => act(async () => replies[request]!(rates));

test('converts with the rates of the chosen currency and remembers the choice', async () => {
  const { result } = renderHook(useCurrency, { wrapper: CurrencyProvider });
  expect(result.current.code).toBe('USD');
  expect(result.current.convert(10_000)).toBeUndefined();
  await waitFor(() => expect(replies).toHaveLength(1));
  await reply(0, { USD: 0.0016, MAD: 0.0025 });
  expect([10_000, 1_000_000, 100].map(result.current.convert)).toEqual(['16,00 $', '1 600 $', '0,1600 $']);
  expect(result.current.rateLine()).toBe('1 $ = 625,00 F');

  act(() => result.current.setCode('MAD'));
  expect(result.current.convert(5000)).toBe('12,50 MAD');
  act(() => result.current.setCode('ABC'));
  expect([result.current.code, await readItem(KEY)]).toEqual(['MAD', 'MAD']);

  act(() => result.current.setCode('XOF'));
  expect(result.current.convert(5000)).toBeUndefined();
  act(() => result.current.setCode('EUR'));
  await waitFor(() => expect(replies).toHaveLength(3));
});

test('drops the reply for a currency that is no longer chosen', async () => {
  const { result } = renderHook(useCurrency, { wrapper: CurrencyProvider });
  await waitFor(() => expect(replies).toHaveLength(1));
  act(() => result.current.setCode('EUR'));
  await waitFor(() => expect(replies).toHaveLength(2));
  await reply(1, { EUR: 0.0015 });
  await reply(0, { EUR: 9 });
  expect(result.current.convert(10_000)).toBe('15,00 €');
});
