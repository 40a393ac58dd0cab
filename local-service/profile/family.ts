import type { getMyPermissions } from '@/api/team';
import type { ServerBusiness } from '@/sync/pull';
import { getGrants, openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import type { Family } from '../family';
import { findRecord } from '../records';
import { refuse } from '../refusals';

/** Businesses, their people and the rights in them. */
export const profile: Family = {
  addPaths({ anyone, signedIn }, db) {
    signedIn.get<{ businesses: ServerBusiness[] }>('/businesses/mine', ({ userId }) => ({
      businesses: listBusinesses(db, userId),
    }));

    signedIn.get<typeof getMyPermissions>('/businesses/:businessId/my-permissions', ({ userId, param }) => {
      const { business, isOwner } = openBusiness(db, userId, param('businessId'));
      return { isOwner, permissions: isOwner ? [] : getGrants(db, business.id, userId) };
    });

    anyone.get<object>('/certification/:businessId/status', ({ param }) => {
      const business = findRecord(db, 'BUSINESS', param('businessId'))?.row;
      if (!business) throw refuse(404, 'Commerce introuvable.');
      return {
        certificationStatus: business.certification_status ?? 'NONE',
        certificationReviewedAt: business.certification_reviewed_at ?? null,
      };
    });
  },
};

/** The businesses that the user may open, each with the user's membership. */
function listBusinesses(db: ServiceDatabase, userId: string) {
  const ids = db
    .prepare<object, { id: string }>(
      `SELECT id FROM records WHERE type = 'BUSINESS' AND json_extract(body, '$.owner_user_id') = @userId
       UNION
       SELECT owner_id FROM records WHERE type = 'BUSINESS_USER'
         AND json_extract(body, '$.user_id') = @userId AND json_extract(body, '$.status') = 'ACTIVE'`,
    )
    .all({ userId });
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
