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

/** Begins a statement that uses one of the conditions below; its value is the sender. */
export const WITH_SENDER = 'WITH sender (id) AS (SELECT ?)';

/** Which queue entries are of where the sender works. The plus sign keeps SQLite on the index by status. */
export const IS_SENDERS = `((SELECT id FROM sender) IS NULL OR +business_id IN (
  SELECT id FROM sender
  UNION SELECT business_id FROM business_users WHERE user_id = (SELECT id FROM sender) AND status = 'ACTIVE'
  UNION SELECT id FROM businesses WHERE owner_user_id = (SELECT id FROM sender)))`;

/** Those of businesses that the sender was removed from. */
export const IS_LEFT_BEHIND = `(NOT ${IS_SENDERS} AND +business_id IN (
  SELECT business_id FROM business_users WHERE user_id = (SELECT id FROM sender) AND status = 'INACTIVE'))`;

/**
 * What somebody recorded before they were removed still belongs into the books. A change of what others know does not
 * leave: it would take back what they have written since. Of a sale nothing ever changes but that it is cancelled.
 */
const IS_LATE_WORK = `(${IS_LEFT_BEHIND} AND (entity_type = 'SALE'
  OR operation_type = 'CREATE' AND entity_type NOT IN ('BUSINESS', 'OPPORTUNITY', 'OPPORTUNITY_ITEM')))`;

/** Which queue entries the sender may send. */
export const MAY_LEAVE = `(${IS_SENDERS} OR ${IS_LATE_WORK})`;
