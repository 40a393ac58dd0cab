import type { ConversationSummary } from '@/api/conversations';
import { useReseauIdentity } from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import type { TagProps } from '@/ui/tags';

export type SideTags = Pick<TagProps, 'label' | 'tone'>[];

/** In a list of all the user's conversations: on whose side one is, unless it is the open business. */
export function useSideTags(): (conversation: ConversationSummary) => SideTags {
  const { businessId } = useSession();
  const { availableIdentities } = useReseauIdentity();
  return ({ myIdentityId }) => {
    const side = availableIdentities.find(({ id }) => id === myIdentityId && id !== businessId);
    return side ? [{ label: side.name, tone: 'grey' }] : [];
  };
}
