import type { WalletParams } from '../params/wallet';
import type { Routes } from './route';

export const walletRoutes: Routes<WalletParams> = {
  Portefeuille: { fr: 'Portefeuille', en: 'Wallet' },
  AjouterArgent: { fr: "Ajouter de l'argent", en: 'Add money' },
  RetirerArgent: { fr: "Retirer de l'argent", en: 'Withdraw money' },
  HistoriquePm: { fr: 'Historique du portefeuille', en: 'Wallet history' },
  OperationPm: { fr: 'Opération', en: 'Operation' },
  CodeSecret: { fr: 'Code secret', en: 'Secret code' },
  ProtectionPm: { fr: 'Protection du portefeuille', en: 'Wallet protection' },
  VirementCommerce: { fr: 'Virement au commerce', en: 'Transfer to the business' },
  BusinessBalance: () =>
    require('@/screens/wallet/businessBalance/BusinessBalanceScreen').BusinessBalanceScreen,
  RetirerSolde: { fr: 'Retirer le solde', en: 'Withdraw the balance' },
  PayoutInfo: () => require('@/screens/wallet/payoutInfo/PayoutInfoScreen').PayoutInfoScreen,
  CoffreHistory: () => require('@/screens/wallet/coffreHistory/CoffreHistoryScreen').CoffreHistoryScreen,
};
