/*
 * Answers three GET requests with constants, without touching the database: the app's version for
 * anyone, even before signing in, and the currency rates and a minimum margin rate of 0.15 for
 * signed-in callers only.
 */
import { APP_VERSION } from '@/api/config';
import type { getCurrencyRates } from '@/api/currency';
import type { getPrixJusteMinMarginRate } from '@/api/team';
import type { LatestVersion } from '@/api/updateCheck';
import type { Family } from '../family';
import { addHomeDemo } from './demo';
import { RATES } from './rates';

/** What the service knows without belonging to anyone. */
export const home: Family = {
  addDemo: addHomeDemo,
  addPaths({ anyone, signedIn }) {
    anyone.get<LatestVersion>('/app-version', () => ({ latestVersion: APP_VERSION }));
    signedIn.get<typeof getCurrencyRates>('/currency/rates', () => ({ rates: RATES }));
    signedIn.get<typeof getPrixJusteMinMarginRate>('/settings/prix-juste', () => ({ minMarginRate: 0.15 }));
  },
};
