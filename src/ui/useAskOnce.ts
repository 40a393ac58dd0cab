import { useEffect, useState } from 'react';
import type { ApiResult } from '@/api/client';
import { type Answer, askOnce, attend, newVisit, type Wish } from '@/api/once';

/**
 * `askOnce` for a screen that shows how it ended: whoever has left before, and presses again on the next visit, means the
 * same. Where the result is there to be seen anyway, as in a conversation, `askOnce` itself is right.
 */
export function useAskOnce() {
  const [visit] = useState(newVisit);
  useEffect(() => attend(visit), [visit]);
  return <Data>(wish: Wish, send: (key: string) => Promise<ApiResult<Data>>): Promise<Answer<Data>> =>
    askOnce(wish, send, visit);
}
