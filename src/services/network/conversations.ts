import { type ConversationSummary, getMyConversations, loadStoredConversations } from '@/api/conversations';

/**
 * The conversations of one identity, or of all that the user has, latest first: as the service lists them, or as it last
 * did. One between two of the user's own is there for each of them.
 */
export async function listConversations(identityId?: string): Promise<ConversationSummary[]> {
  const { data } = await getMyConversations(identityId);
  return data?.items ?? (await loadStoredConversations(identityId)) ?? [];
}
