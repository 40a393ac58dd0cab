import {
  getMyPedigree,
  getNetworkStats,
  getReferralBalance,
  getRoyaumeMembers,
  getRoyaumeOverview,
  type NetworkStats,
  type ReferralBalance,
  type RoyaumeMembers,
  type RoyaumeOverview,
} from '@/api/kingdom';
import { oldestOf, useReplies } from '@/ui/useReplies';
import { useReferralCode } from '../useReferralCode';

/** What could be read of it, now or the last time. */
export interface Kingdom {
  code: string | null;
  /** The service itself sponsors whom nobody else brought in. */
  sponsorName: string;
  stats?: NetworkStats;
  overview?: RoyaumeOverview;
  members?: RoyaumeMembers;
  balance?: ReferralBalance;
  /** Not all of it is what the service says now. */
  isStale: boolean;
  /** When the oldest of it was read. */
  readAt: string | null;
}

export function useKingdom(userId: string) {
  const { own, ...ofCode } = useReferralCode();
  const { replies, ...state } = useReplies(`royaume:${userId}`, {
    stats: () => getNetworkStats(userId),
    overview: getRoyaumeOverview,
    members: getRoyaumeMembers,
    pedigree: getMyPedigree,
    balance: getReferralBalance,
  });
  const { pedigree, ...figures } = replies;
  const hasFigures = Object.values(figures).some(Boolean);
  const kingdom: Kingdom | null = hasFigures
    ? {
        ...figures,
        code: own?.code ?? null,
        sponsorName: pedigree ? (pedigree.sponsorName ?? 'SORIMO') : '–',
        isStale: ofCode.isStale || state.isStale,
        readAt: oldestOf([ofCode.readAt, state.readAt]),
      }
    : null;
  return {
    kingdom,
    hasNoCode: own?.hasCode === false,
    loading: ofCode.loading || state.loading,
  };
}
