import { openBusiness } from '../access';
import type { Family } from '../family';

/** The money that the service keeps for people and businesses. */
export const wallet: Family = {
  addPaths({ signedIn }, db) {
    signedIn.get<{ balance: number }>('/businesses/:businessId/balance', ({ userId, param }) => {
      openBusiness(db, userId, param('businessId'));
      return { balance: 0 };
    });
  },
};
