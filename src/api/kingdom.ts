import { type ApiResult, post, read } from './client';

// People and businesses join the service by somebody's referral code, and so become part of that person's kingdom.
// An identity is a person, by the user's id, or a business, by its own.

export interface ReferralCode {
  hasCode: boolean;
  code: string | null;
}

export const getReferralCode = () => read<ReferralCode>('/me/referral-code', ['hasCode']);

/** Available is what nobody holds: the code of somebody who could be named as a sponsor is not. */
export const checkReferralCodeAvailable = (code: string) =>
  read<{ available: boolean }>(`/referral-code/${encodeURIComponent(code)}/check`, ['available']);

/** Without a sponsor's code the service itself becomes the sponsor. */
export const createReferralCode = (code: string, sponsorCode?: string): Promise<ApiResult> =>
  post('/me/referral-code', { code, sponsorCode });

/** Names who recommended the service to the business. */
export const applyReferralCode = (businessId: string, code: string): Promise<ApiResult> =>
  post(`/businesses/${encodeURIComponent(businessId)}/apply-referral`, { code });

/** Who sponsored the user, and the names of those whom the user sponsored. */
export const getMyPedigree = () =>
  read<{ sponsorName: string | null; godchildren: { identityId: string; name: string }[] }>('/me/pedigree', [
    'godchildren',
  ]);

interface PedigreeIdentity {
  photoUri: string | null;
  isActive: boolean;
  sourceType: 'USER' | 'BUSINESS';
  /** Francs earned through this identity. */
  commissionGenerated: number;
}

export interface PedigreeChild extends PedigreeIdentity {
  identityId: string;
  name: string;
  /** How many it has sponsored itself. */
  godchildCount: number;
}

/** One identity of the tree, with those whom it has sponsored. */
export interface PedigreeNode extends PedigreeIdentity {
  displayName: string;
  /** Of a business, in francs. */
  salesGenerated: number | null;
  isCertified: boolean;
  children: PedigreeChild[];
}

export const getPedigreeNode = (identityId: string) =>
  read<PedigreeNode>(`/identities/${encodeURIComponent(identityId)}/pedigree-node`, ['children']);

export interface NetworkStats {
  totalNetworkSize: number;
  totalActive: number;
  commissionThisMonth: number;
}

export const getNetworkStats = (identityId: string) =>
  read<NetworkStats>(`/identities/${encodeURIComponent(identityId)}/network-stats`, ['totalNetworkSize']);

/** Amounts in francs. */
export interface RoyaumeOverview {
  userCount: number;
  businessCount: number;
  activeBusinessCount: number;
  inactiveBusinessCount: number;
  salesGenerated: number;
  networkPurchases: number;
  commissionsGenerated: { purchase: number; program: number; total: number };
}

export const getRoyaumeOverview = () => read<RoyaumeOverview>('/me/royaume/overview', ['userCount']);

/** Any other text is an active member. */
export type RoyaumeMemberState = 'NEW' | 'SLOWING' | 'INACTIVE' | (string & {});

export interface RoyaumeMember {
  businessId: string;
  businessName: string;
  state: RoyaumeMemberState;
  salesTotal: number;
  /** When it joined. */
  createdAt: string;
}

/** A direct referral with everybody who came in through it. */
export interface RoyaumeBranch {
  rootIdentityId: string;
  name: string;
  businessCount: number;
  /** Those of them that joined this month. */
  newBusinessCount: number;
  trend: 'PROGRESSING' | 'SLOWING' | 'INACTIVE' | (string & {});
}

export interface RoyaumeMembers {
  businesses: RoyaumeMember[];
  branches: RoyaumeBranch[];
}

export const getRoyaumeMembers = () => read<RoyaumeMembers>('/me/royaume/members', ['businesses']);

/** Amounts in francs. */
export interface RoyaumeBusinessProfile {
  businessName: string;
  businessType: string;
  city: string | null;
  logoUri: string | null;
  certificationStatus: string;
  salesGenerated: number;
  salesCount: number;
  salesLast30Days?: number;
  salesPrevious30Days?: number;
  commissionForMe?: number;
  isDirectGodchild: boolean;
  /** When it joined the user's kingdom. */
  joinedRoyaumeAt: string | null;
  memberSince: string;
  ownerUserId: string | null;
}

export const getRoyaumeBusinessProfile = (memberId: string) =>
  read<RoyaumeBusinessProfile>(`/royaume/members/${encodeURIComponent(memberId)}/business-profile`, [
    'businessName',
    'memberSince',
  ]);

/** Ends the sponsorship of a business that the user sponsored. */
export const disownGodchild = (memberId: string): Promise<ApiResult> =>
  post(`/royaume/godchildren/${encodeURIComponent(memberId)}/disown`);

/** What the user has received as commissions and refunds, in francs. */
export interface ReferralBalance {
  accruedBalance?: number;
  purchaseBalance?: number;
  programBalance?: number;
  refundBalance?: number;
}

export const getReferralBalance = () => read<ReferralBalance>('/me/referral-balance', 'anything');

export interface NetworkPurchase {
  id: string;
  buyerName: string;
  businessName: string | null;
  transactionAmount: number;
  /** The user's part. */
  commissionAmount: number;
  createdAt: string;
}

export const getNetworkPurchases = () =>
  read<{ purchases: NetworkPurchase[] }>('/me/network-purchases', ['purchases']);
