import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import { openBusiness } from '../access';
import { findAccount, getUserRow, type SignedInPerson } from '../accounts/accounts';
import { serviceTime } from '../clock';
import type { ServiceDatabase } from '../database';
import type { Family } from '../family';
import { adviseOwner } from '../kingdom/advice';
import { noteSoldOut } from '../offers/liveOffers';
import { findRecord, listRecords, type RecordRow, saveRecord } from '../records';
import { refuse } from '../refusals';
import { keepStored, mayChange } from './changeRights';
import { addLateWork, isLateWork } from './lateWork';
import { keepOwnColumns } from './ownColumns';
import { findMissingParent } from './parents';
import { isTime, readRecord, unreadable } from './readRecord';
import { seenBy } from './sight';
import { listLinkedSuppliers } from './suppliers';

export interface Push {
  /** The user's id for records of no business. */
  businessId: string;
  entityType: EntityType;
  entityId: string;
  operationType: 'CREATE' | 'UPDATE';
  payload: RecordRow;
}

/** What phones send, and what they get of others. */
export const sync: Family = {
  addPaths({ signedIn }, db) {
    signedIn.post<object>('/sync/push', (call) => {
      receive(db, call, call.body as Push);
      return {};
    });

    signedIn.get('/sync/pull', (call) => {
      const businessId = call.query('businessId');
      openBusiness(db, call.userId, businessId);
      adviseOwner(db, businessId);
      noteSoldOut(db, businessId);
      const serverTime = serviceTime();
      const entities = changedSince(db, call, {
        businessId,
        since: call.query('since'),
        held: call.query('held').split(','),
      });
      return new Response(`{"success":true,"serverTime":"${serverTime}","entities":${entities}}`, {
        headers: { 'Content-Type': 'application/json' },
      });
    });
  },
};

const UUID = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i;

/** Takes a record in. The same one may come twice, and an older one after a newer one. */
function receive(db: ServiceDatabase, sender: SignedInPerson, sent: Push): void {
  const { entityType: type, entityId: id } = sent;
  if (!Object.hasOwn(ENTITY_TABLE_MAP, type) || typeof id !== 'string' || sent.payload?.id !== id) {
    throw unreadable();
  }
  const payload = readRecord(type, sent.payload);
  const push = { ...sent, payload };
  const isNew = isNewBusiness(db, sender.userId, push);
  // It becomes a part of addresses, and stands beside those of people.
  if (isNew && !UUID.test(id)) throw unreadable();
  const isLate = isLateWork(db, sender.userId, push);
  if (!isNew) checkSender(db, sender.userId, push, isLate);
  const stored = findRecord(db, type, id);
  if (stored && stored.ownerId !== push.businessId) {
    throw refuse(403, "Cet enregistrement n'appartient pas à ce commerce.");
  }
  if (stored && isLate) {
    addLateWork(db, push, stored);
    return;
  }
  // What somebody did can't be told otherwise later.
  if (stored && type === 'AUDIT_LOG') return;
  const isAllowed = isNew || mayChange(db, sender, push);
  if (!isAllowed && !stored) throw refuse(403, "Vous n'avez pas ce droit dans ce commerce.");
  if (type === 'QUOTE_ITEM' && !stored && isSold(db, payload.quote_id)) {
    throw refuse(409, 'Ce devis a déjà été vendu.', { permanent: true });
  }
  const missing = findMissingParent(db, type, payload);
  if (missing) throw refuse(409, `Enregistrement lié pas encore reçu : ${missing}.`, { permanent: false });

  const storedAt = stored?.row.updated_at;
  const isOlder = isTime(storedAt) && String(payload.updated_at ?? '') < String(storedAt);
  // A phone whose change came too late gets the record again: it holds another content than everyone else.
  const takeIn = () =>
    stored && !isAllowed
      ? keepStored(type, payload, stored.row)
      : { ...stored?.row, ...keepOwnColumns(type, payload, stored?.row) };
  const row = stored && isOlder ? stored.row : takeIn();
  saveRecord(db, type, { ownerId: push.businessId, row });
}

