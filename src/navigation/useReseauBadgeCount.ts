import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { getUnreadMessagesCount } from '@/api/conversations';
import { getMyEconomicOpportunities } from '@/api/economy';
import { useLatestAnswer } from '@/ui/showAnswer';
import { useTicks } from '@/ui/useTicks';

const PERIOD_MS = 15_000;

/** How much waits for the user on the network; what the server doesn't tell counts nothing. */
export function useReseauBadgeCount(): number {
  const [count, setCount] = useState(0);
  const show = useLatestAnswer();
  const refresh = async () => {
    const counted = countNews();
    show(counted, setCount);
    await counted;
  };
  // Whoever comes back may just have read what an earlier answer still counts.
  const isFocused = useIsFocused();
  const refreshNow = useEffectEvent(refresh);
  useEffect(() => {
    if (isFocused) refreshNow();
  }, [isFocused]);
  useTicks(PERIOD_MS, refresh);
  return count;
}

async function countNews(): Promise<number> {
  const [opportunities, messages] = await Promise.all([
    getMyEconomicOpportunities('DETECTED'),
    getUnreadMessagesCount(),
  ]);
  return (opportunities.data?.length ?? 0) + (messages.data?.unread ?? 0);
}
