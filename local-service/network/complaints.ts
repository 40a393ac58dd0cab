/*
 * Takes complaints about orders and tells from them whether a business is watched. A complaint has
 * to get past the checks on its order, its conversation and its reason before it becomes a row.
 * Rows are read back in two ways: as a plaintiff's own list, and as a number of people against a
 * business. The trust status is stored nowhere but counted anew at each request, so it falls back
 * once enough complaints are RESOLUE.
 */
import { randomUUID } from 'node:crypto';
import {
  COMPLAINT_REASONS,
  type Complaint,
  type createComplaint,
  type getMyComplaints,
  type getTrustStatus,
  type NewComplaint,
} from '@/api/complaints';
import type { ServiceDatabase } from '../database';
import type { Paths } from '../paths';
import { refuse } from '../refusals';
import { findOrder, type Order } from '../shop/orders';
import { openConversationAs } from './conversations';
import { checkOwnIdentity, findIdentity } from './identities';

/** From so many people with an open complaint on, a business is watched. */
const TOO_MANY = 3;

/**
 * New rows take the status OUVERTE from the default, which is why fileComplaint doesn't name it.
 */
export function createComplaintTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS complaints (
      id TEXT PRIMARY KEY,
      plaintiff_id TEXT NOT NULL,
      business_id TEXT NOT NULL,
      order_id TEXT NOT NULL,
      reason TEXT NOT NULL,
      detail TEXT,
      status TEXT NOT NULL DEFAULT 'OUVERTE',
      created_at TEXT NOT NULL
    );
  `);
}

interface Filed extends Pick<NewComplaint, 'reasonCategory' | 'plaintiffIdentityId'> {
  reasonDetail: string | null;
}

/**
 * Checks nothing itself; the path below does so before calling. The business is taken from the
 * order, so the two can't disagree in a row.
 */
export function fileComplaint(
  db: ServiceDatabase,
  order: Pick<Order, 'id' | 'business_id'>,
  { plaintiffIdentityId, reasonCategory, reasonDetail }: Filed,
): void {
  db.prepare(
    `INSERT INTO complaints (id, plaintiff_id, business_id, order_id, reason, detail, created_at)
     VALUES (?, ?, ?, ?, ?, ?, ?)`,
  ).run(
    randomUUID(),
    plaintiffIdentityId,
    order.business_id,
    order.id,
    reasonCategory,
    reasonDetail,
    new Date().toISOString(),
  );
}

interface ComplaintRow {
  id: string;
  business_id: string;
  reason: Complaint['reasonCategory'];
  detail: string | null;
  status: Complaint['status'];
  created_at: string;
}

/** One for all that somebody complains of, in their own name and in those of their businesses. */
const countPlaintiffs = (db: ServiceDatabase, businessId: string): number =>
  db
    .prepare<[string], number>(
      `SELECT count(DISTINCT coalesce(b.body ->> 'owner_user_id', plaintiff_id))
       FROM complaints LEFT JOIN records b ON b.type = 'BUSINESS' AND b.id = plaintiff_id
       WHERE business_id = ? AND plaintiff_id != business_id AND status != 'RESOLUE'`,
    )
    .pluck()
    .get(businessId)!;

/** What one side of an order reports about it. */
export function addComplaintPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.post<typeof createComplaint>('/complaints', ({ userId, body }) => {
    const order = findOrder(db, 'id', String(body.sourceEntityId));
    // An order that doesn't exist and one of another business get the same answer.
    if (!order || order.business_id !== body.businessId) throw refuse(404, 'Commande introuvable.');
    // The result isn't used: what matters is that a refusal here comes before anything is stored.
    openConversationAs(db, userId, order.conversation_id, body.plaintiffIdentityId);
    if (!COMPLAINT_REASONS.includes(body.reasonCategory)) throw refuse(400, 'Motif inconnu.');
    // A detail that isn't text is dropped, and the complaint still goes through.
    const reasonDetail = typeof body.reasonDetail === 'string' ? body.reasonDetail : null;
    const { plaintiffIdentityId, reasonCategory } = body;
    fileComplaint(db, order, { plaintiffIdentityId, reasonCategory, reasonDetail });
  });

  signedIn.get<typeof getMyComplaints>('/complaints/mine', ({ userId, query }) => {
    // An empty identityId stands for the person who asks.
    const identityId = query('identityId') || userId;
    checkOwnIdentity(db, userId, identityId);
    // The id is random, so rowid is what gives the order, newest first.
    const rows = db
      .prepare<[string], ComplaintRow>('SELECT * FROM complaints WHERE plaintiff_id = ? ORDER BY rowid DESC')
      .all(identityId);
    // A business whose identity isn't found stays in the list with an empty name.
    return {
      complaints: rows.map((row) => ({
        id: row.id,
        reasonCategory: row.reason,
        status: row.status,
        businessName: findIdentity(db, row.business_id)?.name ?? '',
        createdAt: row.created_at,
        reasonDetail: row.detail,
      })),
    };
  });

  signedIn.get<typeof getTrustStatus>('/identities/:id/trust-status', ({ userId, param }) => {
    checkOwnIdentity(db, userId, param('id'));
    // People count, not complaints: somebody who complains twice in their own name and once
    // through their shop is one. Two such people give NONE, a third gives WATCHED. Resolved
    // complaints and those of the business about itself are left out.
    return { trustLevel: countPlaintiffs(db, param('id')) >= TOO_MANY ? 'WATCHED' : 'NONE' };
  });
}
