import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { loadSession, saveSession } from '@/api/sessionStorage';
import { SessionProvider, useSession, useSessionOptional, useSetSession } from '@/services/accounts/session';
import { navigationRef } from './navigationRef';
import { useSignOut } from './useSignOut';

const Stack = createNativeStackNavigator();

const session = {
  businessId: 'shop',
  userId: 'awa',
  currency: 'XOF',
  role: 'OWNER',
  isOwner: true,
  permissions: [],
};

function SignIn() {
  const setSession = useSetSession();
  const open = () => {
    setSession(session);
    navigationRef.reset({ index: 0, routes: [{ name: 'MainTabs' }] });
  };
  return <Text onPress={open}>Sign in</Text>;
}

function Tabs() {
  const signOut = useSignOut();
  return <Text onPress={signOut}>{useSession().businessId}</Text>;
}

const Phone = () => <Text>{`signed in: ${useSessionOptional() !== null}`}</Text>;

test('signing out takes the screens away before their session', async () => {
  await saveSession('token', '+22890112233');
  render(
    <SessionProvider>
      <NavigationContainer ref={navigationRef}>
        <Stack.Navigator>
          <Stack.Screen name="Bootstrap" component={SignIn} />
          <Stack.Screen name="MainTabs" component={Tabs} />
          <Stack.Screen name="Phone" component={Phone} />
        </Stack.Navigator>
      </NavigationContainer>
    </SessionProvider>,
  );
  fireEvent.press(screen.getByText('Sign in'));
  fireEvent.press(await screen.findByText('shop'));
  await screen.findByText('signed in: false');
  expect(await loadSession()).toBeNull();
});
