import {
  type ChangeNote,
  forgetChanges,
  IS_CHANGE_NOTE,
  NOTED_ENTRY,
  type Remade,
  shorten,
} from '@/db/changedColumns';
import type { Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { changeRecord } from '@/db/syncedRecords';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import { type Columns, updateRow } from '@/db/writeRow';
import { isFinal } from './finalStates';
import { PULL_EVERY_MS, type SentEntry, wasSentWithin } from './justSent';
import { type Moment, msSince } from './moments';
import type { PulledRow } from './references';

interface ChangedColumn {
  /** What it held before each change: with one of these, nobody else has changed it. */
  held: unknown[];
  changedAt: string;
  /** The last change, once the service has taken it; null while it waits. */
  sent: SentEntry | null;
}

/** A record that was changed here, of which the service doesn't have all changes, or only just has them. */
interface ChangedRecord {
  id: string;
  businessId: string;
  columns: Map<string, ChangedColumn>;
  /** The record's time when the service last had it unchanged. */
  knownAt: string;
  waiting: string[];
  sent: string[];
  /** The entry that can take a change along: one that is just being sent may have left without it. */
  open: string | undefined;
}

/**
 * Stores pulled rows and makes the changes of this phone anew in them. Where another phone has changed the same column,
 * the later change counts.
 */
export async function underOwnChanges<Result>(
  tx: Tx,
  { type, rows }: { type: EntityType; rows: PulledRow[] },
  store: () => Promise<Result>,
): Promise<Result> {
  const records = await findChangedRecords(tx, type, rows);
  if (records.length === 0) return store();
  const known = await readRows(tx, type, records);
  const pulled = new Map(rows.map((row) => [row?.id, row]));
  const news = records.filter(
    ({ id, knownAt }) => known.has(id) && String(pulled.get(id)?.updated_at) > knownAt,
  );
  // Whatever is newer than what the service last had is taken whole.
  await setTimes(tx, type, news, ({ knownAt }) => knownAt);
  const result = await store();
  const stored = await readRows(tx, type, news);
  const refused = news.filter(({ id, knownAt }) => stored.get(id)!.updated_at === knownAt);
  await setTimes(tx, type, refused, ({ id }) => String(known.get(id)!.updated_at));
  for (const record of news) {
    if (refused.includes(record)) continue;
    const { id } = record;
    await changeAnew(tx, type, record, {
      own: known.get(id)!,
      stored: stored.get(id)!,
      pulled: pulled.get(id)!,
    });
  }
  return result;
}

async function readRows(tx: Tx, type: EntityType, records: ChangedRecord[]): Promise<Map<string, Columns>> {
  const rows = await tx.all<Columns & { id: string }>(
    `SELECT * FROM ${ENTITY_TABLE_MAP[type]} WHERE id IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(records.map(({ id }) => id))],
  );
  return new Map(rows.map((row) => [row.id, row]));
}

async function setTimes(
  tx: Tx,
  type: EntityType,
  records: ChangedRecord[],
  timeOf: (record: ChangedRecord) => string,
): Promise<void> {
  if (records.length === 0) return;
  const table = ENTITY_TABLE_MAP[type];
  await tx.run(
    `UPDATE ${table} SET updated_at = one.value ->> 1 FROM json_each(?) one WHERE ${table}.id = one.value ->> 0`,
    [JSON.stringify(records.map((record) => [record.id, timeOf(record)]))],
  );
}

/** Columns that follow from one another: half of one phone's and half of another's would be true for neither. */
const TOGETHER: Partial<Record<EntityType, readonly (readonly string[])[]>> = {
  BUSINESS: [
    ['latitude', 'longitude'],
    ['mobile_latitude', 'mobile_longitude', 'mobile_position_updated_at'],
    ['opening_time', 'closing_time', 'open_days', 'weekly_hours'],
  ],
  CUSTOMER_DEBT: [['remaining_amount', 'debt_status']],
  CHANGE_DUE: [['amount_due', 'remaining_due', 'amount_returned', 'status']],
  QUOTE: [
    ['customer_id', 'customer_name', 'customer_phone'],
    ['subtotal', 'discount_total', 'total_amount'],
  ],
  REAPPRO_ORDER: [['stock_update_status', 'delivered_quantity']],
};

const unitOf = (type: EntityType, column: string): readonly string[] =>
  TOGETHER[type]?.find((unit) => unit.includes(column)) ?? [column];

async function changeAnew(
  tx: Tx,
  type: EntityType,
  record: ChangedRecord,
  { own, stored, pulled }: { own: Columns; stored: Columns; pulled: PulledRow },
): Promise<void> {
  const { id, businessId, columns, waiting, sent, open } = record;
  const there = shorten(stored);
  const changed = [...columns.keys()];
  const news: News = {
    since: String(stored.updated_at),
    isOfOthers: Object.keys(stored).some(
      (column) => column !== 'updated_at' && !columns.has(column) && own[column] !== stored[column],
    ),
  };
  const stands = (column: string): boolean => {
    const noted = columns.get(column);
    if (isFinal(type, stored, column)) return false;
    return !noted || isUnheard(noted, there[column], news);
  };
  const standing = changed
    .map((column) => unitOf(type, column))
    .flatMap((unit) => (unit.every(stands) ? unit : []))
    .filter((column) => own[column] !== stored[column]);

  // The service may leave out what it has never heard of: the change still stands in the row, which has to look newer.
  if (standing.length === 0 && waiting.length > 0 && changed.some((column) => !(column in pulled))) {
    return updateRow(tx, ENTITY_TABLE_MAP[type], id, { updated_at: own.updated_at! });
  }
  await forgetChanges(tx, standing.length > 0 ? [...waiting, ...sent] : waiting);
  if (standing.length === 0) return;
  const remade: Remade = {
    changedAt: Object.fromEntries(changed.map((column) => [column, columns.get(column)!.changedAt])),
    wasSent: waiting.length === 0,
  };
  const changes = Object.fromEntries([...standing, 'updated_at'].map((column) => [column, own[column]]));
  await changeRecord(tx, businessId, type, id, changes, { remade, entryId: open });
}

interface News {
  /** The time that another phone has given to the record. */
  since: string;
  /** Something has changed that this phone has left alone. */
  isOfOthers: boolean;
}

/** Whether nobody else can have meant what the column holds now. */
function isUnheard({ held, changedAt, sent }: ChangedColumn, there: unknown, news: News): boolean {
  if (!sent) return held.includes(there) || changedAt >= news.since;
  if (!held.includes(there)) return false;
  // Written before the service had the change, or sent at the same moment. A time that is still to come is that of
  // another clock and says neither; but who changes something else and puts this back, all since the last pull?
  const isOfOtherClock = news.isOfOthers && news.since > nowISO();
  return news.since <= sent.sentAt || wasSentWithin(sent, isOfOtherClock ? PULL_EVERY_MS : 0);
}

interface NotedEntry {
  entryId: string;
  id: string;
  businessId: string;
  status: string;
  sentAt: string | null;
  note: string;
}

async function findChangedRecords(tx: Tx, type: EntityType, pulled: PulledRow[]): Promise<ChangedRecord[]> {
  const entries = await tx.all<NotedEntry>(
    `SELECT q.id AS entryId, q.entity_id AS id, q.business_id AS businessId, q.sync_status AS status,
       q.last_attempt_at AS sentAt, schema_meta.value AS note
     FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY}
     WHERE ${IS_CHANGE_NOTE} AND q.entity_type = ?
       AND q.entity_id IN (SELECT value FROM json_each(?)) ORDER BY q.rowid`,
    [type, JSON.stringify(pulled.map((row) => row?.id))],
  );
  const records = new Map<string, ChangedRecord>();
  for (const { entryId, id, businessId, status, sentAt, note } of entries) {
    const { at, before, remade } = JSON.parse(note) as ChangeNote;
    const isSent = status === 'COMPLETED';
    if (isSent && remade?.wasSent) continue;
    const { updated_at: knownAt, ...columns } = before;
    const record: ChangedRecord = records.get(id) ?? {
      id,
      businessId,
      columns: new Map(),
      knownAt: String(knownAt),
      waiting: [],
      sent: [],
      open: undefined,
    };
    records.set(id, record);
    record[isSent ? 'sent' : 'waiting'].push(entryId);
    if (status === 'PENDING' || status === 'FAILED') record.open = entryId;
    for (const [column, value] of Object.entries(columns)) {
      record.columns.set(column, {
        held: [...(record.columns.get(column)?.held ?? []), value],
        changedAt: remade?.changedAt[column] ?? at,
        sent: isSent ? { entryId, sentAt: String(sentAt) } : null,
      });
    }
  }
  return [...records.values()];
}

/**
 * Forgets the changes that the service had a moment before a pull began: that pull has brought whatever was sent without
 * knowing of them. Later than that, somebody may have meant it. Where the phone has slept meanwhile, the next pull does it.
 */
export async function forgetSentChanges(tx: Tx, owners: string[], pullBegun: Moment): Promise<void> {
  const pullMs = msSince(pullBegun);
  if (pullMs === null) return;
  const sent = await tx.all<{ entryId: string; sentAt: string }>(
    `SELECT q.id AS entryId, last_attempt_at AS sentAt
     FROM schema_meta CROSS JOIN sync_queue q ON q.id = ${NOTED_ENTRY}
     WHERE ${IS_CHANGE_NOTE} AND sync_status = 'COMPLETED' AND business_id IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(owners)],
  );
  const old = sent.filter((entry) => !wasSentWithin(entry, pullMs)).map(({ entryId }) => entryId);
  await forgetChanges(tx, old);
}
