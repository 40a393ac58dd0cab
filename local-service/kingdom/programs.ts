/*
 * Lets a business offer a commission to people and other businesses that recommend it. Its
 * managers make a program and invite members, who accept and can then make links to articles of
 * that business. openProgram and manage guard the side that pays, while memberOf and
 * listMemberships find the side that takes part. Programs, memberships and links live in three
 * tables, which createProgramTables has to make first. An archived program keeps its rows, but the
 * lookups here pass over it, so it is gone for both sides.
 */
import { randomUUID } from 'node:crypto';
import type {
  addCommissionProgramMember,
  archiveCommissionProgram,
  createCommissionProgram,
  createCommissionProgramLink,
  getBusinessCommissionInvitationsReceived,
  getBusinessCommissionPrograms,
  getCommissionProgramMembers,
  getMyCommissionPrograms,
  respondToProgramInvitation,
  searchBusinessesByName,
  updateCommissionProgram,
} from '@/api/commissions';
import { inTodaysForm } from '@/services/phoneNumbers';
import { matches } from '@/services/search';
import { openBusiness } from '../access';
import { findAccount, getUserRow, numbersLike } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import { findShownArticle, openShopSlug } from '../network/businesses';
import { neighbourId } from '../network/neighbourhood';
import type { Paths } from '../paths';
import { findRecord, type RowOf } from '../records';
import { refuse } from '../refusals';
import { readQuantity } from '../shop/quantities';
import { addRecommendation } from '../shop/recommendations';

export function createProgramTables(db: ServiceDatabase): void {
  // Can run on a database that already has the tables. The inserts in this code name no columns,
  // so the order here counts. UNIQUE (program_id, member) allows a member once in a program, and
  // accepting an invitation relies on it.
  db.exec(`
    CREATE TABLE IF NOT EXISTS programs (
      id TEXT PRIMARY KEY,
      business_id TEXT NOT NULL,
      name TEXT NOT NULL,
      commission_rate REAL NOT NULL,
      archived_at TEXT
    );
    CREATE TABLE IF NOT EXISTS program_members (
      id TEXT PRIMARY KEY,
      program_id TEXT NOT NULL,
      member TEXT NOT NULL,
      status TEXT NOT NULL,
      UNIQUE (program_id, member)
    );
    CREATE INDEX IF NOT EXISTS programs_by_member ON program_members (member);
    CREATE TABLE IF NOT EXISTS program_links (
      token TEXT PRIMARY KEY,
      program_id TEXT NOT NULL,
      member TEXT NOT NULL
    );
  `);
}

export interface Program {
  id: string;
  business_id: string;
  name: string;
  /**
   * A share above 0 and up to 1: 0.05 pays 5 %.
   */
  commission_rate: number;
  /**
   * Null as long as the program runs.
   */
  archived_at: string | null;
}

interface Membership {
  id: string;
  program_id: string;
  /** A user, a business, or a phone number with which nobody has signed in yet. */
  member: string;
  /**
   * There is no status for a refusal, since a refused invitation is deleted.
   */
  status: 'PENDING' | 'ACTIVE';
}

/**
 * The count includes invitations that are still unanswered.
 */
const listPrograms = (db: ServiceDatabase, businessId: string): (Program & { member_count: number })[] =>
  db
    .prepare<[string], Program & { member_count: number }>(
      `SELECT p.*, (SELECT count(*) FROM program_members WHERE program_id = p.id) AS member_count
       FROM programs p WHERE business_id = ? AND archived_at IS NULL ORDER BY rowid`,
    )
    .all(businessId);

/** What an identity takes part in, or is invited to; a person also under the number of their account. */
function listMemberships(db: ServiceDatabase, identityId: string): (Program & Membership)[] {
  const number = findAccount(db, 'user_id', identityId)?.phone_number;
  // Both tables have an id, and the later column wins in the row: `id` is that of the membership
  // and `program_id` that of the program. Swapping them would make an answer to an invitation look
  // for the wrong row. The JSON array lets one parameter carry however many forms the number has.
  return db
    .prepare<string[], Program & Membership>(
      `SELECT p.*, m.id, m.program_id, m.member, m.status
       FROM program_members m JOIN programs p ON p.id = m.program_id
       WHERE m.member IN (SELECT value FROM json_each(?)) AND p.archived_at IS NULL ORDER BY m.rowid`,
    )
    .all(JSON.stringify([identityId, ...(number ? numbersLike(db, number) : [])]));
}

