import type { SalesParams } from '../params/sales';
import type { Routes } from './route';

export const salesRoutes: Routes<SalesParams> = {
  Vente: () => require('@/screens/sales/vente/VenteScreen').VenteScreen,
  Payment: () => require('@/screens/sales/payment/PaymentScreen').PaymentScreen,
  CustomerId: () => require('@/screens/sales/payment/CustomerIdScreen').CustomerIdScreen,
  Receipt: () => require('@/screens/sales/receipt/ReceiptScreen').ReceiptScreen,
  SalesHistory: { fr: 'Historique des ventes', en: 'Sales history' },
  SaleDetail: { fr: 'Détail de la vente', en: 'Sale details' },
  ClientDetail: () => require('@/screens/sales/clientDetail/ClientDetailScreen').ClientDetailScreen,
  ClientNotes: { fr: 'Notes du client', en: 'Customer notes' },
  Debts: { fr: 'Dettes', en: 'Debts' },
  DebtDetail: { fr: 'Détail de la dette', en: 'Debt details' },
  DebtReceipt: { fr: 'Reçu de paiement', en: 'Payment receipt' },
  ChangeDueDetail: { fr: 'Monnaie à rendre', en: 'Change due' },
  ChangeReturnReceipt: { fr: 'Reçu de monnaie rendue', en: 'Change return receipt' },
};
