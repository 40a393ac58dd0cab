import type { Tables } from '@/db/rows';
import type { ENTITY_TABLE_MAP, EntityType } from '@/db/syncQueue';
import { serviceTime } from './clock';
import type { ServiceDatabase } from './database';

/** A record as phones send and receive it: its columns by name. */
export type RecordRow = { id: string } & Record<string, unknown>;

/** The same with the columns that the phones' table has. */
export type RowOf<Type extends EntityType> = RecordRow & Tables[(typeof ENTITY_TABLE_MAP)[Type]];

export interface StoredRecord<Row = RecordRow> {
  /** The business, or the user for records of no business. */
  ownerId: string;
  row: Row;
}

export function createRecordTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS records (
      type TEXT NOT NULL,
      id TEXT NOT NULL,
      owner_id TEXT NOT NULL,
      received_at TEXT NOT NULL,
      body TEXT NOT NULL,
      PRIMARY KEY (type, id)
    );
    CREATE INDEX IF NOT EXISTS records_by_owner ON records (owner_id, received_at);
    CREATE INDEX IF NOT EXISTS records_by_type ON records (owner_id, type);
  `);
}

export function findRecord<Type extends EntityType>(
  db: ServiceDatabase,
  type: Type,
  id: string,
): StoredRecord<RowOf<Type>> | null {
  const found = db
    .prepare<string[], { owner_id: string; body: string }>(
      'SELECT owner_id, body FROM records WHERE type = ? AND id = ?',
    )
    .get(type, id);
  return found ? { ownerId: found.owner_id, row: JSON.parse(found.body) } : null;
}

/** Stores the whole record. Phones get it with their next pull, also when the service's clock is set back meanwhile. */
export function saveRecord(
  db: ServiceDatabase,
  type: EntityType,
  { ownerId, row }: StoredRecord,
  receivedAt = serviceTime(),
): void {
  db.prepare(
    `INSERT INTO records (type, id, owner_id, received_at, body) VALUES (?, ?, ?, ?, ?)
     ON CONFLICT (type, id) DO UPDATE SET received_at = max(received_at, excluded.received_at), body = excluded.body`,
  ).run(type, row.id, ownerId, receivedAt, JSON.stringify(row));
}

/** A change made by the service itself: newer than what any phone holds, also one whose clock is ahead. */
export function changeRecord(
  db: ServiceDatabase,
  type: EntityType,
  id: string,
  changes: Record<string, unknown>,
): void {
  const stored = findRecord(db, type, id);
  if (!stored) throw new Error(`No ${type} ${id}`);
  const known = Date.parse(String((stored.row as RecordRow).updated_at)) || 0;
  const updated_at = new Date(Math.max(Date.now(), known + 1)).toISOString();
  const row = { ...stored.row, ...changes, updated_at };
  saveRecord(db, type, { ...stored, row });
}

export const listRecords = <Type extends EntityType>(
  db: ServiceDatabase,
  type: Type,
  ownerId: string,
): RowOf<Type>[] =>
  db
    .prepare<string[], { body: string }>(
      'SELECT body FROM records WHERE type = ? AND owner_id = ? ORDER BY rowid',
    )
    .all(type, ownerId)
    .map(({ body }) => JSON.parse(body));