const findProgram = (db: ServiceDatabase, id: string): Program | undefined =>
  db.prepare<[string], Program>('SELECT * FROM programs WHERE id = ? AND archived_at IS NULL').get(id);

/**
 * Relies on the business of a program having a record. Without one this throws, and the whole list
 * that asked for it fails.
 */
const businessOf = (db: ServiceDatabase, id: string): RowOf<'BUSINESS'> =>
  findRecord(db, 'BUSINESS', id)!.row;

export function addProgramPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  const manage = (userId: string, businessId: string) =>
    openBusiness(db, userId, businessId, 'ACCES_GERER').business;
  /** A program pays out of what the business earns: whoever manages the team could make one for themselves. */
  const checkMayPay = (userId: string, businessId: string) =>
    openBusiness(db, userId, businessId, 'TRESORERIE_GERER');
  // The right is checked against the business that the program belongs to, so knowing an id isn't
  // enough. An unknown or archived program ends in a 404 before any right is looked at.
  const openProgram = (userId: string, id: string): Program => {
    const program = findProgram(db, id);
    if (!program) throw refuse(404, 'Programme introuvable.');
    manage(userId, program.business_id);
    return program;
  };
  /** Whose programs are meant: the user's own, or those of a business where they work. */
  const memberOf = (userId: string, identityId: unknown): string => {
    // A missing or empty id means the user, who needs no further check.
    const member = String(identityId || userId);
    if (member !== userId) openBusiness(db, userId, member);
    return member;
  };

  signedIn.get<typeof getBusinessCommissionPrograms>(
    '/businesses/:id/commission-programs',
    ({ userId, param }) => ({ programs: listPrograms(db, manage(userId, param('id')).id) }),
  );

  signedIn.post<typeof createCommissionProgram>(
    '/businesses/:id/commission-programs',
    ({ userId, param, body }) => {
      const { id } = manage(userId, param('id'));
      // A second right on top of managing the team, asked for before the terms are read.
      checkMayPay(userId, id);
      const { name, rate } = readTerms(body);
      db.prepare('INSERT INTO programs VALUES (?, ?, ?, ?, NULL)').run(randomUUID(), id, name, rate);
    },
  );

  signedIn.put<typeof updateCommissionProgram>('/commission-programs/:id', ({ userId, param, body }) => {
    // The rate so far decides which right is needed. From 0.05 to 0.06 the difference is 0.01 and
    // the treasury right is asked for; a stray difference such as 1e-11 counts as unchanged, and
    // managing the team is enough.
    const { id, business_id: businessId, commission_rate: before } = openProgram(userId, param('id'));
    const { name, rate } = readTerms(body);
    // A phone sends the rate with a new name too, as a number that went through its form.
    if (Math.abs(rate - before) > 1e-8) checkMayPay(userId, businessId);
    db.prepare('UPDATE programs SET name = ?, commission_rate = ? WHERE id = ?').run(name, rate, id);
  });

  signedIn.delete<typeof archiveCommissionProgram>('/commission-programs/:id', ({ userId, param }) => {
    const { id } = openProgram(userId, param('id'));
    // The members and links stay in their tables.
    db.prepare('UPDATE programs SET archived_at = ? WHERE id = ?').run(new Date().toISOString(), id);
  });

  // openProgram is called for the query's argument, so a refusal comes before any member is read.
  signedIn.get<typeof getCommissionProgramMembers>(
    '/commission-programs/:id/members',
    ({ userId, param }) => ({
      members: db
        .prepare<[string], Membership>('SELECT * FROM program_members WHERE program_id = ? ORDER BY rowid')
        .all(openProgram(userId, param('id')).id)
        .map((membership) => describeMember(db, membership)),
    }),
  );

  signedIn.post<typeof addCommissionProgramMember>(
    '/commission-programs/:id/members',
    ({ userId, param, body }) => {
      const program = openProgram(userId, param('id'));
      const member = findInvited(db, program, body);
      // Looks through listMemberships rather than for the same member value, because a person may
      // have been invited under their number before they had an account with it. UNIQUE alone
      // would let that second invitation through. Members who have accepted are refused as well.
      if (listMemberships(db, member).some(({ program_id }) => program_id === program.id)) {
        throw refuse(409, 'Cette invitation est déjà envoyée.');
      }
      db.prepare(`INSERT INTO program_members VALUES (?, ?, ?, 'PENDING')`).run(
        randomUUID(),
        program.id,
        member,
      );
    },
  );

  // Open to whoever is signed in. `matches` runs in JavaScript, so the business records are all
  // read and parsed, and the limit of 20 comes after the filter so that it counts matches. A
  // business can leave itself out with excludeBusinessId.
  signedIn.get<typeof searchBusinessesByName>('/businesses/search-by-name', ({ query }) => ({
    businesses: db
      .prepare<[], { body: string }>(`SELECT body FROM records WHERE type = 'BUSINESS'`)
      .all()
      .map(({ body }) => JSON.parse(body) as RowOf<'BUSINESS'>)
      .filter((row) => row.id !== query('excludeBusinessId') && matches(row.business_name, query('q')))
      .slice(0, 20)
      .map(({ id, business_name, logo_uri = null, city = null }) => ({ id, business_name, logo_uri, city })),
  }));

  signedIn.get<typeof getBusinessCommissionInvitationsReceived>(
    '/businesses/:id/commission-invitations-received',
    ({ userId, param }) => ({
      invitations: listMemberships(db, manage(userId, param('id')).id)
        .filter(({ status }) => status === 'PENDING')
        .map(({ id, program_id, name, commission_rate, business_id }) => {
          // The business that runs the program, not the one that is invited.
          const { business_name, logo_uri = null } = businessOf(db, business_id);
          return {
            id,
            program_id,
            program_name: name,
            commission_rate,
            inviting_business_name: business_name,
            inviting_business_logo_uri: logo_uri,
          };
        }),
    }),
  );

  signedIn.post<typeof respondToProgramInvitation>(
    '/commission-programs/:id/members/respond',
    ({ userId, param, body }) => {
      // Answering for a business takes the right to manage its team; a person answers for
      // themselves.
      const self = body.businessId ? manage(userId, body.businessId).id : userId;
      const invited = listMemberships(db, self).find(({ program_id }) => program_id === param('id'));
      if (!invited) throw refuse(404, 'Cette invitation n’est plus valable.');
      // Anything but a plain true counts as a refusal. If a person has one row under their number
      // and one under their id, the update would break UNIQUE, and OR REPLACE deletes the other
      // row instead of failing.
      if (body.accept === true) {
        // From now on the person takes part under their own id, whatever becomes of the number. They may have been
        // invited by both.
        db.prepare(`UPDATE OR REPLACE program_members SET member = ?, status = 'ACTIVE' WHERE id = ?`).run(
          self,
          invited.id,
        );
      } else if (invited.status === 'PENDING') {
        // With the row gone, the same member can be invited again. An active member who sends a
        // refusal stays in the program.
        db.prepare('DELETE FROM program_members WHERE id = ?').run(invited.id);
      }
    },
  );

  signedIn.get<typeof getMyCommissionPrograms>('/me/commission-programs', ({ userId, query }) => ({
    programs: listMemberships(db, memberOf(userId, query('identityId'))).map((membership) => {
      // The phone gets the program's id here, as the paths for links and answers expect it, and
      // not that of the membership.
      const { program_id: id, business_id, name, commission_rate, status } = membership;
      const business = businessOf(db, business_id);
      const { business_name } = business;
      return {
        id,
        name,
        business_id,
        business_name,
        commission_rate,
        status,
        boutique_slug: openShopSlug(business),
      };
    }),
  }));

  signedIn.post<typeof createCommissionProgramLink>(
    '/commission-programs/:id/links',
    ({ userId, param, body }) => {
      const member = memberOf(userId, body.identityId);
      // An invitation that hasn't been accepted gives no right to make links.
      const program = listMemberships(db, member).find(
        ({ program_id, status }) => program_id === param('id') && status === 'ACTIVE',
      );
      if (!program) throw refuse(404, 'Programme introuvable.');
      const items = Array.isArray(body.items) ? body.items : [];
      // Articles are looked up at the business that runs the program, even when the member is a
      // business with articles of its own.
      const isSold = (articleId: string) => findShownArticle(db, program.business_id, articleId) !== null;
      // The length is tested separately because `every` is true for an empty list. A body without
      // a list of items ends here too.
      if (items.length === 0 || !items.every((item) => isSold(String(item?.articleId)))) {
        throw refuse(400, "Un article n'est pas vendu par ce commerce.");
      }
      const linkToken = randomUUID().replaceAll('-', '');
      // The link and the recommendation share one token: this row tells which member and program
      // it stands for, and the recommendation which articles it shows.
      db.prepare('INSERT INTO program_links VALUES (?, ?, ?)').run(linkToken, program.program_id, member);
      // A quantity that is missing, zero or not a number becomes 1 before readQuantity sees it.
      addRecommendation(db, {
        token: linkToken,
        businessId: program.business_id,
        items: items.map((item) => ({
          articleId: item.articleId,
          quantity: readQuantity(Number(item.quantity) || 1),
        })),
      });
      return { linkToken };
    },
  );
}

