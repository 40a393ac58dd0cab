import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { countUnreadMessages } from '@/services/network/conversations';
import { useLatestAnswer } from '@/ui/showAnswer';
import { useTicks } from '@/ui/useTicks';

const PERIOD_MS = 15_000;

/**
 * How many messages wait for the user, as the list behind the badge shows them.
 * Detected opportunities don't count: no way leads to them, so the badge would never go out again.
 */
export function useReseauBadgeCount(): number {
  const [count, setCount] = useState(0);
  const show = useLatestAnswer();
  const refresh = async () => {
    const counted = countUnreadMessages();
    show(counted, setCount);
    await counted;
  };
  // Whoever comes back may just have read what an earlier answer still counts.
  const isFocused = useIsFocused();
  const refreshNow = useEffectEvent(refresh);
  useEffect(() => {
    if (isFocused) void refreshNow();
  }, [isFocused]);
  useTicks(PERIOD_MS, refresh);
  return count;
}
