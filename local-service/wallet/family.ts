import type { Family } from '../family';
import { addWalletDemo } from './demo';
import { createLedgerTables } from './ledger';
import { createPaymentTables } from './operators';
import { addWalletPaths } from './paths';
import { createPinTables } from './pin';

/** The money that the service keeps for people and businesses. */
export const wallet: Family = {
  createTables(db) {
    createLedgerTables(db);
    createPaymentTables(db);
    createPinTables(db);
  },
  addPaths: addWalletPaths,
  addDemo: addWalletDemo,
};
