import type { Tx } from './connection';
import { generateId, nowISO } from './ids';
import { newListeners } from './listeners';
import type { Columns } from './writeRow';

/**
 * Each synchronised entity type and the table that holds it. A new one may also belong into these lists:
 * - `SYNC_DEPENDENCY_ORDER`, below: what it names has to be sent before it
 * - `OWNERS` in `lostEntries.ts`: it has no `business_id`
 * - `SERVICE_COLUMNS` in `serviceColumns.ts`: the service alone decides some of its columns
 * - `STATES` in `sync/finalStates.ts`: a cancellation stands for good
 * - `TOGETHER` in `sync/ownChanges.ts`: some of its columns follow from one another
 * - `MERGES` in `sync/decidedTogether.ts`: the newer row doesn't count in all of its columns
 * - `COLLECTED` in `sync/applyRows.ts`: it tells that somebody has collected money
 * - `OWN_KEYS` in `sync/applyRows.ts`: there is only one of its kind, whatever its id
 * - `LEAVES` in `sync/purge.ts`: not everybody in the business may see it
 */
export const ENTITY_TABLE_MAP = {
  USER: 'users',
  BUSINESS: 'businesses',
  BUSINESS_USER: 'business_users',
  BUSINESS_SETTINGS: 'business_settings',
  ARTICLE_CATEGORY: 'article_categories',
  ARTICLE: 'articles',
  ARTICLE_CHARGE_ALLOCATION: 'article_charge_allocations',
  ARTICLE_HISTORY: 'article_history',
  REAPPRO_ORDER: 'reappro_orders',
  CUSTOMER: 'customers',
  EXPENSE_CATEGORY: 'expense_categories',
  SALE: 'sales',
  SALE_ITEM: 'sale_items',
  SALE_PAYMENT: 'sale_payments',
  QUOTE: 'quotes',
  QUOTE_ITEM: 'quote_items',
  ARTICLE_SUPPLIER_LINK: 'article_supplier_links',
  STOCK_MOVEMENT: 'stock_movements',
  CUSTOMER_DEBT: 'customer_debts',
  CHANGE_DUE: 'change_dues',
  CHANGE_RETURN: 'change_returns',
  EXPENSE: 'expenses',
  FINANCIAL_MOVEMENT: 'financial_movements',
  RECEIPT: 'receipts',
  USER_DEVICE: 'user_devices',
  AUDIT_LOG: 'audit_log',
  ECONOMIC_OBSERVATION: 'economic_observations',
  BUSINESS_TRUST_LEVEL_SNAPSHOT: 'business_trust_level_snapshots',
  ARTICLE_EXTERNAL_CONTENT: 'article_external_contents',
  CUSTOMER_NOTE: 'customer_notes',
  BUSINESS_CALENDAR_EVENT: 'business_calendar_events',
  ARTICLE_CUSTOM_FIELD: 'article_custom_fields',
  OPPORTUNITY: 'opportunities',
  OPPORTUNITY_ITEM: 'opportunity_items',
  FAVORITE: 'favorites',
} as const;

export type EntityType = keyof typeof ENTITY_TABLE_MAP;

/** The order in which types are sent and applied: parents before what names them. Types not listed come last. */
export const SYNC_DEPENDENCY_ORDER: readonly (EntityType | 'REMINDER')[] = [
  'USER',
  'BUSINESS',
  'BUSINESS_USER',
  'BUSINESS_SETTINGS',
  'ARTICLE_CATEGORY',
  'ARTICLE',
  'ARTICLE_CHARGE_ALLOCATION',
  'ARTICLE_HISTORY',
  'CUSTOMER',
  'EXPENSE_CATEGORY',
  'SALE',
  'SALE_ITEM',
  'SALE_PAYMENT',
  'QUOTE',
  'QUOTE_ITEM',
  'ARTICLE_SUPPLIER_LINK',
  'REAPPRO_ORDER',
  'STOCK_MOVEMENT',
  'CUSTOMER_DEBT',
  'CHANGE_DUE',
  'CHANGE_RETURN',
  'EXPENSE',
  'FINANCIAL_MOVEMENT',
  'RECEIPT',
  'REMINDER',
  'USER_DEVICE',
  'AUDIT_LOG',
  'ECONOMIC_OBSERVATION',
  'BUSINESS_TRUST_LEVEL_SNAPSHOT',
];

