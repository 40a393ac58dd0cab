import type { getCurrencyRates } from '@/api/currency';
import type { getPrixJusteMinMarginRate } from '@/api/team';
import type { LatestVersion } from '@/api/updateCheck';
import type { Family } from '../family';
import { addHomeDemo } from './demo';
import { createReleaseTable, getLatestVersion } from './releases';

/** What one CFA franc is worth. */
const RATES = {
  XOF: 1,
  XAF: 1,
  EUR: 1 / 655.957,
  USD: 0.0018,
  GBP: 0.00133,
  NGN: 2.6,
  GHS: 0.0195,
  CAD: 0.0025,
  MAD: 0.0164,
};

/** What the service knows without belonging to anyone. */
export const home: Family = {
  createTables: createReleaseTable,
  addDemo: addHomeDemo,
  addPaths({ anyone, signedIn }, db) {
    anyone.get<LatestVersion>('/app-version', () => ({ latestVersion: getLatestVersion(db) }));
    signedIn.get<typeof getCurrencyRates>('/currency/rates', () => ({ rates: RATES }));
    signedIn.get<typeof getPrixJusteMinMarginRate>('/settings/prix-juste', () => ({ minMarginRate: 0.15 }));
  },
};
