import type { getUnreadMessagesCount, resolveCountryCode } from '@/api/network';
import type { Family } from '../family';
import { findCountry } from './countries';

/** Trade with other businesses: so far, a quiet place. */
export const network: Family = {
  addPaths({ signedIn }) {
    signedIn.get<typeof getUnreadMessagesCount>('/network/me/unread-messages-count', () => ({ unread: 0 }));

    signedIn.post<typeof resolveCountryCode>('/geocode/country', ({ body: { latitude, longitude } }) => ({
      countryCode: findCountry(latitude, longitude),
    }));
  },
};
