import type { SalePaymentRow } from '@/db/rows';

export type PaymentMethod = Exclude<SalePaymentRow['payment_method'], 'SORIMO_ONLINE'>;

/** Money received from the customer by one means. */
export interface Encaissement {
  amount: number;
  method: PaymentMethod;
}

/** Whether the excess was handed back at once or is owed to the customer. */
export type ChangeHandling = 'RETURNED_IMMEDIATELY' | 'TO_RETURN_LATER';

/** What is shown is what is owed: sums of decimals carry the machine's rounding, and prices can have more decimals. */
export const roundToCents = (amount: number): number => Math.round(amount * 100) / 100;

export const sumOf = (amounts: readonly number[]): number => amounts.reduce((sum, amount) => sum + amount, 0);

export const sumReceived = (payments: readonly Encaissement[]): number =>
  sumOf(payments.map((payment) => payment.amount));

/**
 * Received less total: what is missing when below 0, the change when above. Sums of decimals carry the machine's
 * rounding; without cents cut off here, 3 × 2.20 paid with 6.60 would leave a debt.
 */
export const getDifference = (received: number, total: number): number =>
  roundToCents(received - roundToCents(total));

export interface Settlement {
  /** The part of the money received that pays the sale. */
  paid: number;
  debt: number;
  changeDue: number;
  /** The payments as the business keeps them, in the order received. */
  kept: Encaissement[];
}

export function settle(
  total: number,
  payments: readonly Encaissement[],
  changeHandling?: ChangeHandling,
): Settlement {
  const received = sumReceived(payments);
  const difference = getDifference(received, total);
  const excess = Math.max(difference, 0);
  const changeDue = changeHandling === 'TO_RETURN_LATER' ? excess : 0;
  // Change already handed back is in no till: each payment shrinks by the same share.
  const share = excess > changeDue ? total / received : 1;
  return {
    paid: roundToCents(received - excess),
    debt: Math.max(-difference, 0),
    changeDue,
    kept: payments
      .map((payment) => ({ ...payment, amount: payment.amount * share }))
      .filter((payment) => payment.amount > 0),
  };
}
