import { useState } from 'react';
import { getReferralCode, type ReferralCode } from '@/api/kingdom';
import { useReplies } from '@/ui/useReplies';

/** The user's own referral code; without one they have no kingdom yet. All screens know of a new one at once. */
export function useReferralCode() {
  const { replies, reload, ...state } = useReplies('referralCode', { own: getReferralCode });
  const [created, setCreated] = useState<ReferralCode | null>(null);
  return {
    ...state,
    own: replies.own?.hasCode ? replies.own : (created ?? replies.own),
    keepCreated: (code: string) => {
      setCreated({ hasCode: true, code });
      void reload();
    },
  };
}
