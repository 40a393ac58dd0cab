import { type ApiResult, post } from './client';

/** What the server did when it paid change into the wallet of the customer. */
export interface ChangePaidIntoWallet {
  receiptNumber: string;
  amountReturned: number;
  remainingDue: number;
  recipientName: string | null;
  recipientSourceType: 'USER' | 'BUSINESS';
  commission: number;
  netAmount: number;
}

/** Pays change into the wallet that belongs to the customer's phone number. */
export const payChangeDueWallet = (
  changeDueId: string,
  amount: number,
  idempotencyKey: string,
): Promise<ApiResult<ChangePaidIntoWallet>> =>
  post(`/change-dues/${changeDueId}/pay-wallet`, { amount }, idempotencyKey);
