/*
 * Frames the network tabs: one identity provider around the navigator, and around each tab's
 * content a shared background, the header and an error boundary. The provider sits outside the
 * navigator, so an identity chosen in the header holds in all tabs. The boundary encloses only the
 * content, which leaves header and tab bar usable when a screen throws.
 */
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useTranslation } from '@/i18n/I18nProvider';
import { AubeTabBar } from '@/navigation/AubeTabBar';
import { ErrorBoundary } from '@/navigation/ErrorBoundary';
import type { ReseauTabParams } from '@/navigation/params/network';
import { ReseauIdentityProvider } from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import { SharedBackground } from '@/ui/screen';
import { ReseauHeader } from './ReseauHeader';

const Tabs = createBottomTabNavigator<ReseauTabParams>();

/**
 * The `require` runs when the navigator asks for the component, not when this module loads, so a
 * tab's code isn't evaluated before it is needed. The same holds for the two below.
 */
const search = () => require('../exprimerBesoin/ExprimerBesoinScreen').ExprimerBesoinScreen;
const discover = () => require('../decouvrir/DecouvrirScreen').DecouvrirScreen;
const messages = () => require('../messagerie/MessagerieScreen').MessagerieScreen;

/** Where the user works in the business network: all tabs as the same identity. */
export function ReseauTabs() {
  const { userId } = useSession();
  const { t } = useTranslation();
  return (
    <ReseauIdentityProvider userId={userId}>
      <Tabs.Navigator
        tabBar={(bar) => <AubeTabBar {...bar} />}
        screenOptions={{ headerShown: false }}
        screenLayout={({ route, children }) => (
          <SharedBackground>
            <ReseauHeader />
            <ErrorBoundary params={route.params}>{children}</ErrorBoundary>
          </SharedBackground>
        )}
      >
        <Tabs.Screen
          name="Rechercher"
          getComponent={search}
          options={{ title: t('reseau.searchTabLabel') }}
        />
        <Tabs.Screen
          name="Decouverte"
          getComponent={discover}
          options={{ title: t('reseau.discoverTabLabel') }}
        />
        <Tabs.Screen name="Messagerie" getComponent={messages} />
      </Tabs.Navigator>
    </ReseauIdentityProvider>
  );
}
