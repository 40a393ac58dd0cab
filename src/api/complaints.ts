import { type ApiResult, post, read } from './client';

/** The kind of order that a complaint is about. */
export type ComplaintSourceType = 'RESERVATION' | 'ORDER' | 'REQUEST';

/** In the order in which they are offered. */
export const COMPLAINT_REASONS = [
  'SERVICE_NON_REALISE',
  'RESERVATION_ANNULEE_PRO',
  'PROBLEME_REMBOURSEMENT',
  'COMPORTEMENT_INAPPROPRIE',
  'COMMANDE_NON_CONFORME',
  'PROBLEME_LIVRAISON',
  'DEMANDE_ABANDONNEE',
  'PAIEMENT_CONTESTE',
  'AUTRE',
] as const;
export type ComplaintReason = (typeof COMPLAINT_REASONS)[number];

export interface NewComplaint {
  /** The business complained about. */
  businessId: string;
  sourceType: ComplaintSourceType;
  /** The order. */
  sourceEntityId: string;
  reasonCategory: ComplaintReason;
  reasonDetail?: string;
  plaintiffIdentityId: string;
}

/** The `key` of `askOnce`: sent again with the same one, it stays one complaint. */
export const createComplaint = (complaint: NewComplaint, key: string): Promise<ApiResult> =>
  post('/complaints', complaint, key);

export interface Complaint {
  id: string;
  reasonCategory: ComplaintReason;
  status: 'OUVERTE' | 'EN_COURS' | 'RESOLUE';
  /** Of the business complained about. */
  businessName: string;
  createdAt: string;
  reasonDetail: string | null;
}

/** What an identity has complained about. */
export const getMyComplaints = (identityId: string): Promise<ApiResult<{ complaints: Complaint[] }>> =>
  read(`/complaints/mine?identityId=${encodeURIComponent(identityId)}`, ['complaints']);

/** "NONE" unless the identity is under watch itself. */
export const getTrustStatus = (identityId: string): Promise<ApiResult<{ trustLevel: string }>> =>
  read(`/identities/${encodeURIComponent(identityId)}/trust-status`, ['trustLevel']);
