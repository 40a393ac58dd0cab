import type { getBusinessBalance } from '@/api/wallet';
import { openBusiness } from '../access';
import type { Family } from '../family';
import { createBalanceTable, getBalance, setBalance } from './balances';

/** The money that the service keeps for people and businesses. */
export const wallet: Family = {
  createTables: createBalanceTable,
  addDemo: (db, { businessId }) => setBalance(db, businessId, 47_500),
  addPaths({ signedIn }, db) {
    signedIn.get<typeof getBusinessBalance>('/businesses/:businessId/balance', ({ userId, param }) => {
      openBusiness(db, userId, param('businessId'));
      return { balance: getBalance(db, param('businessId')) };
    });
  },
};
