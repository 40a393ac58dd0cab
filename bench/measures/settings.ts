import { getUserRoleForBusiness } from '@/services/accounts/businesses';
import { getMyEffectivePermissions } from '@/services/accounts/permissions';
import { getUserById } from '@/services/accounts/users';
import { listBlockedOperations, refreshSyncStatus } from '@/sync/status';
import { recordReads } from '../replay';
import type { MakeMeasure } from '../run';

const WAITING = 20_000;

/** What `Settings` and its sync sheet read, while a day of work waits for the server and a part of it was refused. */
const measure: MakeMeasure = async (shop) => {
  const { businessId, userId, bare } = shop;
  const add = bare.prepare(
    `INSERT INTO sync_queue
       (id, business_id, entity_type, entity_id, operation_type, sync_status, retry_count, created_at, updated_at)
     VALUES (?, ?, 'SALE', ?, 'CREATE', ?, ?, ?, ?)`,
  );
  const now = new Date().toISOString();
  bare.transaction(() => {
    for (let entry = 0; entry < WAITING; entry++) {
      const isRefused = entry % 100 === 0;
      const id = `waiting-${entry}`;
      add.run(id, businessId, id, isRefused ? 'FAILED' : 'PENDING', isRefused ? 20 : 0, now, now);
    }
  })();
  const read = async () => {
    await getUserById(userId);
    await getMyEffectivePermissions(businessId, await getUserRoleForBusiness(businessId, userId));
    await refreshSyncStatus();
    await listBlockedOperations();
  };
  return {
    name: `Settings and sync sheet, ${WAITING} entries waiting`,
    rounds: 100,
    app: read,
    bare: await recordReads(shop, read),
    finish: async () => {
      bare.exec(`DELETE FROM sync_queue WHERE id LIKE 'waiting-%'`);
      return '';
    },
  };
};

export default measure;
