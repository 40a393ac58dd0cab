import type { getCurrencyRates } from '@/api/currency';
import type { getPrixJusteMinMarginRate } from '@/api/team';
import type { LatestVersion } from '@/api/updateCheck';
import type { Family } from '../family';
import { addHomeDemo } from './demo';
import { RATES } from './rates';
import { createReleaseTable, getLatestVersion } from './releases';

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
