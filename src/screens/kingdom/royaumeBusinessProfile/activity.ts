import type { RoyaumeBusinessProfile } from '@/api/kingdom';

/** How the sales of the last 30 days compare with those of the 30 days before. */
export function compareSales({ salesLast30Days = 0, salesPrevious30Days = 0 }: RoyaumeBusinessProfile) {
  const [last, previous] = [salesLast30Days, salesPrevious30Days];
  return {
    last,
    previous,
    /** In percent; without earlier sales there is none. */
    change: previous > 0 ? Math.round(((last - previous) / previous) * 100) : null,
    isSlowing: previous > 0 && last < 0.7 * previous,
  };
}

/** "+ 25 %", "− 35 %", "0 %" */
export function formatChange(change: number): string {
  const sign = change > 0 ? '+ ' : change < 0 ? '− ' : '';
  return `${sign}${Math.abs(change)} %`;
}
