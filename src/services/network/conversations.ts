import {
  type ConversationSummary,
  getMyConversations,
  getUnreadMessagesCount,
  loadStoredConversations,
} from '@/api/conversations';
import { textOf } from '@/api/replies';
import { newListeners } from '@/db/listeners';

export interface ConversationList {
  /** Latest first. One between two of the user's own identities is there for each of them. */
  items: ConversationSummary[];
  /** As the phone last received it: the service hasn't answered. */
  isCopy: boolean;
}

/** The conversations of one identity, or of all that the user has. */
export async function listConversations(identityId?: string): Promise<ConversationList> {
  const { data, offline } = await getMyConversations(identityId);
  const items = data?.items ?? (await loadStoredConversations(identityId)) ?? [];
  return { items: items.map(withTexts), isCopy: !data || offline === true };
}

/** The list searches and draws these: one that is no text would take all others with it. */
const withTexts = (conversation: ConversationSummary): ConversationSummary => ({
  ...conversation,
  otherName: textOf(conversation.otherName),
  lastMessage: textOf(conversation.lastMessage) || null,
});

const listeners = newListeners<number>();
let lastCount: number | null = null;

/** How many messages wait for the user, in all conversations; what the service doesn't tell is none. */
export async function countUnreadMessages(): Promise<number> {
  const { data, offline } = await getUnreadMessagesCount();
  if (data && !offline) {
    lastCount = data.unread;
    listeners.tell(data.unread);
  }
  return data?.unread ?? 0;
}

/** What the service last said when it was asked for that number; null before it has. */
export const getLastUnreadCount = (): number | null => lastCount;

/** Says each time what the service has counted, until the returned function is called. */
export const onUnreadCounted = listeners.add;
