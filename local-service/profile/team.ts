/*
 * Keeps a business's team, from its roles to the work people do. A role holds permission codes, a
 * position points to a role, an invitation offers a position to a phone number, and accepting it
 * begins an employment. At that moment the role's codes are copied to the member through
 * `setMember`, and access is decided by those copies. So whatever changes a role, or begins or
 * ends work, must update the member in the same step. The paths for managers start with
 * `openTeam`, and the `/me` paths find invitations through the caller's own number.
 */
import { randomUUID } from 'node:crypto';
import type {
  acceptInvitation,
  createJobPosition,
  createPermissionRole,
  declineInvitation,
  getEmployeeStats,
  getEmployees,
  getJobPositions,
  getPendingInvitations,
  getPermissionCatalog,
  getPermissionRoles,
  inviteEmployee,
  PermissionRole,
  updateEmployee,
  updateJobPosition,
  updatePermissionRole,
} from '@/api/team';
import type { BusinessUserRow } from '@/db/rows';
import { openBusiness, setGrants, setMember } from '../access';
import { findAccount, getUserRow, numbersLike } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import type { Paths, PersonalCall } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import { averageOf, listReviewsOfPerson } from '../shop/reviews';
import { PERMISSION_CATALOG } from './permissionCatalog';

/**
 * Can run at each start, since existing tables are left alone. The order of columns in
 * `job_positions` and `employments` matters: their rows are inserted by place, without column
 * names.
 */
