import { useEffect } from 'react';
import { ActivityIndicator } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import { registerDevice } from '@/services/accounts/devices';
import { whenCalm } from '@/services/calm';
import { bringOpenedUpToDate } from '@/sync/myBusinesses';
import { startPush } from '@/sync/startPush';
import { tryBlockedOperationsOnce } from '@/sync/status';
import { colors } from '@/ui/tokens';
import { useCatchUp } from '../useCatchUp';
import { takeLastUser } from './lastUser';

/** The first screen of each start: opens the shop of whoever is signed in, or the way to sign up. */
export function BootstrapScreen() {
  const navigation = useNavigation();
  const openBusiness = useOpenBusiness();
  const catchUp = useCatchUp();
  const { setLanguage } = useTranslation();

  useEffect(() => {
    const restore = async () => {
      const restored = await takeLastUser();
      if (!restored) return signUp();
      const { user, business } = restored;
      setLanguage(user.preferred_language === 'en' ? 'en' : 'fr');
      await openBusiness(user.id, business);
      // The first customer pays today's price, whoever has changed it.
      bringOpenedUpToDate(business, user.id)
        .then(() => catchUp(user.id, business.id))
        .catch(() => {});
      await whenCalm();
      tryBlockedOperationsOnce().then(startPush, startPush);
      registerDevice(user.id).catch(() => {});
    };
    const signUp = () => navigation.reset({ index: 0, routes: [{ name: 'EntreeSorimo' }] });
    restore().catch(signUp);
  }, []);

  return (
    <SafeAreaView
      style={{ flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.background }}
    >
      <ActivityIndicator size="large" color={colors.primary} />
    </SafeAreaView>
  );
}
