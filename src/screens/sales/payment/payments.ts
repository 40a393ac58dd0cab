import type { Translate } from '@/i18n/translate';
import type { Encaissement, PaymentMethod } from '@/services/sales/saleMoney';
import { readAmount } from '@/ui/typedAmounts';

/** The means of payment in the order in which they are offered, with the text that names them. */
const PAYMENT_METHODS = {
  CASH: 'payment.methodCash',
  MOBILE_MONEY: 'payment.methodMobileMoney',
  BANK_TRANSFER: 'payment.methodBankTransfer',
  OTHER: 'payment.methodOther',
} as const satisfies Record<PaymentMethod, string>;

export const METHODS = Object.keys(PAYMENT_METHODS) as PaymentMethod[];

/** The name of a means of payment; one that this app doesn't know shows its code. */
export const methodLabel = (method: string, t: Translate): string =>
  method === 'SORIMO_ONLINE'
    ? t('payment.methodSorimoOnline')
    : Object.hasOwn(PAYMENT_METHODS, method)
      ? t(PAYMENT_METHODS[method as PaymentMethod])
      : method;

/** What the customer has handed over so far; an amount counts as soon as it is typed. */
export interface ReceivedMoney {
  added: readonly Encaissement[];
  typed: string;
  method: PaymentMethod;
}

export function currentPayments({ added, typed, method }: ReceivedMoney): Encaissement[] {
  const amount = readAmount(typed) ?? 0;
  return amount > 0 ? [...added, { amount, method }] : [...added];
}
