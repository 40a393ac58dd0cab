import { type ApiResult, patch, post, read } from './client';

export const DEPOSIT_COUNTRIES = [
  { code: 'BJ', label: 'Bénin' },
  { code: 'TG', label: 'Togo' },
  { code: 'CI', label: "Côte d'Ivoire" },
  { code: 'CG', label: 'Congo' },
  { code: 'BF', label: 'Burkina Faso' },
  { code: 'ML', label: 'Mali' },
] as const;

export type DepositCountry = (typeof DEPOSIT_COUNTRIES)[number]['code'];

export type MobileMoneyNetwork = 'MTN' | 'MOOV' | 'CELTIIS' | 'TOGOCOM' | 'ORANGE' | 'MOBICASH';

export const DEPOSIT_NETWORKS_BY_COUNTRY: Record<DepositCountry, readonly MobileMoneyNetwork[]> = {
  BJ: ['MTN', 'MOOV', 'CELTIIS'],
  TG: ['TOGOCOM', 'MOOV'],
  CI: ['MTN'],
  CG: ['MTN'],
  BF: ['MOOV'],
  ML: ['ORANGE', 'MOBICASH'],
};

/** The money that the service keeps for a business. */
export const getBusinessBalance = (businessId: string): Promise<ApiResult<{ balance: number }>> =>
  read(`/businesses/${businessId}/balance`, ['balance']);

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
  read('/wallet/overview', ['balance']);

/** What an amount costs beyond itself, in F CFA. */
export interface WalletQuote {
  amount: number;
  fee: number;
  total: number;
}

export const getWalletQuote = (
  type: 'deposit' | 'withdrawal',
  amount: number,
): Promise<ApiResult<WalletQuote>> =>
  read(`/wallet/quote?type=${type}&amount=${Math.round(amount)}`, ['amount', 'fee', 'total']);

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
  | 'CHANGE_PAID'
  | 'PAYOUT_REVERSAL_IN'
  | 'REFUND_IN'
  | 'PAYOUT_PENDING'
  | 'PAYOUT_FAILED'
  | 'PAYOUT';

/** One line of what has come into a business's balance and left it, in F CFA. Each kind has fields of its own. */
export interface BalanceJournalEntry {
  id: string;
  /** Others may come: they are shown as "other". */
  kind: BalanceJournalKind;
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

export type WalletFilter = 'all' | 'in' | 'out' | 'pending';

/** Thirty at most; `nextBefore` asks for the next older ones. */
export interface WalletPage {
  entries: WalletEntry[];
  nextBefore?: string | null;
}

export const getWalletHistory = (
  filter: WalletFilter,
  before?: string | null,
): Promise<ApiResult<WalletPage>> =>
  read(`/wallet/history?filter=${filter}&limit=30${before ? `&before=${encodeURIComponent(before)}` : ''}`, [
    'entries',
  ]);

// The secret code, without which no money leaves.

export const getPinStatus = (): Promise<ApiResult<{ hasPin: boolean }>> =>
  read('/wallet/pin/status', ['hasPin']);

export const setPin = (pin: string): Promise<ApiResult> => post('/wallet/pin/set', { pin });

export const changePin = (oldPin: string, newPin: string): Promise<ApiResult> =>
  post('/wallet/pin/change', { oldPin, newPin });

/** `password`: of the account. */
export const resetPin = (password: string, newPin: string): Promise<ApiResult> =>
  post('/wallet/pin/reset', { password, newPin });

/** A wrong code is only typed again: the attempt stays the same. */
export const PIN_REFUSALS = ['PIN_INVALID', 'PIN_LOCKED'] as const;

export interface StartedDeposit {
  reference: string;
  /** Where a card pays. */
  paymentUrl?: string | null;
}

export const startDeposit = (
  amount: number,
  phoneNumber: string,
  network: MobileMoneyNetwork,
  key: string,
  options: { country?: DepositCountry; paymentMethod?: 'MOBILE_MONEY' | 'CARD' } = {},
): Promise<ApiResult<StartedDeposit>> =>
  post('/wallet/deposit', { amount, phoneNumber, network, ...options }, key);

/** "SUCCESSFUL" or "FAILED"; anything else is still pending. */
export const getDepositStatus = (reference: string): Promise<ApiResult<{ status: string }>> =>
  read(`/wallet/status/${encodeURIComponent(reference)}`);

/** `status`: "SUCCESSFUL" once the money has arrived; anything else says that it is on its way. */
export interface WalletWithdrawal {
  amount: number;
  totalDebited: number;
  status: string;
}

export const startWithdrawal = (
  amount: number,
  phoneNumber: string,
  network: MobileMoneyNetwork,
  pin: string,
  key: string,
): Promise<ApiResult<WalletWithdrawal>> =>
  post('/wallet/withdraw', { amount, phoneNumber, network, pin }, key);

/** Into the balance of a business that the user owns. */
export const transferToBusiness = (businessId: string, amount: number, key: string): Promise<ApiResult> =>
  post('/wallet/transfer-to-business', { businessId, amount }, key);

export interface BusinessWithdrawInfo {
  balance: number;
  /** The smallest amount. */
  min: number;
  /** A fraction of the amount. */
  feeRate: number;
  remainingToday: number;
  /** While withdrawals are paused. */
  frozenUntil?: string | null;
  /** The owner's payout number. */
  destination?: { phone: string; network: MobileMoneyNetwork } | null;
}

export const getBusinessWithdrawInfo = (businessId: string): Promise<ApiResult<BusinessWithdrawInfo>> =>
  read(`/wallet/business/${businessId}/withdraw-info`, ['balance', 'min', 'feeRate']);

export const businessWithdraw = (
  businessId: string,
  amount: number,
  phoneNumber: string,
  network: MobileMoneyNetwork,
  pin: string,
  key: string,
): Promise<ApiResult<WalletWithdrawal>> =>
  post('/wallet/business-withdraw', { businessId, amount, phoneNumber, network, pin }, key);

export interface BalanceJournal {
  /** Deposits of reservations that are not settled yet, and those out of which the business can buy. */
  escrow: { count: number; total: number; usableCount: number; usableTotal: number };
  entries: BalanceJournalEntry[];
}

export const getBusinessBalanceJournal = (businessId: string): Promise<ApiResult<BalanceJournal>> =>
  read(`/businesses/${businessId}/balance-journal?v=2`, ['escrow', 'entries']);

/** Where the service pays out what the user earns; both null while none is set. */
export interface PayoutInfo {
  phoneNumber: string | null;
  network: MobileMoneyNetwork | null;
}

export const getPayoutInfo = (): Promise<ApiResult<PayoutInfo>> => read('/me/payout-info');

/** `password`: of the account, typed again. */
export const updatePayoutInfo = (
  phoneNumber: string,
  network: MobileMoneyNetwork,
  password: string,
): Promise<ApiResult> => patch('/me/payout-info', { phoneNumber, network, password });

/** A refund or a tip that the user has received. */
export interface CoffreEntry {
  id: string;
  amount: number | string;
  /** "refund", "tip"; others may come. */
  qualifiedSide: string;
  /** The service that had been booked. */
  articleName?: string | null;
  businessName?: string | null;
  /** "CLIENT" or "PROFESSIONAL". */
  cancelledBy?: string | null;
  createdAt: string;
}

export const getCoffreHistory = (): Promise<ApiResult<{ entries: CoffreEntry[] }>> =>
  read('/me/coffre-history', ['entries']);
