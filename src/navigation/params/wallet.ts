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
  BusinessBalance: AnyParams;
  RetirerSolde: AnyParams;
  PayoutInfo: AnyParams;
  CoffreHistory: AnyParams;
};
