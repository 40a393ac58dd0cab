import type { WalletParams } from '../params/wallet';
import type { Routes } from './route';

export const walletRoutes: Routes<WalletParams> = {
  Portefeuille: () => require('@/screens/wallet/portefeuille/PortefeuilleScreen').PortefeuilleScreen,
  AjouterArgent: () => require('@/screens/wallet/ajouterArgent/AjouterArgentScreen').AjouterArgentScreen,
  RetirerArgent: () => require('@/screens/wallet/retirerArgent/RetirerArgentScreen').RetirerArgentScreen,
  HistoriquePm: () => require('@/screens/wallet/historiquePm/HistoriquePmScreen').HistoriquePmScreen,
  OperationPm: () => require('@/screens/wallet/operationPm/OperationPmScreen').OperationPmScreen,
  CodeSecret: () => require('@/screens/wallet/codeSecret/CodeSecretScreen').CodeSecretScreen,
  ProtectionPm: () => require('@/screens/wallet/protectionPm/ProtectionPmScreen').ProtectionPmScreen,
  VirementCommerce: () =>
    require('@/screens/wallet/virementCommerce/VirementCommerceScreen').VirementCommerceScreen,
  BusinessBalance: {
    right: 'SOLDES_VOIR',
    screen: () => require('@/screens/wallet/businessBalance/BusinessBalanceScreen').BusinessBalanceScreen,
  },
  RetirerSolde: {
    right: 'TRESORERIE_GERER',
    screen: () => require('@/screens/wallet/retirerSolde/RetirerSoldeScreen').RetirerSoldeScreen,
  },
  PayoutInfo: () => require('@/screens/wallet/payoutInfo/PayoutInfoScreen').PayoutInfoScreen,
  CoffreHistory: () => require('@/screens/wallet/coffreHistory/CoffreHistoryScreen').CoffreHistoryScreen,
};
