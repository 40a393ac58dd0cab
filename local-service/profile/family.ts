/*
 * Joins the tables, demo data and paths of the team and of work into one family, and answers for
 * the businesses themselves: their list, the caller's rights, and the opening and closing of the
 * online shop. A path that names a business opens it with `openBusiness` first, and those that
 * change the shop also ask for `BOUTIQUE_GERER`. Activation keeps a slug that exists or lets
 * `chooseSlug` find a free one, then stores it with the active flag.
 */
import type { activateBoutique, deactivateBoutique } from '@/api/shop';
import type { getMyPermissions } from '@/api/team';
import type { ServerBusiness } from '@/sync/myBusinesses';
import { getGrants, listBusinessIds, openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import type { Family } from '../family';
import { changeRecord } from '../records';
import { addTeamDemo } from './demo';
import { addTeamPaths, createTeamTables } from './team';
import { addWorkPaths, createWorkTables } from './work';

/** Businesses, their people and the rights in them. */
export const profile: Family = {
  createTables(db) {
    createTeamTables(db);
    createWorkTables(db);
  },
  addDemo: addTeamDemo,
  addPaths(paths, db) {
    addTeamPaths(paths, db);
    addWorkPaths(paths, db);
    const { signedIn } = paths;
    signedIn.get<{ businesses: ServerBusiness[] }>('/businesses/mine', ({ userId }) => ({
      businesses: listBusinesses(db, userId),
    }));

    signedIn.get<typeof getMyPermissions>('/businesses/:businessId/my-permissions', ({ userId, param }) => {
      const { business, isOwner } = openBusiness(db, userId, param('businessId'));
      return { isOwner, permissions: isOwner ? [] : getGrants(db, business.id, userId) };
    });

    signedIn.post<typeof activateBoutique>('/businesses/:businessId/boutique/activate', (call) => {
      const { business } = openBusiness(db, call.userId, call.param('businessId'), 'BOUTIQUE_GERER');
      // A shop that opens again keeps its slug, so its address still works. Choosing anew would
      // find the old one taken by the shop itself and add a number.
      const slug = business.boutique_slug || chooseSlug(db, business.business_name);
      changeRecord(db, 'BUSINESS', business.id, { boutique_active: 1, boutique_slug: slug });
      return { slug };
    });

    signedIn.post<typeof deactivateBoutique>('/businesses/:businessId/boutique/deactivate', (call) => {
      const { business } = openBusiness(db, call.userId, call.param('businessId'), 'BOUTIQUE_GERER');
      // The slug stays in the record for the next activation.
      changeRecord(db, 'BUSINESS', business.id, { boutique_active: 0 });
    });
  },
};

/** The shop's place in its address, such as chez-awa: nobody else has it. */
function chooseSlug(db: ServiceDatabase, name: string): string {
  // NFD splits an accented letter into the letter and its mark, and the marks are then removed:
  // "Épicerie d'Été" gives `epicerie`, `d`, `ete`, and so `epicerie-d-ete`. Without the split, the
  // accented letters would break the words apart.
  const words = name
    .normalize('NFD')
    .toLowerCase()
    .replace(/[\u0300-\u036f]/g, '')
    .match(/[a-z0-9]+/g);
  // A name without any Latin letter or digit matches nothing and becomes `boutique`.
  const wanted = words?.join('-') ?? 'boutique';
  const isTaken = db.prepare(
    `SELECT 1 FROM records WHERE type = 'BUSINESS' AND body ->> 'boutique_slug' = ?`,
  );
  let slug = wanted;
  // The first shop has the plain slug and numbers start at 2: with `chez-awa` and `chez-awa-2`
  // taken, the next is `chez-awa-3`. The search and the later write share the transaction of the
  // POST.
  for (let count = 2; isTaken.get(slug); count++) slug = `${wanted}-${count}`;
  return slug;
}

/** The businesses that the user may open, each with the user's membership. */
function listBusinesses(db: ServiceDatabase, userId: string) {
  return listBusinessIds(db, userId).map((id) => {
    const { business, membership } = openBusiness(db, userId, id);
    return {
      ...business,
      membership_id: membership?.id,
      membership_role: membership?.role,
      membership_status: membership?.status,
    };
  });
}
