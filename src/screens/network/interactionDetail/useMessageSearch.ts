import { useState } from 'react';
import type { InteractionMessage } from '@/api/conversations';
import { findMatches } from './messages';

export type MessageSearch = ReturnType<typeof useMessageSearch>;

/** Finds messages by their text, those included that arrive meanwhile. */
export function useMessageSearch(messages: readonly InteractionMessage[]) {
  const [{ isOpen, query, current: chosen }, setSearch] = useState({ isOpen: false, query: '', current: 0 });
  const matches = findMatches(messages, query);
  const current = Math.min(chosen, Math.max(0, matches.length - 1));
  const goTo = (next: number) =>
    setSearch((search) => ({ ...search, current: (next + matches.length) % matches.length }));
  return {
    isOpen,
    query,
    /** How many messages match, and the place of the current one among them. */
    count: matches.length,
    current,
    currentId: matches[current] ?? null,
    open: () => setSearch((search) => ({ ...search, isOpen: true })),
    close: () => setSearch({ isOpen: false, query: '', current: 0 }),
    setQuery: (text: string) => setSearch({ isOpen: true, query: text, current: 0 }),
    goToPrevious: () => goTo(current - 1),
    goToNext: () => goTo(current + 1),
  };
}
