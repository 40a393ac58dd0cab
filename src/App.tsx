import { Outfit_400Regular } from '@expo-google-fonts/outfit/400Regular';
import { Outfit_500Medium } from '@expo-google-fonts/outfit/500Medium';
import { Outfit_600SemiBold } from '@expo-google-fonts/outfit/600SemiBold';
import { Outfit_700Bold } from '@expo-google-fonts/outfit/700Bold';
import { NavigationContainer } from '@react-navigation/native';
import { useFonts } from 'expo-font';
import { StatusBar } from 'expo-status-bar';
import { type ReactNode, useEffect, useState } from 'react';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { forgetOld } from '@/api/once';
import { loadSession } from '@/api/sessionStorage';
import { isDamage, onDamage } from '@/db/connection';
import { isRescueUnfinished } from '@/db/files';
import { createFurtherIndexes } from '@/db/furtherIndexes';
import { findLoss, forgetLoss, type Loss } from '@/db/lostEntries';
import { initDatabase } from '@/db/start';
import { I18nProvider } from '@/i18n/I18nProvider';
import { ActivationNavigator } from '@/navigation/ActivationNavigator';
import { EmployeeAccessListener } from '@/navigation/EmployeeAccessListener';
import { navigationRef } from '@/navigation/navigationRef';
import { SessionEndListener } from '@/navigation/SessionEndListener';
import { openLinkedShops } from '@/navigation/shopLinks';
import { openTappedConversations } from '@/navigation/tappedConversations';
import { showNotificationsWhileOpen } from '@/platform/notifications';
import { beginFindingLastUser, takeLastUser } from '@/screens/accounts/start/lastUser';
import { DamagedPage, FailurePage, LossPage, WaitingPage } from '@/screens/accounts/start/StartPages';
import type * as autoReceipt from '@/screens/shop/checkout/sendOrderReceiptAuto';
import { SessionProvider } from '@/services/accounts/session';
import { getSignedInUser } from '@/services/accounts/users';
import { noteStart, whenCalm } from '@/services/calm';
import { bookOpenOrders } from '@/services/shop/boughtOrders';
import { convertOldNotes, finishEarlierPurchases, type SendReceipt } from '@/services/shop/purchaseNotes';
import { httpTransport } from '@/sync/httpTransport';
import { startPeriodicSync } from '@/sync/periodic';
import { tidyReplyFiles } from '@/sync/receiveRecords';
import { SorimoConfirmProvider } from '@/ui/confirm';
import { CurrencyProvider } from '@/ui/displayCurrency';
import { friendlyError } from '@/ui/friendlyError';
import { AubeThemeProvider, useAube } from '@/ui/theme';

showNotificationsWhileOpen();
// Before the records are opened or rescued: on a full phone, that may need the room that a reply has left behind.
tidyReplyFiles();

type Start =
  | { step: 'loading' }
  | { step: 'ready'; loss: Loss | null }
  | { step: 'damaged' }
  | { step: 'failed'; message: string };

/**
 * Opens the records, then shows the app. A start that fails says why; only a restart tries again. When the file turns
 * out to be damaged, then or later, the way back takes the place of everything.
 */
export function App() {
  const [fontsLoaded, fontFailure] = useFonts({
    Outfit_400Regular,
    Outfit_500Medium,
    Outfit_600SemiBold,
    Outfit_700Bold,
  });
  const [start, setStart] = useState<Start>({ step: 'loading' });

  /** False after a recovery that has not brought back the person with a business. */
  const [hasShop, setHasShop] = useState(true);

  const begin = () =>
    startServices().then(
      (loss) => setStart({ step: 'ready', loss }),
      (error) => {
        console.error('[App] échec du démarrage', error);
        setStart(isDamage(error) ? { step: 'damaged' } : { step: 'failed', message: friendlyError(error) });
      },
    );

  useEffect(() => {
    const ends = [openTappedConversations(), openLinkedShops(), () => onDamage(null)];
    onDamage(() => setStart({ step: 'damaged' }));
    // Where that can't be read, the records can't be opened either: the start says why.
    void isRescueUnfinished()
      .catch(() => false)
      .then((isUnfinished) => (isUnfinished ? setStart({ step: 'damaged' }) : begin()));
    return () => {
      for (const end of ends) end();
    };
  }, []);

  // Without its own letters the app still works.
  const fontsSettled = fontsLoaded || fontFailure !== null;
  if (start.step === 'loading' || !fontsSettled) return <WaitingPage />;
  if (start.step === 'failed') return <FailurePage message={start.message} />;
  if (start.step === 'damaged') {
    return (
      <DamagedPage
        onRecovered={async (isBack) => {
          setHasShop(isBack);
          await begin();
          // The screen that takes it opens later, if at all: somebody else may be signed in by then.
          if (!isBack) takeLastUser().catch(() => {});
        }}
      />
    );
  }
  if (start.loss !== null) {
    return (
      <LossPage
        loss={start.loss}
        onRead={async () => {
          // On a full phone the next start says it again.
          await forgetLoss().catch((error) => console.warn('[DB] loss', error));
          setStart({ ...start, loss: null });
        }}
      />
    );
  }
  return (
    <Providers>
      <NavigationContainer ref={navigationRef} initialState={hasShop ? undefined : SIGN_IN}>
        <ThemedStatusBar />
        <EmployeeAccessListener />
        <SessionEndListener />
        <ActivationNavigator />
      </NavigationContainer>
    </Providers>
  );
}

/** The phone's own icons on top of the screen: dark ones can be read on the light themes. */
function ThemedStatusBar() {
  return <StatusBar style={useAube().mode === 'nuit' ? 'light' : 'dark'} />;
}

const SIGN_IN = { routes: [{ name: 'Phone' }] };

/** Resolves to what a recovery has lost, until somebody has read of it. */
async function startServices(): Promise<Loss | null> {
  await initDatabase();
  // The records are all there without them, only slower to read.
  await createFurtherIndexes().catch((error) => console.warn('[DB] further indexes', error));
  beginFindingLastUser();
  noteStart();
  startPeriodicSync(httpTransport);
  whenCalm()
    .then(finishWhatIsLeft)
    .catch((error) => console.warn('[achats] pas encore terminés', error));
  return findLoss();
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
const sendReceipt: SendReceipt = (receipt) => {
  const auto: typeof autoReceipt = require('@/screens/shop/checkout/sendOrderReceiptAuto');
  return auto.sendReceipt(receipt);
};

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
