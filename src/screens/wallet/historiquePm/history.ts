import type { WalletEntry, WalletFilter, WalletPage } from '@/api/wallet';
import { oldestOf } from '@/ui/useReplies';
import { dayLabel } from '../labels';

/** The operations under a filter, as far as they have been asked for. */
export interface History {
  filter: WalletFilter;
  /** The filter that the entries were found with: while a new one loads, those of the old one stay in view. */
  entriesOf: WalletFilter;
  entries: WalletEntry[];
  nextBefore: string | null;
  /** When the oldest of its pages was stored, where the line was dead; null when all of it is what the service says. */
  copiedAt: string | null;
  busy: boolean;
  failed: boolean;
}

export const emptyHistory = (filter: WalletFilter): History => ({
  filter,
  entriesOf: filter,
  entries: [],
  nextBefore: null,
  copiedAt: null,
  busy: true,
  failed: false,
});

/** With the page that has come; `before` was its cursor, and none for a first page. */
export function addPage(
  history: History,
  before: string | null,
  page: (WalletPage & { cachedAt?: string }) | null,
): History {
  const { filter, entries, entriesOf, copiedAt } = history;
  if (page) {
    return {
      filter,
      entriesOf: filter,
      entries: before ? [...entries, ...page.entries] : page.entries,
      nextBefore: page.nextBefore || null,
      copiedAt: oldestOf([before && copiedAt, page.cachedAt]),
      busy: false,
      failed: false,
    };
  }
  const failed = { ...history, busy: false, failed: true };
  // What belongs to another filter would pass for what was asked, and "more" would mix both.
  return entriesOf === filter ? failed : { ...emptyHistory(filter), busy: false, failed: true };
}

export interface Day {
  label: string;
  entries: WalletEntry[];
}

export function groupByDay(entries: readonly WalletEntry[], isEnglish: boolean): Day[] {
  const days: Day[] = [];
  for (const entry of entries) {
    const label = dayLabel(entry.date, isEnglish);
    const last = days.at(-1);
    if (last?.label === label) last.entries.push(entry);
    else days.push({ label, entries: [entry] });
  }
  return days;
}
