import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';
import { openScreen } from '../../tests/support/screen';
import { AubeTabBar } from './AubeTabBar';

const Tabs = createBottomTabNavigator();

const Search = () => <Text>recherche</Text>;
const Messages = () => <Text>conversations</Text>;

const Discovery = () => <Text>carte</Text>;

const NetworkTabs = () => (
  <Tabs.Navigator
    tabBar={(props) => <AubeTabBar {...props} />}
    screenOptions={{ headerShown: false, lazy: false }}
  >
    <Tabs.Screen name="Rechercher" component={Search} options={{ title: 'Chercher' }} />
    <Tabs.Screen
      name="Decouverte"
      component={Discovery}
      options={{ title: 'Carte' }}
      listeners={{ tabPress: (event) => event.preventDefault() }}
    />
    <Tabs.Screen name="Messagerie" component={Messages} options={{ title: 'Boîte', tabBarBadge: 3 }} />
  </Tabs.Navigator>
);

test('opens tabs by name, unless a listener refuses', () => {
  openScreen('ReseauTabs', NetworkTabs, { language: 'en' });
  expect(screen.getByRole('button', { name: 'Chercher', selected: true })).toBeVisible();
  // The number of a badge is never written.
  expect(screen.queryByText('3')).toBeNull();

  fireEvent.press(screen.getByRole('button', { name: 'Carte' }));
  expect(screen.getByRole('button', { name: 'Chercher', selected: true })).toBeVisible();

  fireEvent.press(screen.getByRole('button', { name: 'Messages, unread' }));
  expect(screen.getByRole('button', { name: 'Messages', selected: true })).toBeVisible();
});
