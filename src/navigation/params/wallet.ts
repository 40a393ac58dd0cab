import type { AnyParams } from './any';

export type WalletParams = {
  Portefeuille: AnyParams;
  AjouterArgent: AnyParams;
  RetirerArgent: AnyParams;
  HistoriquePm: AnyParams;
  OperationPm: AnyParams;
  CodeSecret: AnyParams;
  ProtectionPm: AnyParams;
  VirementCommerce: AnyParams;
  BusinessBalance: { businessId: string };
  RetirerSolde: AnyParams;
  PayoutInfo: undefined;
  CoffreHistory: undefined;
};
