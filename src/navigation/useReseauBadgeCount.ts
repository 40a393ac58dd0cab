import { useEffect, useState } from 'react';
import { getUnreadMessagesCount } from '@/api/conversations';
import { getMyEconomicOpportunities } from '@/api/economy';

const PERIOD_MS = 15_000;

/** How much waits for the user on the network; what the server doesn't tell counts nothing. */
export function useReseauBadgeCount(): number {
  const [count, setCount] = useState(0);
  useEffect(() => {
    let mounted = true;
    const refresh = async () => {
      const [opportunities, messages] = await Promise.all([
        getMyEconomicOpportunities('DETECTED'),
        getUnreadMessagesCount(),
      ]);
      if (mounted) setCount((opportunities.data?.length ?? 0) + (messages.data?.unread ?? 0));
    };
    refresh();
    const timer = setInterval(refresh, PERIOD_MS);
    return () => {
      mounted = false;
      clearInterval(timer);
    };
  }, []);
  return count;
}
