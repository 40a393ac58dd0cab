import type { ChangeDueRow } from '@/db/rows';
import type { TextKey } from '@/i18n/texts';
import { roundToCents } from '@/services/sales/saleMoney';
import { readAmount } from '@/ui/typedAmounts';

const STATUS: Partial<Record<ChangeDueRow['status'], TextKey>> = {
  OPEN: 'changeDetail.statusOpen',
  PARTIALLY_RETURNED: 'changeDetail.statusPartial',
  RETURNED: 'changeDetail.statusReturned',
};

export const statusText = (status: ChangeDueRow['status'], t: (key: TextKey) => string): string => {
  const key = STATUS[status];
  return key ? t(key) : status;
};

/** What the service keeps of change that it pays into a wallet. */
const COMMISSION = 0.05;

/** What a typed amount does to the change due. */
export function previewReturn(typed: string, remaining: number) {
  const amount = Math.max(0, roundToCents(readAmount(typed) ?? 0));
  const left = roundToCents(remaining - amount);
  return {
    amount,
    isTooMuch: amount > remaining,
    isValid: amount > 0 && amount <= remaining,
    left,
    status: left === 0 ? ('RETURNED' as const) : ('PARTIALLY_RETURNED' as const),
    /** What reaches the customer's wallet. */
    net: roundToCents(amount - roundToCents(amount * COMMISSION)),
  };
}