/**
 * Which queue entries the server does not have yet. Sent ones are kept, by the hundred thousand in time: asked
 * like this, the index by status leaves them out.
 */
export const IS_UNSENT = `sync_status IN ('PENDING', 'PROCESSING', 'FAILED')`;

export interface SyncRequest {
  /** The user's id for records of no business: users, devices, favourites. */
  businessId: string;
  entityType: EntityType;
  entityId: string;
  operationType: 'CREATE' | 'UPDATE';
}

/** Who has written what was queued. */
export type Writer = 'person' | 'sync';

const queued = newListeners<Writer>();

/** Who hears that something waits for the server. Its transaction may still be open. */
export const onQueued = queued.add;

const blocksOfSync = new WeakSet<Tx>();

/** Call it in a block in which the sync writes by itself: nobody waits for what it queues there. */
export const writeAsSync = (tx: Tx): void => void blocksOfSync.add(tx);

function tellQueued(tx: Tx, types: readonly EntityType[]): void {
  // Each look at the advice queues all of it anew: it leaves with what else is written.
  if (types.every((type) => type === 'ECONOMIC_OBSERVATION')) return;
  queued.tell(blocksOfSync.has(tx) ? 'sync' : 'person');
}

/** Queues a written row for the server. Call it after the write, in the same transaction. */
export async function enqueueSync(tx: Tx, request: SyncRequest): Promise<string> {
  const id = generateId();
  const now = nowISO();
  await tx.run(
    `INSERT INTO sync_queue (id, business_id, entity_type, entity_id, operation_type, sync_status, retry_count, created_at, updated_at)
     VALUES (?, ?, ?, ?, ?, 'PENDING', 0, ?, ?)`,
    [id, request.businessId, request.entityType, request.entityId, request.operationType, now, now],
  );
  tellQueued(tx, [request.entityType]);
  return id;
}

/** The same for many records of one type: thousands of articles can share a changed unit. */
export const enqueueSyncOfAll = (
  tx: Tx,
  { entityType, ...request }: Omit<SyncRequest, 'entityId'>,
  entityIds: readonly string[],
): Promise<string[]> =>
  enqueueInOrder(
    tx,
    request,
    entityIds.map((id) => [entityType, id]),
  );

/** The same for records of any types, in one statement: they are sent in the order in which they are given. */
export async function enqueueInOrder(
  tx: Tx,
  { businessId, operationType }: Omit<SyncRequest, 'entityType' | 'entityId'>,
  records: readonly (readonly [type: EntityType, id: string])[],
): Promise<string[]> {
  const now = nowISO();
  const ids = records.map(() => generateId());
  const { changes } = await tx.run(
    `INSERT INTO sync_queue (id, business_id, entity_type, entity_id, operation_type, sync_status, retry_count, created_at, updated_at)
     SELECT json_extract(value, '$[0]'), ?, json_extract(value, '$[1]'), json_extract(value, '$[2]'), ?, 'PENDING', 0, ?, ? FROM json_each(?) ORDER BY key`,
    [
      businessId,
      operationType,
      now,
      now,
      JSON.stringify(records.map(([type, id], index) => [ids[index], type, id])),
    ],
  );
  if (changes > 0) {
    tellQueued(
      tx,
      records.map(([type]) => type),
    );
  }
  return ids;
}

/** The whole current row of a synchronised record, or null when the phone does not hold it. */
export async function getEntityRow(tx: Tx, entityType: string, id: string): Promise<Columns | null> {
  if (!Object.hasOwn(ENTITY_TABLE_MAP, entityType)) return null;
  const table = ENTITY_TABLE_MAP[entityType as EntityType];
  return tx.first(`SELECT * FROM ${table} WHERE id = ?`, [id]);
}
