/*
 * Drives `useCachedLoad` inside a session and a navigator, since it needs a user for its cache key
 * and a focused screen to start loading. The cache outlives each unmounted screen, so every test
 * but the first takes a key of its own. Promises that are resolved by hand decide the order in
 * which loads finish.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { type ReactNode, useEffect } from 'react';
import {
  type Session,
  SessionProvider,
  useSessionOptional,
  useSetSession,
} from '@/services/accounts/session';
import { useCachedLoad } from './useCachedLoad';

const Stack = createNativeStackNavigator();
const session = (userId: string): Session => ({
  businessId: 'b',
  userId,
  currency: 'XOF',
  role: null,
  isOwner: true,
  permissions: [],
});

function SignedIn({ userId, children }: { userId: string; children: ReactNode }) {
  const setSession = useSetSession();
  useEffect(() => setSession(session(userId)), [userId]);
  // The hook picks its cached value in its first render, so the children wait until the session is
  // set; otherwise it would look under a key without the user.
  return useSessionOptional() && children;
}

/** Opens a screen that shows the data of `key`. */
const openScreen = (userId: string, key: string, load: (key: string) => Promise<string>) =>
  renderHook((props: { key: string }) => useCachedLoad(props.key, () => load(props.key)), {
    initialProps: { key },
    wrapper: ({ children }: { children: ReactNode }) => (
      <SessionProvider>
        <SignedIn userId={userId}>
          <NavigationContainer>
            <Stack.Navigator>
              <Stack.Screen name="Screen">{() => children}</Stack.Screen>
            </Stack.Navigator>
          </NavigationContainer>
        </SignedIn>
      </SessionProvider>
    ),
  });

/**
 * With a load that never ends, whatever is shown must come from the cache.
 */
const never = () => new Promise<string>(() => {});

test('a screen opened again shows the last value at once, but only to the same person', async () => {
  const first = openScreen('awa', 'payout', async () => '+226 70 00 00 00');
  expect(first.result.current).toMatchObject({ data: undefined, loading: true });
  await waitFor(() =>
    expect(first.result.current).toMatchObject({ data: '+226 70 00 00 00', loading: false }),
  );
  first.unmount();

  const again = openScreen('awa', 'payout', never);
  expect(again.result.current).toMatchObject({ data: '+226 70 00 00 00', loading: false });

  const other = openScreen('issa', 'payout', never);
  expect(other.result.current).toMatchObject({ data: undefined, loading: true });
});

test('a failed load changes nothing', async () => {
  let online = true;
  const screen = openScreen('awa', 'debts', async () => {
    if (!online) throw new Error('Network request failed');
    return '3 dettes';
  });
  await waitFor(() => expect(screen.result.current.loading).toBe(false));
  online = false;
  // The rejection is caught inside the hook, so `reload` itself resolves. Only `error` changes,
  // which `toMatchObject` leaves unchecked here.
  await act(() => screen.result.current.reload());
  expect(screen.result.current).toMatchObject({ data: '3 dettes', loading: false });
});

test('after a change of key, a late value of the earlier key is not shown', async () => {
  const answers: Record<string, (value: string) => void> = {};
  const load = (key: string) =>
    new Promise<string>((resolve) => {
      answers[key] = resolve;
    });
  const screen = openScreen('awa', 'shop:1', load);
  screen.rerender({ key: 'shop:2' });
  await act(async () => answers['shop:2']?.('second'));
  // This was load 1, and load 2 has already been shown: 1 < 2, so it is dropped.
  await act(async () => answers['shop:1']?.('first'));
  expect(screen.result.current.data).toBe('second');
});

test('a load that was overtaken does not bring back what it read', async () => {
  const answers: ((value: string) => void)[] = [];
  const load = () => new Promise<string>((resolve) => answers.push(resolve));
  const screen = openScreen('awa', 'orders', load);
  // Not awaited yet: the reload has already called `load` and put its resolver at index 1, after
  // that of the focus load, but it can't finish before the next line answers it.
  const reload = act(() => screen.result.current.reload());
  answers[1]!('after the change');
  await reload;
  await act(async () => answers[0]!('before the change'));
  expect(screen.result.current.data).toBe('after the change');
});
