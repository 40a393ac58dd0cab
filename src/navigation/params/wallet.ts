import type { WalletEntry, WalletFilter } from '@/api/wallet';
import type { AnyParams } from './any';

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
  BusinessBalance: AnyParams;
  RetirerSolde: { businessId: string };
  PayoutInfo: AnyParams;
  CoffreHistory: AnyParams;
};
