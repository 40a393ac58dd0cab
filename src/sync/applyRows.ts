import type { SqlValue, Tx } from '@/db/connection';
import { type ColumnNames, fillNewColumns } from '@/db/newColumns';
import { ensureBusiness } from '@/db/placeholders';
import { PHONE_COLUMNS } from '@/db/serviceColumns';
import { ENTITY_TABLE_MAP, type EntityType, SYNC_DEPENDENCY_ORDER } from '@/db/syncQueue';
import {
  type Columns,
  groupByColumns,
  insertRow,
  insertStatement,
  NO_CLOCK_FROM,
  setColumns,
} from '@/db/writeRow';
import { PASSWORD_MARKER } from '@/services/accounts/users';
import { MERGES } from './decidedTogether';
import { keepingCancelled } from './finalStates';
import { underOwnChanges } from './ownChanges';
import { dropLateLines, settleQuoteLines, withTotalsInLine } from './quoteLines';
import { noteReceived } from './receivedRecords';
import { ensureReferences, type PulledRow } from './references';
import { inShortTurns, type Step } from './shortTurns';

/** Rows by entity type, as the server sends them. */
export type PulledEntities = Record<string, PulledRow[]>;

export interface AppliedRows {
  received: number;
  /** The sales and repayments on which another phone may have collected too. */
  collected: string[];
  /** The movements that put a product under stock control. */
  counted: string[];
  /** One text for each row that could not be stored. */
  failures: string[];
}

/** Sales that may have been taken off the shelf by one phone and cancelled by another. */
export interface SalesOfOthers {
  cancelled: string[];
  /** The lines that took something off. */
  takenOff: string[];
}

const BEGIN_TRACKING: readonly unknown[] = ['INITIAL_STOCK', 'RESTOCK'];

interface PulledPart {
  type: EntityType;
  rows: PulledRow[];
}

const ROWS_PER_STATEMENT = 200;

export interface Intake {
  /** Stores some rows of the reply; the next ones, and what these name, may still be on their way. */
  take(entities: PulledEntities): Promise<void>;
  /** Call it when all rows come again. */
  beginAnew(): void;
  /** Stores what had to wait for all others. */
  finish(): Promise<AppliedRows & SalesOfOthers>;
  /** Whether any row was stored, also when the rest never came. */
  hasStored(): boolean;
}

/**
 * What tells that the rest is there comes last, whatever the order of the reply: a shop opens once it is known with its
 * members, and a sale that has its receipt can be cancelled.
 */
const LAST: readonly EntityType[] = ['BUSINESS', 'BUSINESS_USER', 'RECEIPT'];

/** Where these records name what was collected. The receipt of a repayment comes last. */
const COLLECTED: Partial<Record<EntityType, string>> = { RECEIPT: 'source_entity_id', CHANGE_DUE: 'sale_id' };

/**
 * Stores what the server sends for a business, newer rows over older ones, and in known rows the new columns given. A row
 * that fails stops no other.
 */
export function openIntake(
  businessId: string,
  signedInId: string,
  check: () => Promise<void>,
  newColumns: ColumnNames = {},
): Intake {
  const puller: Puller = { businessId, signedInId, newColumns };
  let applied: AppliedRows = { received: 0, collected: [], counted: [], failures: [] };
  let last: PulledPart[] = [];
  let storedBefore = false;
  let isNamed = false;
  let sales: SalesOfOthers = { cancelled: [], takenOff: [] };

  function* steps(parts: Iterable<PulledPart>): Generator<Step> {
    for (const part of parts) {
      yield async (tx) => {
        const failed = await applyPart(tx, part, puller);
        applied.received += part.rows.length - failed.length;
        const named = COLLECTED[part.type];
        if (named) applied.collected.push(...part.rows.map((row) => String(row?.[named])));
        for (const row of part.rows) noteForStock(row);
        failed.forEach(report);
      };
    }
  }

  const noteForStock = (row: PulledRow | null) => {
    if (BEGIN_TRACKING.includes(row?.movement_type)) applied.counted.push(String(row?.id));
    if (row?.movement_type === 'SALE') sales.takenOff.push(String(row.source_entity_id));
    if (row?.sale_status === 'CANCELLED') sales.cancelled.push(String(row.id));
  };

  const report = ({ type, row, error }: FailedRow) => {
    console.warn(`[pullSync] échec sur ${type} ${row?.id}`, error);
    applied.failures.push(`${type}:${row?.id} — ${messageOf(error)}`);
  };

  async function take(entities: PulledEntities): Promise<void> {
    const parts: PulledPart[] = [];
    for (const part of inParts(entities)) (LAST.includes(part.type) ? last : parts).push(part);
    if (parts.length === 0) return;
    const nameBusiness: Step = (tx) => ensureBusiness(tx, businessId);
    await inShortTurns([...(isNamed ? [] : [nameBusiness]), ...steps(parts)], check);
    isNamed = true;
    noteReceived(parts.reduce((sum, part) => sum + part.rows.length, 0));
  }

  function beginAnew(): void {
    storedBefore ||= applied.received > 0;
    applied = { received: 0, collected: [], counted: [], failures: [] };
    last = [];
    sales = { cancelled: [], takenOff: [] };
  }

  async function finish(): Promise<AppliedRows & SalesOfOthers> {
    last.sort((one, other) => LAST.indexOf(one.type) - LAST.indexOf(other.type));
    await inShortTurns(steps(last), check);
    return { ...applied, ...sales };
  }

  return { take, beginAnew, finish, hasStored: () => storedBefore || applied.received > 0 };
}

