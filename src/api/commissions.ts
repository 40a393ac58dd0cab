import { type ApiResult, directAuthorizedFetch } from './client';

/** What a business pays to those who recommend it. */
export interface CommissionProgram {
  id: string;
  /** Who runs it. */
  business_id: string;
  /** A fraction of the price. */
  commission_rate: number;
  status: string;
}

/** The programs in which the user takes part, or the business given. */
export const getMyCommissionPrograms = (
  identityId?: string,
): Promise<ApiResult<{ programs: CommissionProgram[] }>> =>
  directAuthorizedFetch(`/me/commission-programs${identityId ? `?identityId=${identityId}` : ''}`, {
    method: 'GET',
  });

/** A link by which a sale of these articles counts for whoever recommended them. */
export const createCommissionProgramLink = (
  programId: string,
  items: { articleId: string; quantity: number }[],
  identityId?: string,
): Promise<ApiResult<{ linkToken: string }>> =>
  directAuthorizedFetch(`/commission-programs/${encodeURIComponent(programId)}/links`, {
    method: 'POST',
    body: { items, identityId },
  });
