import type { EconomicCapability } from './capacities';
import { type ApiResult, network, post, read } from './client';

/** The country of a place on the map. */
export const resolveCountryCode = (
  latitude: number,
  longitude: number,
): Promise<ApiResult<{ countryCode: string | null }>> => post('/geocode/country', { latitude, longitude });

export interface PlaceSearchResult {
  label: string;
  latitude: number;
  longitude: number;
}

/** Places by their name, the ones near a position first. */
export const searchPlaces = (
  text: string,
  near?: { latitude: number; longitude: number },
): Promise<ApiResult<{ results: PlaceSearchResult[] }>> =>
  read(
    `/geocode/search?q=${encodeURIComponent(text)}${near ? `&lat=${near.latitude}&lon=${near.longitude}` : ''}`,
  );

/** Who signs in with a phone number. */
export type IdentityLookup =
  { found: false } | { found: true; id: string; name: string | null; photoUri: string | null };

/** The name that the asker has for the number helps the server to tell people apart. */
export const lookupIdentityByPhone = (
  phoneNumber: string,
  hintName?: string,
): Promise<ApiResult<IdentityLookup>> => {
  const hint = hintName ? `&hintName=${encodeURIComponent(hintName)}` : '';
  return network.read(`/identities/lookup-by-phone?phone=${encodeURIComponent(phoneNumber)}${hint}`);
};

/** What everybody may see of a person or a business. */
export interface PublicProfile {
  displayName: string | null;
  sourceType: 'BUSINESS' | 'USER';
  photoUri: string | null;
  phoneNumber: string | null;
  publishedCapacities: Pick<EconomicCapability, 'id' | 'name' | 'description' | 'availability'>[];
}

export const getPublicProfile = (identityId: string): Promise<ApiResult<PublicProfile>> =>
  network.read(`/identities/${encodeURIComponent(identityId)}/public-profile`, 'anything');

/** Makes sure that the user takes part in the network as a person. */
export const ensureEconomicIdentity = (sourceId: string): Promise<ApiResult> =>
  network.post('/identities', { sourceId, sourceType: 'USER' });

export interface ContactMatch {
  /** Exactly as it was sent. */
  matchedPhoneNumber: string;
  userId: string;
  name: string;
}

/** Who of an address book uses the network. The numbers are in no other request, and in no log, file or cache. */
export const matchContacts = (phoneNumbers: string[]): Promise<ApiResult<{ matches: ContactMatch[] }>> =>
  post('/contacts/match', { phoneNumbers });
