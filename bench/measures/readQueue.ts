import { enqueueSync } from '@/db/syncQueue';
import { getWaitingEntries } from '@/sync/pushPass';
import { IS_WAITING } from '@/sync/status';
import type { MakeMeasure } from '../run';

const ENTRIES = 5_000;
const TYPES = ['RECEIPT', 'SALE', 'SALE_ITEM', 'STOCK_MOVEMENT', 'SALE_PAYMENT'] as const;

const measure: MakeMeasure = async ({ db, bare, businessId }) => {
  await db.transaction(async (tx) => {
    for (let entry = 0; entry < ENTRIES; entry++) {
      const entityType = TYPES[entry % TYPES.length]!;
      await enqueueSync(tx, { businessId, entityType, entityId: `${entry}`, operationType: 'CREATE' });
    }
  });
  return {
    name: `${ENTRIES} queue entries in push order`,
    app: () => getWaitingEntries(db),
    bare: () => bare.prepare(`SELECT * FROM sync_queue WHERE ${IS_WAITING} ORDER BY created_at, rowid`).all(),
  };
};

export default measure;