/** Parents before what names them, a statement's worth at a time. Types without a table are left out. */
function* inParts(entities: PulledEntities): Generator<PulledPart> {
  const listed: string[] = SYNC_DEPENDENCY_ORDER.filter((type) => Object.hasOwn(entities, type));
  const others = Object.keys(entities).filter((type) => !listed.includes(type));
  for (const type of [...listed, ...others]) {
    const rows = entities[type];
    if (!Array.isArray(rows) || !isSynchronised(type)) continue;
    for (let start = 0; start < rows.length; start += ROWS_PER_STATEMENT) {
      yield { type, rows: rows.slice(start, start + ROWS_PER_STATEMENT) };
    }
  }
}

const isSynchronised = (type: string): type is EntityType => Object.hasOwn(ENTITY_TABLE_MAP, type);

interface FailedRow {
  type: EntityType;
  row: PulledRow;
  error: unknown;
}

interface Puller {
  businessId: string;
  signedInId: string;
  newColumns: ColumnNames;
}

async function applyPart(tx: Tx, part: PulledPart, puller: Puller): Promise<FailedRow[]> {
  const { businessId } = puller;
  const store = () => storePart(tx, part, puller);
  if (part.type === 'QUOTE_ITEM') {
    const lines = part.rows.filter(hasId);
    return withTotalsInLine(tx, lines, async () => {
      const failed = await store();
      await settleQuoteLines(tx, lines);
      return failed;
    });
  }
  const failed = await keepingCancelled(tx, { ...part, businessId }, () => underOwnChanges(tx, part, store));
  if (part.type === 'QUOTE') await dropLateLines(tx, part.rows);
  return failed;
}

/** Stores rows with the same columns in one statement, or each by itself when one of them is refused. */
async function storePart(
  tx: Tx,
  { type, rows: sent }: PulledPart,
  { signedInId, newColumns }: Puller,
): Promise<FailedRow[]> {
  const table = ENTITY_TABLE_MAP[type];
  const rows = sent.filter(hasId);
  const failed: FailedRow[] = sent
    .filter((row) => !hasId(row))
    .map((row) => ({ type, row, error: 'ligne sans identifiant' }));
  const columns = await columnsOf(tx, table);
  await ensureReferences(tx, table, rows);
  const sources = new Map<Columns, PulledRow>();
  for (const row of rows) sources.set(await withKnownId(tx, table, toColumns(row, columns)), row);
  const names = newColumns[table];
  if (names) await fillNewColumns(tx, type, { rows: [...sources.keys()], names });
  // A server may leave out what is empty: then the rows of one type differ in their columns.
  for (const alike of groupByColumns([...sources.keys()])) {
    if (!MERGES[table] && (await upsertRows(tx, table, alike))) continue;
    for (const row of alike) {
      try {
        await applyRow(tx, table, row, signedInId);
      } catch (error) {
        if (isPhoneFailure(error)) throw error;
        failed.push({ type, row: sources.get(row)!, error });
      }
    }
  }
  return failed;
}

const hasId = (row: PulledRow | null): boolean => typeof row?.id === 'string';

/**
 * A full or broken storage refuses every row: the pull has to come again, not to go on without them. A rule of the table
 * refuses only this one, and is quoted whole: 'LOCKED' is the state of a quote.
 */
const isPhoneFailure = (error: unknown): boolean =>
  /\b(disk|locked)\b/i.test(messageOf(error)) && !/constraint failed/i.test(messageOf(error));

