import type { Texts } from '../texts';

/**
 * Sales, money owed and customers: `vente`, `payment`, `receipt`, `salesHistory`, `saleDetail`, `debts`, `debtDetail`,
 * `debtReceipt`, `changeDetail`, `changeReceipt`, `customerId`, `clients`, `clientDetail`, `clientNotes`.
 */
export const salesTexts = {
  'vente.product': { fr: 'Produit', en: 'Product' },
  'vente.service': { fr: 'Service', en: 'Service' },
} satisfies Texts;
