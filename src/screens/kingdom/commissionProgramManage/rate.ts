import { readNumber } from '@/ui/readNumber';

/** "12,5" percent as the fraction 0.125; null for what is no rate above 0. */
export function readRate(typed: string): number | null {
  const percent = readNumber(typed);
  // 12.3 / 100 is a little off in binary.
  return percent !== null && percent > 0 ? Math.round(percent * 1e6) / 1e8 : null;
}

/** The same back into the field: 0.07 × 100 is 7.000000000000001 in binary. */
export const rateText = (rate: number | string): string => String(Math.round(Number(rate) * 1e8) / 1e6);

/** "12,5 %" */
export const rateLabelOf = (rate: number | string): string =>
  `${roundedPercent(rate).toString().replace('.', ',')} %`;

/** With one decimal; halves go up, also where binary has them a little below. */
export const roundedPercent = (rate: number | string): number =>
  Math.round(Math.round(Number(rate) * 1e9) / 1e6) / 10;
