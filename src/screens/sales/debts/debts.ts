import type { OpenDebtRow } from '@/services/sales/debts';
import { matches, matchesPhone } from '@/services/search';
import { readAmount } from '@/ui/typedAmounts';

export type DebtsPeriod = 'ALL' | 'TODAY' | 'WEEK';

export interface DebtsFilters {
  search: string;
  period: DebtsPeriod;
}

const DAY_MS = 86_400_000;
const DAYS: Record<DebtsPeriod, number> = { ALL: Number.POSITIVE_INFINITY, TODAY: 1, WEEK: 7 };

/** How many days ago the debt was made, with their fraction: windows that move with the clock, no calendar days. */
export const ageInDays = ({ created_at }: Pick<OpenDebtRow, 'created_at'>, now: number): number =>
  (now - Date.parse(created_at)) / DAY_MS;

/** "15000" and "15 000" lead to what is written "15 000 F", and so does "15". */
function beginsWith(amount: number, typed: string): boolean {
  // No amount begins with a 0 unless there are cents: that is a phone number.
  const isAmount = /^\s*([1-9]|0[.,])[\d\s.,]*$/.test(typed);
  return isAmount && String(amount).startsWith(String(readAmount(typed)));
}

/** The debts of that age whose customer, phone number, amount or articles fit the text, in their order. */
export function filterDebts(
  debts: readonly OpenDebtRow[],
  { search, period }: DebtsFilters,
  now = Date.now(),
): OpenDebtRow[] {
  return debts.filter(
    (debt) =>
      ageInDays(debt, now) < DAYS[period] &&
      (matches(debt.customer_name, search) ||
        matchesPhone(debt.customer_phone, search) ||
        beginsWith(debt.remaining_amount, search) ||
        matches(debt.articles_summary, search)),
  );
}
