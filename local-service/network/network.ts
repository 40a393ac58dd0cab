/*
 * Answers a signed-in person: the unread count is a constant 0 and the opportunities an empty
 * list, while a phone number is looked up among the accounts.
 */
import { Hono } from 'hono';
import type { IdentityLookup } from '@/api/network';
import { signedIn } from '../access';
import { findAccount, getUserRow } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';

/** Trade with other businesses: so far, a quiet place. */
export function networkPaths(db: ServiceDatabase): Hono {
  const paths = new Hono();

  paths.get('/me/unread-messages-count', (c) => {
    signedIn(db, c);
    return c.json({ unread: 0 });
  });

  paths.get('/opportunities', (c) => {
    signedIn(db, c);
    return c.json([]);
  });

  paths.get('/identities/lookup-by-phone', (c) => {
    const { userId } = signedIn(db, c);
    return c.json<IdentityLookup>(lookUp(db, c.req.query('phone') ?? '', userId));
  });

  return paths;
}

function lookUp(db: ServiceDatabase, phoneNumber: string, readerId: string): IdentityLookup {
  const account = findAccount(db, 'phone_number', phoneNumber);
  // No account, or no row for this reader, gives the same reply: not found.
  const user = account && getUserRow(db, account.user_id, readerId);
  if (!user) return { found: false };
  // A missing first or last name leaves no stray space, and two missing ones give null.
  const name = [user.first_name, user.last_name].filter(Boolean).join(' ') || null;
  return { found: true, id: account.user_id, name, photoUri: (user.photo_uri as string | null) ?? null };
}
