import { Outfit_400Regular } from '@expo-google-fonts/outfit/400Regular';
import { Outfit_500Medium } from '@expo-google-fonts/outfit/500Medium';
import { Outfit_600SemiBold } from '@expo-google-fonts/outfit/600SemiBold';
import { Outfit_700Bold } from '@expo-google-fonts/outfit/700Bold';
import { NavigationContainer } from '@react-navigation/native';
import { useFonts } from 'expo-font';
import { StatusBar } from 'expo-status-bar';
import { type ReactNode, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text } from 'react-native';
import { initialWindowMetrics, SafeAreaProvider, SafeAreaView } from 'react-native-safe-area-context';
import { forgetOld } from '@/api/once';
import { loadSession } from '@/api/sessionStorage';
import { createFurtherIndexes } from '@/db/furtherIndexes';
import { initDatabase } from '@/db/start';
import { I18nProvider } from '@/i18n/I18nProvider';
import { ActivationNavigator } from '@/navigation/ActivationNavigator';
import { navigationRef } from '@/navigation/navigationRef';
import { EmployeeAccessListener, openTappedConversations } from '@/navigation/notifications';
import { openLinkedShops } from '@/navigation/shopLinks';
import { showNotificationsWhileOpen } from '@/platform/notifications';
import { SessionProvider } from '@/services/accounts/session';
import { getSignedInUser } from '@/services/accounts/users';
import { bookOpenOrders } from '@/services/shop/boughtOrders';
import { convertOldNotes, finishEarlierPurchases, type SendReceipt } from '@/services/shop/purchaseNotes';
import { httpTransport } from '@/sync/httpTransport';
import { startPeriodicSync } from '@/sync/periodic';
import { SorimoConfirmProvider } from '@/ui/confirm';
import { CurrencyProvider } from '@/ui/displayCurrency';
import { AubeThemeProvider, useAube } from '@/ui/theme';
import { colors, textSize } from '@/ui/tokens';

showNotificationsWhileOpen();

type Start = { step: 'loading' } | { step: 'ready' } | { step: 'failed'; message: string };

/** Opens the records, then shows the app. A start that fails says why; only a restart tries again. */
export function App() {
  const [fontsLoaded, fontFailure] = useFonts({
    Outfit_400Regular,
    Outfit_500Medium,
    Outfit_600SemiBold,
    Outfit_700Bold,
  });
  const [start, setStart] = useState<Start>({ step: 'loading' });

  useEffect(() => {
    openTappedConversations();
    openLinkedShops();
    startServices().then(
      () => setStart({ step: 'ready' }),
      (error) => {
        console.error('[App] échec du démarrage', error);
        setStart({ step: 'failed', message: error instanceof Error ? error.message : String(error) });
      },
    );
  }, []);

  // Without its own letters the app still works.
  const fontsSettled = fontsLoaded || fontFailure !== null;
  if (start.step === 'loading' || !fontsSettled) return <WaitingScreen />;
  if (start.step === 'failed') return <StartFailure message={start.message} />;
  return (
    <Providers>
      <NavigationContainer ref={navigationRef}>
        <ThemedStatusBar />
        <EmployeeAccessListener />
        <ActivationNavigator />
      </NavigationContainer>
    </Providers>
  );
}

/** The phone's own icons on top of the screen: dark ones can be read on the light themes. */
function ThemedStatusBar() {
  return <StatusBar style={useAube().mode === 'nuit' ? 'light' : 'dark'} />;
}

async function startServices(): Promise<void> {
  await initDatabase();
  // The records are all there without them, only slower to read.
  await createFurtherIndexes().catch((error) => console.warn('[DB] further indexes', error));
  startPeriodicSync(httpTransport);
  finishWhatIsLeft().catch((error) => console.warn('[achats] pas encore terminés', error));
}

/** What was bought when the line broke, or the app was closed. */
async function finishWhatIsLeft(): Promise<void> {
  await convertOldNotes();
  const session = await loadSession();
  const user = session && (await getSignedInUser(session));
  if (user) {
    await finishEarlierPurchases(user.id, sendReceipt);
    await bookOpenOrders(user.id);
  }
  await forgetOld();
}

/** Loaded only when there is a receipt to send. */
const sendReceipt: SendReceipt = (receipt) =>
  require('@/screens/shop/checkout/sendOrderReceiptAuto').sendReceipt(receipt);

function Providers({ children }: { children: ReactNode }) {
  return (
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <SessionProvider>
        <SorimoConfirmProvider>
          <I18nProvider>
            <AubeThemeProvider>
              <CurrencyProvider>{children}</CurrencyProvider>
            </AubeThemeProvider>
          </I18nProvider>
        </SorimoConfirmProvider>
      </SessionProvider>
    </SafeAreaProvider>
  );
}

// These two come before the language and the theme are known.

function WaitingScreen() {
  return (
    <StartFrame>
      <ActivityIndicator size="large" color={colors.primary} />
      <Text style={styles.waiting}>Initialisation de SORIMO...</Text>
    </StartFrame>
  );
}

function StartFailure({ message }: { message: string }) {
  return (
    <StartFrame>
      <Text accessibilityRole="header" style={styles.failure}>
        Erreur d'initialisation
      </Text>
      <Text style={styles.reason}>{message}</Text>
    </StartFrame>
  );
}

const StartFrame = ({ children }: { children: ReactNode }) => (
  <SafeAreaProvider initialMetrics={initialWindowMetrics}>
    <SafeAreaView style={styles.frame}>{children}</SafeAreaView>
  </SafeAreaProvider>
);

const styles = StyleSheet.create({
  frame: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 24,
    backgroundColor: colors.background,
  },
  waiting: { marginTop: 16, fontSize: textSize.detail, color: colors.textMuted },
  failure: { marginBottom: 8, fontSize: textSize.lead, fontWeight: '700', color: colors.danger },
  reason: { fontSize: textSize.caption, textAlign: 'center', color: colors.textMuted },
});
