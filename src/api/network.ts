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

/** Who signs in with a phone number. */
export type IdentityLookup =
  { found: false } | { found: true; id: string; name: string | null; photoUri: string | null };

/** The name that the asker has for the number helps the server to tell people apart. */
export const lookupIdentityByPhone = (
  phoneNumber: string,
  hintName?: string,
): Promise<ApiResult<IdentityLookup>> => {
  const hint = hintName ? `&hintName=${encodeURIComponent(hintName)}` : '';
  return authorizedFetch(`/identities/lookup-by-phone?phone=${encodeURIComponent(phoneNumber)}${hint}`, {
    method: 'GET',
  });
};
