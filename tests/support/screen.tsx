import { NavigationContainer, useRoute } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native';
import { type ComponentType, type ReactNode, useEffect } from 'react';
import { type Role, Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { I18nProvider } from '@/i18n/I18nProvider';
import type { Language } from '@/i18n/translate';
import type { RootParams, RouteName } from '@/navigation/params';
import { routes } from '@/navigation/routes';
import { frameScreen } from '@/navigation/ScreenFrame';
import {
  type Session,
  SessionProvider,
  useSessionOptional,
  useSetSession,
} from '@/services/accounts/session';
import { SorimoConfirmProvider } from '@/ui/confirm';
import { AubeThemeProvider } from '@/ui/theme';

interface Opening<Name extends RouteName> {
  params?: RootParams[Name];
  /** What differs from an owner's session. */
  session?: Partial<Session>;
  language?: Language;
  /** The screen from which it was opened, and to which a step back leads; without it there is none. */
  from?: RouteName;
}

/**
 * Opens a screen under its route name the way the app does: signed in and with its providers.
 * The screens it leads to only show their name and parameters: `Receipt {"saleId":"…"}`.
 */
export function openScreen<Name extends RouteName>(
  name: Name,
  Screen: ComponentType,
  { params, session, language, from }: Opening<Name> = {},
) {
  return render(
    <SafeAreaProvider initialMetrics={phoneMetrics}>
      <SessionProvider>
        <SignedIn session={session}>
          <SorimoConfirmProvider>
            <I18nProvider initialLanguage={language}>
              <AubeThemeProvider>
                <NavigationContainer
                  initialState={from && { index: 1, routes: [{ name: from }, { name, params }] }}
                >
                  <Stack.Navigator initialRouteName={name} screenOptions={{ headerShown: false }}>
                    {(Object.keys(routes) as RouteName[]).map((route) => (
                      <Stack.Screen
                        key={route}
                        name={route}
                        component={route === name ? Screen : Elsewhere}
                        layout={route === name ? frameScreen : undefined}
                        initialParams={route === name ? params : undefined}
                      />
                    ))}
                  </Stack.Navigator>
                </NavigationContainer>
              </AubeThemeProvider>
            </I18nProvider>
          </SorimoConfirmProvider>
        </SignedIn>
      </SessionProvider>
    </SafeAreaProvider>,
  );
}

const Stack = createNativeStackNavigator();

const phoneMetrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 24, left: 0, right: 0, bottom: 0 },
};

function SignedIn({ session, children }: { session?: Partial<Session>; children: ReactNode }) {
  const setSession = useSetSession();
  useEffect(() => {
    setSession({
      businessId: 'business',
      userId: 'user',
      currency: 'XOF',
      role: 'OWNER',
      isOwner: true,
      permissions: [],
      ...session,
    });
  }, []);
  return useSessionOptional() && children;
}

function Elsewhere() {
  const { name, params } = useRoute();
  return <Text>{[name, params && JSON.stringify(params)].filter(Boolean).join(' ')}</Text>;
}

/** Presses what carries that name once it is there, and lets what it starts run as far as it gets by itself. */
export async function press(name: string | RegExp, role: Role = 'button'): Promise<void> {
  const target = await screen.findByRole(role, { name });
  await act(async () => {
    fireEvent.press(target);
  });
}

/** Waits until nothing is found any more. `expect` would write out the whole screen at each try that still finds it. */
export const waitUntilGone = (find: () => unknown): Promise<void> =>
  waitFor(() => {
    if (find()) throw new Error('It is still there.');
  });
