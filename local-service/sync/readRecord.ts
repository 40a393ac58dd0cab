import { NUMBER_COLUMNS } from '@/db/rows';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import { NO_CLOCK_FROM } from '@/db/writeRow';
import type { RecordRow } from '../records';
import { refuse } from '../refusals';

/** A pushed record with the kinds of values that every reader may count on. What no phone writes is refused for good. */
export function readRecord(type: EntityType, payload: RecordRow): RecordRow {
  const numbers = NUMBER_COLUMNS[ENTITY_TABLE_MAP[type]] ?? [];
  const row: RecordRow = { ...payload };
  for (const [column, value] of Object.entries(payload)) {
    if (value === null) continue;
    if (typeof value === 'object') throw unreadable();
    if (!numbers.includes(column)) row[column] = String(value);
  }
  // A clock that is wrong by years still tells which change came later.
  if (row.updated_at != null && !isTime(row.updated_at, '2100')) throw unreadable();
  return row;
}

/** Whether a clock can have shown it. */
export const isTime = (value: unknown, end = NO_CLOCK_FROM): boolean =>
  /^\d{4}-\d\d-\d\d[T ]/.test(String(value)) &&
  String(value) < end &&
  !Number.isNaN(Date.parse(String(value)));

export const unreadable = () => refuse(400, 'Enregistrement illisible.', { permanent: true });
