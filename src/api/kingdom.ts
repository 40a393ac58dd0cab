import { type ApiResult, directAuthorizedFetch } from './client';

/** Names who recommended the service to the business. */
export const applyReferralCode = (businessId: string, code: string): Promise<ApiResult> =>
  directAuthorizedFetch(`/businesses/${encodeURIComponent(businessId)}/apply-referral`, {
    method: 'POST',
    body: { code },
  });
