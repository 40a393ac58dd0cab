import type { CustomerDebtRow } from '@/db/rows';
import type { TextKey } from '@/i18n/texts';
import { roundToCents } from '@/services/sales/saleMoney';
import type { TagTone } from '@/ui/tags';
import { readAmount } from '@/ui/typedAmounts';

export const STATUS: Record<CustomerDebtRow['debt_status'], { text: TextKey; tone: TagTone }> = {
  OPEN: { text: 'debtDetail.statusOpen', tone: 'amber' },
  PARTIALLY_PAID: { text: 'debtDetail.statusPartial', tone: 'amber' },
  PAID: { text: 'debtDetail.statusPaid', tone: 'green' },
  CANCELLED: { text: 'debtDetail.statusCancelled', tone: 'grey' },
};

export const isOpen = ({ debt_status }: CustomerDebtRow): boolean =>
  debt_status === 'OPEN' || debt_status === 'PARTIALLY_PAID';

/** What a typed amount does to a debt. */
export function previewRepayment(typed: string, remaining: number) {
  const amount = Math.max(0, roundToCents(readAmount(typed) ?? 0));
  const collected = Math.min(amount, remaining);
  const left = roundToCents(remaining - collected);
  return {
    amount,
    collected,
    left,
    excess: roundToCents(amount - collected),
    status: left === 0 ? ('PAID' as const) : ('PARTIALLY_PAID' as const),
  };
}

const DAY_MS = 86_400_000;

/** How many days the collection is late, or null when it is not. */
export function daysLate(debt: CustomerDebtRow, now = Date.now()): number | null {
  if (!isOpen(debt) || !debt.due_date) return null;
  const late = now - Date.parse(debt.due_date);
  return late > 0 ? Math.max(1, Math.floor(late / DAY_MS)) : null;
}
