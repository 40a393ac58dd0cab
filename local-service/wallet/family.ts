import type { getBusinessBalance, getWalletOverview } from '@/api/wallet';
import { openBusiness } from '../access';
import type { Family } from '../family';
import { accounts, balanceOf, createLedgerTables, giveMoney, spendable } from './ledger';

/** The money that the service keeps for people and businesses. */
export const wallet: Family = {
  createTables: createLedgerTables,
  addDemo(db, { businessId }) {
    const account = accounts.business(businessId);
    giveMoney(db, account, 47_500, { [account]: { kind: 'OPENING', filter: 'in' } });
  },
  addPaths({ signedIn }, db) {
    signedIn.get<typeof getWalletOverview>('/wallet/overview', ({ userId }) => {
      const withdrawable = balanceOf(db, accounts.wallet(userId));
      return {
        balance: spendable(db, userId),
        withdrawable,
        cashbackLocked: balanceOf(db, accounts.cashback(userId)),
        freeze: { frozen: false, until: null },
        pendingCount: 0,
        withdrawal: { remainingToday: withdrawable },
      };
    });

    signedIn.get<typeof getBusinessBalance>('/businesses/:businessId/balance', ({ userId, param }) => {
      openBusiness(db, userId, param('businessId'));
      return { balance: balanceOf(db, accounts.business(param('businessId'))) };
    });
  },
};
