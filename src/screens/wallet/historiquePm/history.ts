import type { WalletEntry, WalletFilter, WalletPage } from '@/api/wallet';
import { dayLabel } from '../labels';

/** The operations under a filter, as far as they have been asked for. */
export interface History {
  filter: WalletFilter;
  /** The filter that the entries were found with: while a new one loads, those of the old one stay in view. */
  entriesOf: WalletFilter;
  entries: WalletEntry[];
  nextBefore: string | null;
  busy: boolean;
  failed: boolean;
}

export const emptyHistory = (filter: WalletFilter): History => ({
  filter,
  entriesOf: filter,
  entries: [],
  nextBefore: null,
  busy: true,
  failed: false,
});

/** With the page that has come; `before` was its cursor, and none for a first page. */
export function addPage(history: History, before: string | null, page: WalletPage | null): History {
  const { filter, entries, entriesOf } = history;
  if (page) {
    return {
      filter,
      entriesOf: filter,
      entries: before ? [...entries, ...page.entries] : page.entries,
      nextBefore: page.nextBefore || null,
      busy: false,
      failed: false,
    };
  }
  const failed = { ...history, busy: false, failed: true };
  // What belongs to another filter would pass for what was asked, and "more" would mix both.
  return entriesOf === filter ? failed : { ...failed, entriesOf: filter, entries: [], nextBefore: null };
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
