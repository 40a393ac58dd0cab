import type { OpenDebtRow } from '@/services/sales/debts';
import { matches } from '@/services/search';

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

/** The debts of that age whose customer, phone number or articles contain the text, in their order. */
export function filterDebts(
  debts: readonly OpenDebtRow[],
  { search, period }: DebtsFilters,
  now = Date.now(),
): OpenDebtRow[] {
  const number = search.trim();
  return debts.filter(
    (debt) =>
      ageInDays(debt, now) < DAYS[period] &&
      (matches(debt.customer_name, search) ||
        (debt.customer_phone ?? '').includes(number) ||
        matches(debt.articles_summary, search)),
  );
}