/** Looks first and writes then: an upsert refuses a row that lacks a required column even when it is known. */
async function applyRow(tx: Tx, table: string, row: Columns, signedInId: string): Promise<void> {
  const { id = null, ...changes } = row;
  const known = await tx.first<Columns>(`SELECT * FROM ${table} WHERE id = ?`, [id]);
  const merge = MERGES[table];
  if (!known) await insertRow(tx, table, row);
  else if (merge) await merge(tx, { row, known, isNewer: isNewer(row, known), signedInId });
  else if (isNewer(row, known)) await setColumns(tx, table, String(id), changes);
}

/** The same rule for one row. */
const isNewer = (row: Columns, known: Columns): boolean => {
  if (!row.updated_at || !known.updated_at) return false;
  if (row.updated_at !== known.updated_at) {
    return row.updated_at > known.updated_at || known.updated_at >= NO_CLOCK_FROM;
  }
  return Object.keys(row).some((column) => row[column] !== known[column]);
};

/**
 * Two phones may have changed a record at the same time: then what the service has counts, or they would never agree.
 * Most rows with the same time are equal, and writing them again would cost a full pull dearly.
 */
const isNews = (table: string, columns: string[]): string => {
  const [here, there] = [table, 'excluded'].map((row) => columns.map((column) => `${row}.${column}`).join());
  return `excluded.updated_at > ${table}.updated_at OR ${table}.updated_at >= '${NO_CLOCK_FROM}'
    OR (excluded.updated_at = ${table}.updated_at AND (${there}) IS NOT (${here}))`;
};

/** False when one of the rows is refused, and with it all: which one, and why, only the rows by themselves tell. */
async function upsertRows(tx: Tx, table: string, rows: Columns[]): Promise<boolean> {
  const columns = Object.keys(rows[0]!);
  const changes = columns
    .filter((column) => column !== 'id')
    .map((column) => `${column} = excluded.${column}`);
  const onConflict = columns.includes('updated_at')
    ? `DO UPDATE SET ${changes.join(', ')} WHERE ${isNews(table, columns)}`
    : 'DO NOTHING';
  try {
    await tx.run(
      `${insertStatement(table, rows[0]!, rows.length)} ON CONFLICT (id) ${onConflict}`,
      rows.flatMap((row) => Object.values(row)),
    );
    return true;
  } catch {
    return false;
  }
}

/** The values that the local table has a column for, as SQLite stores them. */
function toColumns(row: PulledRow, known: ReadonlySet<string>): Columns {
  const columns: Columns = {};
  for (const [name, value] of Object.entries(row)) {
    if (known.has(name)) columns[name] = toSqlValue(value);
  }
  // Screens only need to know that there is a password; that one is missing here does not mean that there is none.
  if (columns.password_hash) columns.password_hash = PASSWORD_MARKER;
  else delete columns.password_hash;
  for (const column of PHONE_COLUMNS) delete columns[column];
  return columns;
}

function toSqlValue(value: unknown): SqlValue {
  if (typeof value === 'boolean') return Number(value);
  if (typeof value === 'object' && value !== null) return JSON.stringify(value);
  return value as SqlValue;
}

/** What makes a row the only one of its kind, whatever its id. */
const OWN_KEYS: Partial<Record<string, readonly string[]>> = {
  business_users: ['business_id', 'user_id'],
  business_settings: ['business_id'],
  favorites: ['owner_id', 'owner_type', 'entity_type', 'entity_id'],
};

/** The phone may hold the same membership, settings or favourite under an id of its own: that one stays. */
async function withKnownId(tx: Tx, table: string, row: Columns): Promise<Columns> {
  const key = OWN_KEYS[table];
  if (!key?.every((column) => row[column] != null)) return row;
  const known = await tx.first<{ id: string }>(
    `SELECT id FROM ${table} WHERE ${key.map((column) => `${column} = ?`).join(' AND ')}`,
    key.map((column) => row[column]!),
  );
  return known ? { ...row, id: known.id } : row;
}

/** The layout is settled before the first pull. */
const knownColumns = new Map<string, ReadonlySet<string>>();

async function columnsOf(tx: Tx, table: string): Promise<ReadonlySet<string>> {
  const known = knownColumns.get(table);
  if (known) return known;
  const rows = await tx.all<{ name: string }>(`PRAGMA table_info(${table})`);
  const columns = new Set(rows.map((row) => row.name));
  knownColumns.set(table, columns);
  return columns;
}

const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error));
