import { type ApiResult, authorizedFetch, directAuthorizedFetch } from './client';

/** How many messages of all of the user's conversations are unread. */
export const getUnreadMessagesCount = (): Promise<ApiResult<{ unread: number }>> =>
  authorizedFetch('/me/unread-messages-count', { method: 'GET' });

/** The country of a place on the map. */
export const resolveCountryCode = (
  latitude: number,
  longitude: number,
): Promise<ApiResult<{ countryCode: string | null }>> =>
  directAuthorizedFetch('/geocode/country', { method: 'POST', body: { latitude, longitude } });
