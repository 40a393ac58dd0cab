import { type ApiResult, directAuthorizedFetch } from './client';

/** The money that the service keeps for a business. */
export const getBusinessBalance = (businessId: string): Promise<ApiResult<{ balance: number }>> =>
  directAuthorizedFetch(`/businesses/${businessId}/balance`, { method: 'GET' });

/** A person's wallet at a glance, in F CFA. */
export interface WalletOverview {
  /** Wallet and cashback together. */
  balance: number;
  withdrawable: number;
  /** To be spent here, not withdrawn. */
  cashbackLocked: number;
  /** Withdrawals may be paused as a precaution. */
  freeze: { frozen: boolean; until: string | null };
  /** Operations that no operator has confirmed yet. */
  pendingCount: number;
  withdrawal: { remainingToday: number };
}

export const getWalletOverview = (): Promise<ApiResult<WalletOverview>> =>
  directAuthorizedFetch('/wallet/overview', { method: 'GET' });

/** One operation of a person's wallet, in F CFA. */
export interface WalletEntry {
  id: string;
  direction: 'IN' | 'OUT';
  title: string;
  amount: number;
  status: 'CONFIRMED' | 'PENDING' | 'REFUSED';
  date: string;
  counterpartyName: string | null;
  balanceAfter: number | null;
  reference: string;
  note: string | null;
  /** Where the money comes from or goes to. */
  trace: { headline: string | null; lines: { label: string; value: string }[] } | null;
}

export type BalanceJournalKind =
  | 'RESERVATION'
  | 'ONLINE_SALE'
  | 'PROGRAM_COMMISSION'
  | 'OPENING'
  | 'WALLET_TRANSFER_IN'
  | 'CASHBACK_IN'
  | 'PURCHASE_OUT'
  | 'PAYOUT_REVERSAL_IN'
  | 'REFUND_IN'
  | 'PAYOUT_PENDING'
  | 'PAYOUT_FAILED'
  | 'PAYOUT';

/** One line of what has come into a business's balance and left it, in F CFA. Each kind has fields of its own. */
export interface BalanceJournalEntry {
  id: string;
  /** Others may come: they are shown as "other". */
  kind: BalanceJournalKind | 'CHANGE_PAID';
  filter: 'in' | 'out';
  amount: number;
  at: string;
  /** Whom or what it concerns. */
  subject?: string;
  trigger?: 'CLIENT_CANCEL' | 'BUSINESS_CANCEL' | 'FULL_PAYMENT' | 'NO_SHOW';
  /** The deposit that was held, or the whole sale. */
  gross?: number;
  clientAmount?: number;
  businessGross?: number;
  sorimoCommission?: number;
  /** A fraction. */
  sorimoRate?: number;
  programCommission?: number;
  hoursLeft?: number;
  delayHours?: number;
  contractAcceptedAt?: string;
  refundPercentage?: number;
  /** The sale is what was left to pay of a reservation. */
  fromReservation?: boolean;
  saleAmount?: number;
  sellerName?: string;
  commissionTotal?: number;
  ratePercent?: number;
  sponsorShare?: number;
  sponsorPercent?: number;
  programName?: string;
  attempts?: number;
  firstAt?: string;
}
