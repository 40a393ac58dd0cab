/*
 * Answers three read-only requests about businesses as a Hono app of its own. Each handler first
 * takes the user from `signedIn`, and the two that name a business then pass its id through
 * `openBusiness` before they reply. The list collects ids in SQL and opens each one again, so that
 * it carries the same membership that the other paths work with.
 */
import { Hono } from 'hono';
import { getGrants, openBusiness, signedIn } from '../access';
import type { ServiceDatabase } from '../database';
import { findRecord, type RecordRow } from '../records';

/** The businesses of the signed-in user and the rights in them. */
export function businessPaths(db: ServiceDatabase): Hono {
  const paths = new Hono();

  paths.get('/mine', (c) => {
    const { userId } = signedIn(db, c);
    return c.json({ success: true, businesses: listBusinesses(db, userId) });
  });

  paths.get('/:id/my-permissions', (c) => {
    const { userId } = signedIn(db, c);
    const { business, isOwner } = openBusiness(db, userId, c.req.param('id'));
    // An owner gets an empty list together with `isOwner: true`, so the list must be read with
    // that flag and not alone.
    return c.json({ isOwner, permissions: isOwner ? [] : getGrants(db, business.id, userId) });
  });

  paths.get('/:id/balance', (c) => {
    const { userId } = signedIn(db, c);
    // The result is not used: the call stands here so that a refusal comes before the balance.
    openBusiness(db, userId, c.req.param('id'));
    return c.json({ balance: 0 });
  });

  return paths;
}

/** The businesses that the user may open, each with the user's membership. */
function listBusinesses(db: ServiceDatabase, userId: string): RecordRow[] {
  // `UNION` drops duplicates, so an owner who is also an active member has the business once.
  const ids = db
    .prepare<object, { id: string }>(
      `SELECT id FROM records WHERE type = 'BUSINESS' AND json_extract(body, '$.owner_user_id') = @userId
       UNION
       SELECT owner_id FROM records WHERE type = 'BUSINESS_USER'
         AND json_extract(body, '$.user_id') = @userId AND json_extract(body, '$.status') = 'ACTIVE'`,
    )
    .all({ userId });
  // A membership can name a business that has no record here, so such ids go before `openBusiness`
  // is asked.
  return ids
    .filter(({ id }) => findRecord(db, 'BUSINESS', id))
    .map(({ id }) => {
      const { business, membership } = openBusiness(db, userId, id);
      return {
        ...business,
        membership_id: membership?.id,
        membership_role: membership?.role,
        membership_status: membership?.status,
      };
    });
}