export function createTeamTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS permission_roles (
      id TEXT PRIMARY KEY,
      business_id TEXT NOT NULL,
      name TEXT NOT NULL,
      permissions TEXT NOT NULL,
      version_number INTEGER NOT NULL DEFAULT 1
    );
    CREATE TABLE IF NOT EXISTS job_positions (
      id TEXT PRIMARY KEY,
      business_id TEXT NOT NULL,
      label TEXT NOT NULL,
      role_id TEXT
    );
    CREATE TABLE IF NOT EXISTS invitations (
      id TEXT PRIMARY KEY,
      business_id TEXT NOT NULL,
      phone_number TEXT NOT NULL,
      position_id TEXT NOT NULL,
      role TEXT NOT NULL,
      status TEXT NOT NULL DEFAULT 'PENDING'
    );
    CREATE TABLE IF NOT EXISTS employments (
      id TEXT PRIMARY KEY,
      business_id TEXT NOT NULL,
      user_id TEXT NOT NULL,
      position_label TEXT NOT NULL,
      role_id TEXT,
      membership_role TEXT NOT NULL,
      status TEXT NOT NULL DEFAULT 'ACTIVE',
      created_at TEXT NOT NULL,
      ended_at TEXT
    );
  `);
}

interface RoleRow extends Omit<PermissionRole, 'permissions'> {
  business_id: string;
  /** The codes as JSON. */
  permissions: string;
}

interface PositionRow {
  id: string;
  label: string;
  role_id: string | null;
}

/**
 * An invitation leaves `PENDING` once, for `ACCEPTED` or `DECLINED`. Its row stays afterwards, so
 * that a repeated answer can be recognised.
 */
interface InvitationRow {
  id: string;
  business_id: string;
  position_id: string;
  role: BusinessUserRow['role'];
  status: 'PENDING' | 'ACCEPTED' | 'DECLINED';
}

/**
 * One time of work. Label and role are copied from the position at hiring, so later changes to the
 * position don't alter it. `ended_at` is null while the work goes on.
 */
export interface EmploymentRow {
  id: string;
  business_id: string;
  user_id: string;
  position_label: string;
  role_id: string | null;
  membership_role: BusinessUserRow['role'];
  status: 'ACTIVE' | 'INACTIVE';
  created_at: string;
  ended_at: string | null;
}

/**
 * Both sets come from the catalog, so `readCodes` accepts exactly what the app is shown.
 */
const ownerOnly = new Set(PERMISSION_CATALOG.filter((entry) => entry.ownerOnly).map(({ code }) => code));
const known = new Set(PERMISSION_CATALOG.map(({ code }) => code));

/** Who works in a business, as what, and with which rights. */
export function addTeamPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  /** For those who manage the team. Gives the business's id. */
  const openTeam = ({ userId, param }: PersonalCall): string =>
    openBusiness(db, userId, param('businessId'), 'ACCES_GERER').business.id;

  signedIn.get<typeof getPermissionCatalog>('/permission-catalog', () => ({
    catalog: [...PERMISSION_CATALOG],
  }));

  // Ended employments are listed too, with their status: somebody who left and came back appears
  // twice under the same `user_id`, each time with another `id`.
  signedIn.get<typeof getEmployees>('/businesses/:businessId/employees', (call) => ({
    employees: listEmployments(db, 'business_id', openTeam(call)).map((employment) => {
      const user = getUserRow(db, employment.user_id, employment.user_id);
      // `findRole` throws for an unknown id, so an employment without a role must not reach it.
      const role = employment.role_id ? findRole(db, employment.business_id, employment.role_id) : null;
      return {
        id: employment.id,
        user_id: employment.user_id,
        first_name: user?.first_name ?? '',
        phone_number: user?.phone_number ?? '',
        photo_uri: user?.photo_uri ?? null,
        role_id: employment.role_id,
        role_name: role?.name ?? null,
        position_label_snapshot: employment.position_label,
        status: employment.status,
        created_at: employment.created_at,
      };
    }),
  }));

  signedIn.get<typeof getEmployeeStats>('/businesses/:businessId/employees/:userId/stats', (call) => {
    const businessId = openTeam(call);
    // `COUNT(DISTINCT …)` skips nulls: two sales to one customer and a third without a customer
    // give 3 sales and 1 client. An aggregate without grouping returns a row even when nothing
    // matches, hence the `!`.
    const { salesCount, clientsServed } = db
      .prepare<string[], { salesCount: number; clientsServed: number }>(
        `SELECT COUNT(*) AS salesCount, COUNT(DISTINCT body ->> 'customer_id') AS clientsServed
         FROM records WHERE owner_id = ? AND type = 'SALE'
           AND body ->> 'created_by_user_id' = ? AND body ->> 'sale_status' = 'ACTIVE'`,
      )
      .get(businessId, call.param('userId'))!;
    // These are the person's reviews from anywhere, so they are narrowed to this business before
    // the average is taken. Without a rating the reply has 0.
    const reviews = listReviewsOfPerson(db, call.param('userId'));
    const { reviewCount, averageRating } = averageOf(
      reviews.filter(({ business_id }) => business_id === businessId),
    );
    return { salesCount, clientsServed, reviewCount, averageRating: averageRating ?? 0 };
  });

  signedIn.patch<typeof updateEmployee>('/businesses/:businessId/employees/:employeeId', (call) => {
    const businessId = openTeam(call);
    // Searching among this business's employments makes an id from another business a 404.
    const employment = listEmployments(db, 'business_id', businessId).find(
      ({ id }) => id === call.param('employeeId'),
    );
    if (!employment) throw refuse(404, 'Employé introuvable.');
    if (call.body.status !== 'INACTIVE') throw refuse(400, 'Un employé revient par une nouvelle invitation.');
    // A repeated request changes nothing. Without this condition, ending an old employment again
    // would also withdraw the access of somebody who has since been hired anew.
    if (employment.status === 'ACTIVE') endEmployment(db, employment);
  });

  signedIn.get<typeof getPermissionRoles>('/businesses/:businessId/permission-roles', (call) => ({
    roles: db
      .prepare<string[], RoleRow>('SELECT * FROM permission_roles WHERE business_id = ? ORDER BY rowid')
      .all(openTeam(call))
      .map(({ id, name, permissions, version_number }) => ({
        id,
        name,
        permissions: JSON.parse(permissions),
        version_number,
      })),
  }));

  signedIn.post<typeof createPermissionRole>('/businesses/:businessId/permission-roles', (call) => {
    const businessId = openTeam(call);
    const { name, permissions } = call.body;
    // No earlier codes are passed to `readCodes`, so a new role can't contain an owner's
    // permission.
    return { id: createRole(db, businessId, readName(name), readCodes(permissions)) };
  });

  signedIn.patch<typeof updatePermissionRole>('/businesses/:businessId/permission-roles/:roleId', (call) => {
    const role = findRole(db, openTeam(call), call.param('roleId'));
    // The present codes go along as `before`: a role that already has an owner's permission may
    // keep it, and one without it gets 403.
    const permissions = readCodes(call.body.permissions, JSON.parse(role.permissions));
    changeRole(db, role, permissions);
  });

  signedIn.get<typeof getJobPositions>('/businesses/:businessId/job-positions', (call) => {
    const businessId = openTeam(call);
    const positions = db
      .prepare<string[], PositionRow>('SELECT * FROM job_positions WHERE business_id = ? ORDER BY rowid')
      .all(businessId);
    return {
      positions: positions.map(({ id, label, role_id }) => ({
        id,
        label,
        default_role_id: role_id,
        default_role_permissions: role_id ? JSON.parse(findRole(db, businessId, role_id).permissions) : [],
      })),
    };
  });

  signedIn.post<typeof createJobPosition>('/businesses/:businessId/job-positions', (call) => {
    const businessId = openTeam(call);
    // The lookup is bound to the business, so a role of another one gives 404, as does a missing
    // `roleId`.
    const role = findRole(db, businessId, call.body.roleId);
    return { id: createPosition(db, businessId, readName(call.body.label), role.id) };
  });

  signedIn.patch<typeof updateJobPosition>('/businesses/:businessId/job-positions/:positionId', (call) => {
    const businessId = openTeam(call);
    const position = findPosition(db, businessId, call.param('positionId'));
    const role = findRole(db, businessId, call.body.roleId);
    // Counts for people hired from now on. Present employments carry their own `role_id` and keep
    // their rights.
    db.prepare('UPDATE job_positions SET role_id = ? WHERE id = ?').run(role.id, position.id);
  });

  signedIn.post<typeof inviteEmployee>('/businesses/:businessId/invite-employee', (call) => {
    const businessId = openTeam(call);
    const { phoneNumber, positionId, role } = call.body;
    // A plus sign and 8 to 15 digits, without spaces. A missing number is tested as the text
    // "undefined" and refused as well.
    if (!/^\+\d{8,15}$/.test(phoneNumber)) throw refuse(400, 'Numéro de téléphone invalide.');
    if (!['MANAGER', 'SELLER', 'CASHIER', 'ACCOUNTANT'].includes(role)) throw refuse(400, 'Rôle inconnu.');
    const position = findPosition(db, businessId, positionId);
    const invited = findAccount(db, 'phone_number', phoneNumber);
    // A number without an account can be invited: its holder finds the invitation after signing
    // up. Whether that is the owner is then checked at acceptance.
    if (invited) refuseOwner(db, businessId, invited.user_id);
    invite(db, { businessId, phoneNumber, positionId: position.id, role });
  });

  signedIn.get<typeof getPendingInvitations>('/me/pending-invitations', ({ userId }) => ({
    invitations: listInvitations(db, userId)
      .filter(({ status }) => status === 'PENDING')
      .map(({ id, business_id, position_id, role }) => {
        const business = findRecord(db, 'BUSINESS', business_id)!.row;
        return {
          id,
          business_id,
          business_name: business.business_name,
          logo_uri: business.logo_uri,
          role,
          position_label: findPosition(db, business_id, position_id).label,
        };
      }),
  }));

  signedIn.post<typeof acceptInvitation>('/me/pending-invitations/:id/accept', ({ userId, param }) => {
    const invitation = findInvitation(db, userId, param('id'));
    if (invitation.status === 'DECLINED') throw refuse(409, 'Cette invitation a été refusée.');
    // The owner may have taken the invited number since: hired, they would lose their own business.
    refuseOwner(db, invitation.business_id, userId);
    // An invitation accepted earlier gets a normal reply but no new work. Otherwise a late repeat
    // would bring back an employee whose work has ended.
    if (invitation.status === 'PENDING') hire(db, userId, invitation);
  });

  signedIn.post<typeof declineInvitation>('/me/pending-invitations/:id/decline', ({ userId, param }) => {
    const invitation = findInvitation(db, userId, param('id'));
    // Declining doesn't end work that has begun, so an accepted invitation is refused here.
    // Declining twice just writes the same status again.
    if (invitation.status === 'ACCEPTED') throw refuse(409, 'Cette invitation a été acceptée.');
    answerInvitation(db, invitation.id, 'DECLINED');
  });
}

function refuseOwner(db: ServiceDatabase, businessId: string, userId: string): void {
  if (userId === findRecord(db, 'BUSINESS', businessId)?.row.owner_user_id) {
    throw refuse(409, 'Ce numéro est celui du propriétaire.');
  }
}

function readName(name: unknown): string {
  if (typeof name !== 'string' || !name.trim()) throw refuse(400, 'Nom requis.');
  return name.trim();
}

/** What only an owner may do stays in a role that has it, and comes into no other. */
function readCodes(codes: unknown, before: string[] = []): string[] {
  // Unknown codes are refused before reserved ones are looked at, so a list with both gives 400
  // and not 403.
  if (!Array.isArray(codes) || !codes.every((code) => known.has(code))) {
    throw refuse(400, 'Permissions inconnues.');
  }
  if (codes.some((code) => ownerOnly.has(code) && !before.includes(code))) {
    throw refuse(403, 'Cette permission est réservée au propriétaire.');
  }
  // A code sent twice is stored once, at its first place.
  return [...new Set<string>(codes)];
}

/**
 * Stores the codes as they come. The path checks them with `readCodes` beforehand, and any other
 * caller answers for its own list. The version starts at the column's default, 1.
 */
export function createRole(
  db: ServiceDatabase,
  businessId: string,
  name: string,
  permissions: string[],
): string {
  const id = randomUUID();
  db.prepare('INSERT INTO permission_roles (id, business_id, name, permissions) VALUES (?, ?, ?, ?)').run(
    id,
    businessId,
    name,
    JSON.stringify(permissions),
  );
  return id;
}

/** What its holders may do from now on. */
export function changeRole(
  db: ServiceDatabase,
  role: { id: string; business_id: string },
  permissions: string[],
): void {
  db.prepare(
    'UPDATE permission_roles SET permissions = ?, version_number = version_number + 1 WHERE id = ?',
  ).run(JSON.stringify(permissions), role.id);
  // Members hold copies of the codes, so a new role alone would change nothing for them. Ended
  // employments are skipped: a former employee must not get grants again.
  for (const holder of listEmployments(db, 'business_id', role.business_id)) {
    if (holder.role_id === role.id && holder.status === 'ACTIVE') {
      setGrants(db, role.business_id, holder.user_id, permissions);
    }
  }
}

export function createPosition(
  db: ServiceDatabase,
  businessId: string,
  label: string,
  roleId: string,
): string {
  const id = randomUUID();
  db.prepare('INSERT INTO job_positions VALUES (?, ?, ?, ?)').run(id, businessId, label, roleId);
  return id;
}

/**
 * Throws a 404 instead of returning nothing, so callers can use the result directly. `String`
 * turns whatever the phone sent into text that can be bound: a missing id becomes "undefined" and
 * finds no row.
 */
function findRole(db: ServiceDatabase, businessId: string, id: string): RoleRow {
  const role = db
    .prepare<string[], RoleRow>('SELECT * FROM permission_roles WHERE business_id = ? AND id = ?')
    .get(businessId, String(id));
  if (!role) throw refuse(404, 'Rôle introuvable.');
  return role;
}

function findPosition(db: ServiceDatabase, businessId: string, id: string): PositionRow {
  const position = db
    .prepare<string[], PositionRow>('SELECT * FROM job_positions WHERE business_id = ? AND id = ?')
    .get(businessId, String(id));
  if (!position) throw refuse(404, 'Poste introuvable.');
  return position;
}

interface NewInvitation {
  businessId: string;
  phoneNumber: string;
  positionId: string;
  role: string;
}

/** One that waits already is taken up again, with the position chosen last. */
export function invite(db: ServiceDatabase, invitation: NewInvitation): void {
  // The numbers travel as one JSON array that `json_each` opens into rows, so a single parameter
  // holds however many spellings `numbersLike` gives.
  const { changes } = db
    .prepare(
      `UPDATE invitations SET position_id = @positionId, role = @role
       WHERE business_id = @businessId AND phone_number IN (SELECT value FROM json_each(@numbers))
         AND status = 'PENDING'`,
    )
    .run({ ...invitation, numbers: JSON.stringify(numbersLike(db, invitation.phoneNumber)) });
  // A waiting invitation was found and keeps its id, so an answer to it still works. Answered ones
  // don't match, which lets a former employee be invited again with a new row.
  if (changes > 0) return;
  db.prepare(
    `INSERT INTO invitations (id, business_id, phone_number, position_id, role)
     VALUES (@id, @businessId, @phoneNumber, @positionId, @role)`,
  ).run({ ...invitation, id: randomUUID() });
}

/** Those sent to the person's number. */
function listInvitations(db: ServiceDatabase, userId: string): InvitationRow[] {
  // The number is read at each request, so somebody who changes it sees the invitations of the new
  // one. Without a number the array is empty and no row matches.
  const phoneNumber = findAccount(db, 'user_id', userId)?.phone_number;
  return db
    .prepare<unknown[], InvitationRow>(
      'SELECT * FROM invitations WHERE phone_number IN (SELECT value FROM json_each(?)) ORDER BY rowid',
    )
    .all(JSON.stringify(phoneNumber ? numbersLike(db, phoneNumber) : []));
}

/**
 * Looks among the person's own invitations only, so a known id of somebody else's gives 404.
 * Answered ones are found too, and the callers check the status.
 */
function findInvitation(db: ServiceDatabase, userId: string, id: string): InvitationRow {
  const invitation = listInvitations(db, userId).find((row) => row.id === id);
  if (!invitation) throw refuse(404, 'Invitation introuvable.');
  return invitation;
}

const answerInvitation = (db: ServiceDatabase, id: string, status: InvitationRow['status']) =>
  db.prepare('UPDATE invitations SET status = ? WHERE id = ?').run(status, id);

/**
 * A column name can't be a bound parameter, so it is written into the SQL, and the type of `by`
 * limits it to two names. `rowid` puts the oldest work first.
 */
export const listEmployments = (
  db: ServiceDatabase,
  by: 'business_id' | 'user_id',
  id: string,
): EmploymentRow[] =>
  db.prepare<string[], EmploymentRow>(`SELECT * FROM employments WHERE ${by} = ? ORDER BY rowid`).all(id);

/** Begins the work, or goes on with it in another position. */
function hire(db: ServiceDatabase, userId: string, { id, business_id, position_id, role }: InvitationRow) {
  // If the position can't be found afterwards, the refusal undoes this answer too, since the POST
  // runs in a transaction. The invitation's id becomes the employment's primary key, so one
  // invitation can't begin two.
  answerInvitation(db, id, 'ACCEPTED');
  const position = findPosition(db, business_id, position_id);
  employ(db, { id, businessId: business_id, userId, position, role });
}

interface Employment {
  id: string;
  businessId: string;
  userId: string;
  position: PositionRow;
  role: BusinessUserRow['role'];
}

/**
 * Ends the present work first, so that a person has at most one active employment in a business.
 * The same `now` closes the old row and opens the new one, which leaves no gap in the history when
 * somebody changes position.
 */
export function employ(db: ServiceDatabase, { id, businessId, userId, position, role }: Employment): void {
  const now = new Date().toISOString();
  db.prepare(
    `UPDATE employments SET status = 'INACTIVE', ended_at = ?
     WHERE business_id = ? AND user_id = ? AND status = 'ACTIVE'`,
  ).run(now, businessId, userId);
  db.prepare('INSERT INTO employments VALUES (?, ?, ?, ?, ?, ?, ?, ?, NULL)').run(
    id,
    businessId,
    userId,
    position.label,
    position.role_id,
    role,
    'ACTIVE',
    now,
  );
  // A position without a role gives membership with no permissions.
  const permissions = position.role_id
    ? JSON.parse(findRole(db, businessId, position.role_id).permissions)
    : [];
  setMember(db, { id, businessId, person: userId, role, status: 'ACTIVE', permissions });
}

/**
 * Closes this row but withdraws access for the whole business, because a person has one membership
 * there. Callers must therefore pass the active employment: the function doesn't check the status
 * itself.
 */
export function endEmployment(db: ServiceDatabase, { id, business_id, user_id }: EmploymentRow): void {
  db.prepare(`UPDATE employments SET status = 'INACTIVE', ended_at = ? WHERE id = ?`).run(
    new Date().toISOString(),
    id,
  );
  setMember(db, { businessId: business_id, person: user_id, status: 'INACTIVE', permissions: [] });
}
