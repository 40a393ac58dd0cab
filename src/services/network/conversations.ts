import { type ConversationSummary, getMyConversations, loadStoredConversations } from '@/api/conversations';

/** The conversations of one identity, latest first: as the service lists them, or as it last did. */
export async function listConversations(identityId: string): Promise<ConversationSummary[]> {
  const { data } = await getMyConversations(identityId);
  return data?.items ?? (await loadStoredConversations(identityId)) ?? [];
}
