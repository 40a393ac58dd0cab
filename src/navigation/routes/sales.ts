import type { SalesParams } from '../params/sales';
import type { Routes } from './route';

export const salesRoutes: Routes<SalesParams> = {
  Vente: () => require('@/screens/sales/vente/VenteScreen').VenteScreen,
  Payment: () => require('@/screens/sales/payment/PaymentScreen').PaymentScreen,
  CustomerId: () => require('@/screens/sales/payment/CustomerIdScreen').CustomerIdScreen,
  Receipt: () => require('@/screens/sales/receipt/ReceiptScreen').ReceiptScreen,
  SalesHistory: () => require('@/screens/sales/salesHistory/SalesHistoryScreen').SalesHistoryScreen,
  SaleDetail: () => require('@/screens/sales/saleDetail/SaleDetailScreen').SaleDetailScreen,
  ClientDetail: () => require('@/screens/sales/clientDetail/ClientDetailScreen').ClientDetailScreen,
  ClientNotes: () => require('@/screens/sales/clientNotes/ClientNotesScreen').ClientNotesScreen,
  Debts: () => require('@/screens/sales/debts/DebtsScreen').DebtsScreen,
  DebtDetail: () => require('@/screens/sales/debtDetail/DebtDetailScreen').DebtDetailScreen,
  DebtReceipt: () => require('@/screens/sales/debtReceipt/DebtReceiptScreen').DebtReceiptScreen,
  ChangeDueDetail: () =>
    require('@/screens/sales/changeDueDetail/ChangeDueDetailScreen').ChangeDueDetailScreen,
  ChangeReturnReceipt: () =>
    require('@/screens/sales/changeReturnReceipt/ChangeReturnReceiptScreen').ChangeReturnReceiptScreen,
};
