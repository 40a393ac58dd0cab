import { type ApiResult, directAuthorizedFetch } from './client';

/** What the user may do in a business. */
export const getMyPermissions = (
  businessId: string,
): Promise<ApiResult<{ isOwner: boolean; permissions: string[] }>> =>
  directAuthorizedFetch(`/businesses/${encodeURIComponent(businessId)}/my-permissions`, { method: 'GET' });

export interface ServerProfile {
  first_name?: string | null;
  last_name?: string | null;
  city?: string | null;
  photo_uri?: string | null;
}

/** What the service knows about the signed-in user. */
export const fetchMyProfile = (): Promise<ApiResult<{ user?: ServerProfile | null }>> =>
  directAuthorizedFetch('/me/profile', { method: 'GET' });

/** Where the service can send this phone's notifications. */
export const savePushToken = (token: string): Promise<ApiResult> =>
  directAuthorizedFetch('/me/push-token', { method: 'POST', body: { token } });

/** The smallest margin that the fair price keeps. */
export const getPrixJusteMinMarginRate = (): Promise<ApiResult<{ minMarginRate: number }>> =>
  directAuthorizedFetch('/settings/prix-juste', { method: 'GET' });
