import type { Tx } from './connection';
import type { Tables } from './rows';
import { ENTITY_TABLE_MAP, type EntityType, enqueueSync } from './syncQueue';
import { type Columns, insertRow, updateRow } from './writeRow';

// A record that other phones share is written here, so that it never exists without its queue entry.

type RowOf<Type extends EntityType> = Tables[(typeof ENTITY_TABLE_MAP)[Type]];

/** Adds a record of a business and queues it. */
export async function addRecord<Type extends EntityType>(
  tx: Tx,
  businessId: string,
  entityType: Type,
  row: Partial<RowOf<Type>> & { id: string },
): Promise<void> {
  await insertRow(tx, ENTITY_TABLE_MAP[entityType], row as Columns);
  await enqueueSync(tx, { businessId, entityType, entityId: row.id, operationType: 'CREATE' });
}

/** Sets columns of a record of a business and queues it. */
export async function changeRecord<Type extends EntityType>(
  tx: Tx,
  businessId: string,
  entityType: Type,
  id: string,
  changes: Partial<RowOf<Type>>,
): Promise<void> {
  await updateRow(tx, ENTITY_TABLE_MAP[entityType], id, changes as Columns);
  await enqueueSync(tx, { businessId, entityType, entityId: id, operationType: 'UPDATE' });
}
