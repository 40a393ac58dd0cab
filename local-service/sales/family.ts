import type { payChangeDueWallet } from '@/api/sales';
import type { Family } from '../family';
import { payChangeByWallet } from './changePaidByWallet';

/** Sales, and change due that is paid back over the line. */
export const sales: Family = {
  addPaths({ signedIn }, db) {
    signedIn.post<typeof payChangeDueWallet>('/change-dues/:id/pay-wallet', ({ userId, param, body }) =>
      payChangeByWallet(db, userId, param('id'), body.amount),
    );
  },
};
