import type { getUnreadMessagesCount, lookupIdentityByPhone, resolveCountryCode } from '@/api/network';
import { findAccount, getUserRow } from '../accounts/accounts';
import type { Family } from '../family';
import { findCountry } from './countries';

/** Trade with other businesses: so far, a quiet place. */
export const network: Family = {
  addPaths({ signedIn }, db) {
    signedIn.get<typeof getUnreadMessagesCount>('/network/me/unread-messages-count', () => ({ unread: 0 }));

    signedIn.get<typeof lookupIdentityByPhone>('/network/identities/lookup-by-phone', ({ userId, query }) => {
      const account = findAccount(db, 'phone_number', query('phone'));
      const user = account && getUserRow(db, account.user_id, userId);
      if (!user) return { found: false };
      const name = [user.first_name, user.last_name].filter(Boolean).join(' ') || null;
      return { found: true, id: account.user_id, name, photoUri: user.photo_uri ?? null };
    });

    signedIn.post<typeof resolveCountryCode>('/geocode/country', ({ body: { latitude, longitude } }) => ({
      countryCode: findCountry(latitude, longitude),
    }));
  },
};
