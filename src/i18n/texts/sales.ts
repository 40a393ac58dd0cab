import type { Texts } from '../texts';

/**
 * Sales, money owed and customers: `vente`, `payment`, `receipt`, `salesHistory`, `saleDetail`, `debts`, `debtDetail`,
 * `debtReceipt`, `changeDetail`, `changeReceipt`, `customerId`, `clients`, `clientDetail`, `clientNotes`.
 */
export const salesTexts = {} satisfies Texts;