function readTerms({ name, commissionRate: rate }: Record<string, unknown>): { name: string; rate: number } {
  // A name of nothing but spaces counts as missing.
  if (typeof name !== 'string' || !name.trim()) throw refuse(400, 'Nom manquant.');
  // Written as a negation so that NaN is refused too, which `rate <= 0 || rate > 1` would let
  // pass. 1 is allowed and means 100 %, while a 5 meant as a percentage is refused.
  if (typeof rate !== 'number' || !(rate > 0 && rate <= 1)) {
    throw refuse(400, 'Le taux doit être entre 0 et 100 %.');
  }
  return { name: name.trim(), rate };
}

/** A number that somebody has signed in with stands for that person. */
function findInvited(db: ServiceDatabase, program: Program, body: Record<string, unknown>): string {
  if (typeof body.businessId === 'string') {
    // A business can't take part in its own program.
    if (body.businessId === program.business_id) throw refuse(409, 'Ce commerce est le vôtre.');
    if (!findRecord(db, 'BUSINESS', body.businessId)) throw refuse(404, 'Commerce introuvable.');
    return body.businessId;
  }
  // Spaces, dots and brackets are dropped before the test, which then wants a plus and 6 to 15
  // digits. A number without its country code is refused.
  const number = String(body.phoneNumber ?? '').replace(/[^\d+]/g, '');
  if (!/^\+\d{6,15}$/.test(number)) throw refuse(400, 'Numéro invalide.');
  // Without an account the number itself becomes the member, in the form that inTodaysForm gives
  // it, so that a second invitation can be compared with it.
  return findAccount(db, 'phone_number', number)?.user_id ?? inTodaysForm(number);
}

