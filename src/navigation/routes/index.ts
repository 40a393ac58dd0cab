import type { RouteName } from '../params';
import { accountsRoutes } from './accounts';
import { catalogueRoutes } from './catalogue';
import { homeRoutes } from './home';
import { kingdomRoutes } from './kingdom';
import { networkRoutes } from './network';
import { offersRoutes } from './offers';
import { profileRoutes } from './profile';
import { quotesRoutes } from './quotes';
import type { Route } from './route';
import { salesRoutes } from './sales';
import { shopRoutes } from './shop';
import { walletRoutes } from './wallet';

// Every full screen of the app, one file per area. To add a screen, write its parameters in `../params/<area>.ts` and
// `Vente: () => require('@/screens/<area>/vente/VenteScreen').VenteScreen` in `./<area>.ts`: its code is then loaded when
// it is first opened. One that asks for a right is `{ right: 'DEVIS_GERER', screen: () => … }`.
// Screens open each other with `useNavigation` of `../useNavigation`.

/** The screens of someone who is not signed in. */
export const SIGN_IN_ROUTES: RouteName[] = [
  'EntreeSorimo',
  'LoginPseudo',
  'Phone',
  'CountryPicker',
  'Otp',
  'PasswordLogin',
];

export const routes: Record<RouteName, Route> = {
  ...accountsRoutes,
  ...homeRoutes,
  ...catalogueRoutes,
  ...salesRoutes,
  ...quotesRoutes,
  ...profileRoutes,
  ...networkRoutes,
  ...shopRoutes,
  ...offersRoutes,
  ...walletRoutes,
  ...kingdomRoutes,
};
