import { useEffect, useState } from 'react';
import { getDepositStatus } from '@/api/wallet';

const FIRST_WAIT_MS = 3000;
const WAIT_MS = 4000;
const MOST_QUESTIONS = 45;

/**
 * What has become of a deposit. It is asked as long as the screen exists, also while the page of the card stands over
 * it; who leaves before finds the deposit among the pending operations.
 */
export function useDepositStatus(reference?: string): 'waiting' | 'done' | 'failed' {
  const [status, setStatus] = useState<'waiting' | 'done' | 'failed'>('waiting');
  useEffect(() => {
    if (!reference) return;
    let asked = 0;
    let timer = setTimeout(ask, FIRST_WAIT_MS);
    let isOpen = true;
    async function ask(): Promise<void> {
      asked += 1;
      const { data } = await getDepositStatus(reference!);
      if (!isOpen) return;
      if (data?.status === 'SUCCESSFUL') setStatus('done');
      else if (data?.status === 'FAILED') setStatus('failed');
      else if (asked < MOST_QUESTIONS) timer = setTimeout(ask, WAIT_MS);
    }
    return () => {
      isOpen = false;
      clearTimeout(timer);
    };
  }, [reference]);
  return status;
}
