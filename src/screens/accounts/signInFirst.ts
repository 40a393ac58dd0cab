import { requestOtp } from '@/api/auth';
import { loadToken } from '@/api/sessionStorage';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Translate } from '@/i18n/translate';
import type { PageWithoutShop } from '@/navigation/params/accounts';
import { useNavigation } from '@/navigation/useNavigation';
import { findNumberForCode } from '@/services/accounts/knownNumber';
import { useSession } from '@/services/accounts/session';
import { getUserById } from '@/services/accounts/users';

/**
 * For somebody whom the service does not know yet, or no longer: tells where they sign in, with their password or with a
 * code, which it sends them.
 */
export async function beginSignIn(
  userId: string,
  t: Translate,
): Promise<{ route: 'PasswordLogin' | 'Otp'; phoneNumber: string }> {
  const user = await getUserById(userId);
  if (!user?.phone_number) throw new Error(t('accueil.passwordSessionError'));
  if (user.phone_verified && user.password_hash) {
    return { route: 'PasswordLogin', phoneNumber: user.phone_number };
  }
  const phoneNumber = await findNumberForCode(user.phone_number);
  if (!phoneNumber) throw new Error(t('phone.networkErrorRetry'));
  const reply = await requestOtp(phoneNumber);
  if (!reply.success) throw new Error(reply.errorMessage ?? t('phone.sendFailed'));
  return { route: 'Otp', phoneNumber };
}

/**
 * For a page that shows nothing without the service: leads to the sign-in, and from there to the page. Resolves to false
 * for whoever is signed in.
 */
export function useSignInFirst(): (page: PageWithoutShop) => Promise<boolean> {
  const { userId } = useSession();
  const { t } = useTranslation();
  const navigation = useNavigation();
  return async (page) => {
    if (await loadToken()) return false;
    const { route, phoneNumber } = await beginSignIn(userId, t);
    navigation.navigate(route, { phoneNumber, leadsTo: page });
    return true;
  };
}