function describeMember(db: ServiceDatabase, { id, member, status }: Membership) {
  // A membership doesn't say what kind of member it has, so this tries a business first and then a
  // person. For a number without an account the names stay null.
  const business = findRecord(db, 'BUSINESS', member)?.row;
  const user = business ? null : getUserRow(db, member, member);
  const number = findAccount(db, 'user_id', member)?.phone_number;
  // The phone number is that of the business, else that of the account, else the member value
  // itself if it is a number. It is empty if there is none of these, so that an id isn't shown as
  // a number.
  return {
    id,
    status,
    business_name: business?.business_name ?? null,
    business_logo_uri: business?.logo_uri ?? null,
    first_name: user?.first_name ?? null,
    phone_number: business?.phone_number ?? number ?? (member.startsWith('+') ? member : ''),
    user_photo_uri: user?.photo_uri ?? null,
  };
}

/** The wholesaler pays the demo shop for what it recommends; the shop runs a program too, and is invited to another. */
export function addProgramDemo(db: ServiceDatabase, businessId: string): void {
  // Writes straight into the tables without the checks of the paths, so the rates and members
  // given here have to be right.
  const add = (from: string, name: string, rate: number, members: [string, Membership['status']][]) => {
    // The id is derived from the program's name, so the names used here have to differ.
    const id = neighbourId(name, 'program');
    db.prepare('INSERT INTO programs VALUES (?, ?, ?, ?, NULL)').run(id, from, name, rate);
    for (const [member, status] of members) {
      db.prepare('INSERT INTO program_members VALUES (?, ?, ?, ?)').run(randomUUID(), id, member, status);
    }
  };
  // Already active, so the demo shop can make links for it at once.
  add(neighbourId('Grossiste Akossombo'), 'Grossiste Akossombo', 0.05, [[businessId, 'ACTIVE']]);
  // Still pending, so the shop finds it among the invitations that it received.
  add(neighbourId('Maquis La Terrasse'), 'Amis du maquis', 0.08, [[businessId, 'PENDING']]);
  // Shows the shop's own list with an active business, an invited one and an invited phone number.
  add(businessId, 'Ambassadeurs', 0.07, [
    [neighbourId('Chez Maman Riz'), 'ACTIVE'],
    [neighbourId('Plomberie Express'), 'PENDING'],
    ['+22890778899', 'PENDING'],
  ]);
}
