import type { WalletEntry, WalletFilter } from '@/api/wallet';

/** Why a secret code is typed: `reset` is for who has forgotten it. */
export type PinMode = 'create' | 'change' | 'reset';

export type WalletParams = {
  Portefeuille: { userId: string; businessId?: string };
  AjouterArgent: undefined;
  RetirerArgent: undefined;
  HistoriquePm: { initialFilter?: WalletFilter } | undefined;
  OperationPm: { entry: WalletEntry };
  CodeSecret: { mode: PinMode };
  ProtectionPm: undefined;
  VirementCommerce: { userId: string };
  BusinessBalance: { businessId: string };
  RetirerSolde: { businessId: string };
  PayoutInfo: undefined;
  CoffreHistory: undefined;
};
