import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef } from 'react';
import { getLastUnreadCount, listConversations, onUnreadCounted } from '@/services/network/conversations';
import { useCachedLoad } from '@/ui/useCachedLoad';

/**
 * The conversations of one identity, or of all that the user has. The badge isn't shown over an open list, so what it
 * would tell comes into the list. Only its count is asked for all the time: the list may hold a picture for each row.
 */
export function useConversations(identityId: string | undefined, isReady: boolean) {
  const isFocused = useIsFocused();
  /** What the badge counted when the list was asked for; null when that has brought only a copy. */
  const countThen = useRef<number | null>(null);
  const running = useRef(0);
  const conversations = useCachedLoad(`conversations:${identityId ?? 'all'}`, async () => {
    if (!isReady) return [];
    const count = getLastUnreadCount();
    running.current += 1;
    const { items, isCopy } = await listConversations(identityId).finally(() => {
      running.current -= 1;
    });
    countThen.current = isCopy ? null : count;
    return items;
  });
  const follow = useEffectEvent((count: number) => {
    if (isReady && isFocused && running.current === 0 && count !== countThen.current)
      void conversations.reload();
  });
  useEffect(() => onUnreadCounted((count) => follow(count)), []);
  return conversations;
}
