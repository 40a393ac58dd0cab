import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { AccueilScreen } from '@/screens/home/accueil/AccueilScreen';
import { roleAllows } from '@/services/accounts/rolePermissions';
import { hasPermission, useSession } from '@/services/accounts/session';
import { AubeTabBar } from './AubeTabBar';
import { ErrorBoundary } from './ErrorBoundary';
import type { MainTabParams } from './params';
import { useReseauBadgeCount } from './useReseauBadgeCount';

const Tabs = createBottomTabNavigator<MainTabParams>();

const messages = () => require('@/screens/network/messagerie/MessagerieTab').MessagerieTab;
const dashboard = () => require('@/screens/home/dashboard/DashboardScreen').DashboardScreen;
const clients = () => require('@/screens/sales/clients/ClientsScreen').ClientsScreen;
const more = () => require('@/screens/home/more/MoreScreen').MoreScreen;

/** The frame of the daily work. Which tabs there are follows the session. */
export function MainTabs() {
  const session = useSession();
  const badgeCount = useReseauBadgeCount();
  return (
    <Tabs.Navigator
      tabBar={(bar) => <AubeTabBar {...bar} />}
      screenOptions={{ headerShown: false }}
      screenLayout={({ route, children }) => <ErrorBoundary params={route.params}>{children}</ErrorBoundary>}
    >
      <Tabs.Screen name="Accueil" component={AccueilScreen} />
      <Tabs.Screen
        name="Messagerie"
        getComponent={messages}
        options={{ tabBarBadge: badgeCount || undefined }}
      />
      {hasPermission(session, 'SOLDES_VOIR') && <Tabs.Screen name="Dashboard" getComponent={dashboard} />}
      {roleAllows(session.role, 'MANAGE_CLIENTS') && <Tabs.Screen name="Clients" getComponent={clients} />}
      <Tabs.Screen name="More" getComponent={more} />
    </Tabs.Navigator>
  );
}
