import type { ConversationSummary } from '@/api/conversations';

export interface ConversationFilters {
  search: string;
  unreadOnly: boolean;
}

/** What the list shows. Accents count: a name is looked for as it is written. */
export function filterConversations(
  conversations: readonly ConversationSummary[],
  { search, unreadOnly }: ConversationFilters,
): readonly ConversationSummary[] {
  const query = search.trim().toLowerCase();
  if (!query && !unreadOnly) return conversations;
  return conversations.filter(
    ({ otherName, lastMessage, unreadCount }) =>
      (!unreadOnly || unreadCount > 0) &&
      [otherName, lastMessage].some((text) => (text ?? '').toLowerCase().includes(query)),
  );
}

export const countUnread = (conversations: readonly ConversationSummary[]): number =>
  conversations.filter(({ unreadCount }) => unreadCount > 0).length;

/** The colours of somebody without a photo: the same wherever the name stands in the list. */
export function avatarIndexOf(name: string): number {
  let hash = 0;
  for (const unit of (name || '?').split('')) hash = (Math.imul(hash, 31) + unit.charCodeAt(0)) >>> 0;
  return hash % 3;
}
