/*
 * Maps the start screen and the six sign-in screens to functions that load them on demand. The
 * index spreads this map into the full table; apart from `Bootstrap`, its keys are the names
 * listed in `SIGN_IN_ROUTES`.
 */
import type { AccountsParams } from '../params/accounts';
import type { Routes } from './route';

export const accountsRoutes: Routes<AccountsParams> = {
  Bootstrap: () => require('@/screens/accounts/start/BootstrapScreen').BootstrapScreen,
  Phone: () => require('@/screens/accounts/signin/PhoneScreen').PhoneScreen,
  CountryPicker: () => require('@/screens/accounts/signin/CountryPickerScreen').CountryPickerScreen,
  Otp: () => require('@/screens/accounts/signin/OtpScreen').OtpScreen,
  PasswordLogin: () => require('@/screens/accounts/signin/PasswordLoginScreen').PasswordLoginScreen,
  EntreeSorimo: () => require('@/screens/accounts/signin/EntreeSorimoScreen').EntreeSorimoScreen,
  LoginPseudo: () => require('@/screens/accounts/signin/LoginPseudoScreen').LoginPseudoScreen,
};
