import type { Tx } from '@/db/connection';
import { nowISO } from '@/db/ids';
import type { ReapproOrderRow } from '@/db/rows';
import { SERVICE_COLUMNS } from '@/db/serviceColumns';
import { changeRecord } from '@/db/syncedRecords';
import { enqueueSync, IS_UNSENT } from '@/db/syncQueue';
import { type Columns, setColumns, updateRow } from '@/db/writeRow';

// Of people, businesses and quotes, the service decides some columns, whichever row is newer, and the phone may know what
// nobody else does. An order to a supplier can be paid on one phone and delivered on another.

interface Received {
  row: Columns;
  known: Columns;
  isNewer: boolean;
  /** Who works on this phone. */
  signedInId: string;
}

/** Writes a received row into the known one, by table. */
export const MERGES: Partial<Record<string, (tx: Tx, received: Received) => Promise<void>>> = {
  users: mergeUser,
  businesses: mergeBusiness,
  reappro_orders: mergeReapproOrder,
  quotes: mergeQuote,
};

async function mergeBusiness(tx: Tx, { row, known, isNewer }: Received): Promise<void> {
  const taken = isNewer ? { ...row } : pick(row, [...SERVICE_COLUMNS.BUSINESS, 'certification_status']);
  if (await hasUnsentRequest(tx, known)) for (const column of REQUEST) delete taken[column];
  await write(tx, 'businesses', row, taken);
}

/** The request for certification, which the service answers. */
const REQUEST = [
  'certification_status',
  'certification_requested_at',
  'charter_version',
  'charter_accepted_at',
];

async function hasUnsentRequest(tx: Tx, business: Columns): Promise<boolean> {
  if (business.certification_status !== 'PENDING') return false;
  const entry = await tx.first(
    `SELECT id FROM sync_queue WHERE ${IS_UNSENT} AND entity_type = 'BUSINESS' AND entity_id = ? AND created_at >= ?`,
    [business.id!, business.certification_requested_at ?? ''],
  );
  return entry !== null;
}

async function mergeUser(tx: Tx, { row, known, signedInId, ...received }: Received): Promise<void> {
  // What the service has told of a person in other replies is noted here without a new time.
  const isNewer = received.isNewer && row.updated_at !== known.updated_at;
  const taken = isNewer ? { ...row } : pick(row, SERVICE_COLUMNS.USER);
  if (!isNewer || row.first_name) return write(tx, 'users', row, taken);

  // Nobody has told the service who this is: what its row lacks, it takes from nobody.
  const kept = Object.keys(taken).filter((column) => isBlank(taken[column]) && !isBlank(known[column]));
  for (const column of kept) delete taken[column];
  await write(tx, 'users', row, taken);
  if (kept.length === 0 || known.id !== signedInId) return;
  // Now it learns it, whatever this phone's clock says.
  await updateRow(tx, 'users', signedInId, { updated_at: nowISO() });
  await enqueueSync(tx, {
    businessId: signedInId,
    entityType: 'USER',
    entityId: signedInId,
    operationType: 'UPDATE',
  });
}

/** Once a sale was made from it, a quote is frozen, however newly the phone has changed it. */
async function mergeQuote(tx: Tx, { row, isNewer }: Received): Promise<void> {
  await write(tx, 'quotes', row, isNewer ? { ...row } : pick(row, SERVICE_COLUMNS.QUOTE));
}

/** What has been paid or delivered stays so: the newer row may come from a phone that hasn't heard of it. */
async function mergeReapproOrder(tx: Tx, { row, known, isNewer }: Received): Promise<void> {
  if (!isNewer) return;
  await write(tx, 'reappro_orders', row, { ...row });
  const kept: Partial<ReapproOrderRow> = {};
  const { expense_id, stock_update_status, delivered_quantity } = known as unknown as ReapproOrderRow;
  if (expense_id && !row.expense_id) kept.expense_id = expense_id;
  if (stock_update_status === 'MIS_A_JOUR' && row.stock_update_status !== 'MIS_A_JOUR') {
    Object.assign(kept, { stock_update_status, delivered_quantity });
  }
  if (Object.keys(kept).length === 0) return;
  const changes = { ...kept, updated_at: nowISO() };
  await changeRecord(tx, String(known.business_id), 'REAPPRO_ORDER', String(known.id), changes);
}

const isBlank = (value: unknown): boolean => value === null || value === undefined || value === '';

const pick = (row: Columns, columns: readonly string[]): Columns =>
  Object.fromEntries(Object.entries(row).filter(([column]) => columns.includes(column)));

async function write(tx: Tx, table: string, { id }: Columns, { id: _, ...changes }: Columns): Promise<void> {
  if (Object.keys(changes).length > 0) await setColumns(tx, table, String(id), changes);
}
