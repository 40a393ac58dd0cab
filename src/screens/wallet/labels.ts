import { formatDayAndMonth, formatTime, type Moment } from '@/services/dates';
import { formatAmount } from '@/ui/format';
import { readAmount } from '@/ui/typedAmounts';

/** An amount of the wallet: "2 000 F", with plain spaces. */
export const formatFrancs = (amount?: number | string | null): string =>
  formatAmount(amount, 'XOF').replace(/[\u202f\u00a0]/g, ' ');

/** "14:05", whatever the language. */
export const timeLabel = (moment: Moment): string => formatTime(moment, 'fr');

const DAY_MS = 86_400_000;

/** The heading of a day in a list of operations. */
export function dayLabel(moment: Moment, isEnglish: boolean, now = Date.now()): string {
  const day = new Date(moment).toDateString();
  if (day === new Date(now).toDateString()) return isEnglish ? 'Today' : "Aujourd'hui";
  if (day === new Date(now - DAY_MS).toDateString()) return isEnglish ? 'Yesterday' : 'Hier';
  return formatDayAndMonth(moment, isEnglish ? 'en-GB' : 'fr');
}

const NETWORK_NAMES: Record<string, string> = { MTN: 'MTN MoMo', MOOV: 'Moov Money' };

/** The mobile money that a withdrawal goes to. */
export const networkLabel = (network?: string | null): string =>
  network ? (NETWORK_NAMES[network] ?? network) : 'MTN MoMo';

/** The whole francs of a typed amount: mobile money knows no cents. */
export const readFrancs = (text: string): number => Math.max(0, Math.trunc(readAmount(text) ?? 0));
