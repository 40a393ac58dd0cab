import { loadSession } from '@/api/sessionStorage';
import { getSignedInUser } from '@/services/accounts/users';

// The service takes a record only from somebody who may write it. What another person has left unsent on this phone
// waits until they, or a colleague, sign in here.

/** The signed-in person's id on this phone, or null. */
export async function findSender(): Promise<string | null> {
  const session = await loadSession();
  const user = session && (await getSignedInUser(session));
  return user?.id ?? null;
}

/** Begins a statement that uses `IS_SENDERS`; its value is the sender. */
export const WITH_SENDER = 'WITH sender (id) AS (SELECT ?)';

/** Which queue entries the sender may send. The plus sign keeps SQLite on the index by status. */
export const IS_SENDERS = `((SELECT id FROM sender) IS NULL OR +business_id IN (
  SELECT id FROM sender
  UNION SELECT business_id FROM business_users WHERE user_id = (SELECT id FROM sender) AND status = 'ACTIVE'
  UNION SELECT id FROM businesses WHERE owner_user_id = (SELECT id FROM sender)))`;

/** Those of businesses that the sender was removed from: the service takes them from nobody who signs in as that person. */
export const IS_LEFT_BEHIND = `(NOT ${IS_SENDERS} AND +business_id IN (
  SELECT business_id FROM business_users WHERE user_id = (SELECT id FROM sender) AND status = 'INACTIVE'))`;