/** Whoever adds a line to a sold quote hasn't heard of it yet. */
const isSold = (db: ServiceDatabase, quoteId: unknown): boolean =>
  findRecord(db, 'QUOTE', String(quoteId))?.row.lifecycle_status === 'LOCKED';

/** The column that names the user of records of no business. */
const USER_COLUMNS: Partial<Record<EntityType, string>> = {
  USER: 'id',
  USER_DEVICE: 'user_id',
  FAVORITE: 'owner_id',
};

function checkSender(db: ServiceDatabase, userId: string, push: Push, isLate: boolean): void {
  const { businessId, entityType, payload } = push;
  const userColumn = USER_COLUMNS[entityType];
  if (userColumn) {
    if (businessId === userId && payload[userColumn] === userId) return;
    throw refuse(403, "Cet enregistrement appartient à quelqu'un d'autre.");
  }
  const isOwner = !isLate && openBusiness(db, userId, businessId).isOwner;
  // Others come by an invitation that they accept: their own phone would open the business otherwise.
  if (entityType === 'BUSINESS_USER' && !(isOwner && payload.user_id === userId)) {
    throw refuse(403, "Les accès se gèrent par l'équipe.");
  }
  if ((entityType === 'BUSINESS' ? payload.id : (payload.business_id ?? businessId)) !== businessId) {
    throw refuse(403, "Cet enregistrement n'appartient pas à ce commerce.");
  }
}

/** Money, messages and orders know people and businesses by their ids alone: nobody opens a business under a person's. */
const isNewBusiness = (db: ServiceDatabase, userId: string, push: Push): boolean =>
  push.entityType === 'BUSINESS' &&
  push.operationType === 'CREATE' &&
  push.businessId === push.entityId &&
  push.payload.owner_user_id === userId &&
  !findRecord(db, 'BUSINESS', push.entityId) &&
  !findAccount(db, 'user_id', push.entityId);

interface Wanted {
  businessId: string;
  since: string;
  /** What of others waits on the phone to be sent. */
  held: string[];
}

/**
 * The records to send, as JSON text by type. What counts is when the service received a record: one
 * written offline last week is news to everyone else today.
 */
function changedSince(db: ServiceDatabase, person: SignedInPerson, wanted: Wanted): string {
  const { businessId, since } = wanted;
  const { userId } = person;
  const lists = db
    .prepare<object, { type: string; rows: string }>(
      `SELECT type, group_concat(body, ',' ORDER BY rowid) AS rows
       FROM records r
       WHERE (owner_id = @businessId OR owner_id = @userId AND type IN ('USER_DEVICE', 'FAVORITE'))
         AND received_at > @since AND ${seenBy(db, person, businessId)}
       GROUP BY type`,
    )
    .all({ businessId, userId, since, held: JSON.stringify(wanted.held) });
  const users = listChangedMembers(db, businessId, since).map((id) => getUserRow(db, id, userId));
  const rowsByType = new Map(lists.map(({ type, rows }) => [type, [rows]]));
  const businesses = [...(rowsByType.get('BUSINESS') ?? []), ...listLinkedSuppliers(db, businessId, since)];
  if (businesses.length > 0) rowsByType.set('BUSINESS', businesses);
  const members = [
    `"USER":${JSON.stringify(users.filter((row) => row !== null))}`,
    ...[...rowsByType].map(([type, rows]) => `"${type}":[${rows}]`),
  ];
  return `{${members.join(',')}}`;
}

/** Who belongs to the business and is news to the phone: by a change of their own, or by having joined. */
function listChangedMembers(db: ServiceDatabase, businessId: string, since: string): string[] {
  const owner = findRecord(db, 'BUSINESS', businessId)?.row.owner_user_id as string;
  const members = listRecords(db, 'BUSINESS_USER', businessId).map((row) => row.user_id as string);
  const changed = db.prepare<object, object>(
    `SELECT 1 FROM records
     WHERE received_at > @since AND (type = 'USER' AND id = @id
       OR type = 'BUSINESS_USER' AND owner_id = @businessId AND json_extract(body, '$.user_id') = @id) LIMIT 1`,
  );
  return [...new Set([owner, ...members])].filter((id) => changed.get({ id, businessId, since }));
}
