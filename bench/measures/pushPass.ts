import { signupPseudo } from '@/api/auth';
import { API_BASE_URL } from '@/api/config';
import { saveSession } from '@/api/sessionStorage';
import { enqueueSync } from '@/db/syncQueue';
import { createUser, getUserById } from '@/services/users';
import { httpTransport } from '@/sync/httpTransport';
import { runSyncCycle } from '@/sync/pushPass';
import { startService } from '../../local-service/service';
import type { MakeMeasure } from '../run';

const ENTRIES = 1_000;

/** Compared with the same requests and queue updates, one after another. */
const measure: MakeMeasure = async ({ db, bare }) => {
  const service = await startService({ port: Number(new URL(API_BASE_URL).port) });
  const { token, userId, pseudo } = await signupPseudo('Ama Mensah', 'Secret1!');
  if (!token || !userId) throw new Error('The service did not sign up');
  await saveSession(token, '', pseudo);
  await createUser({ id: userId, firstName: 'Ama', pseudo });
  const payload = await getUserById(userId);
  const body = { businessId: userId, entityType: 'USER', entityId: userId, operationType: 'UPDATE', payload };
  const setStatus = `UPDATE sync_queue SET sync_status = ?, updated_at = '' WHERE id = ?`;

  return {
    name: `Push ${ENTRIES} entries to the local service`,
    rounds: 3,
    prepare: () =>
      db.transaction(async (tx) => {
        await tx.run('DELETE FROM sync_queue');
        const entry = { businessId: userId, entityType: 'USER', entityId: userId } as const;
        for (let count = 0; count < ENTRIES; count++) {
          await enqueueSync(tx, { ...entry, operationType: 'UPDATE' });
        }
      }),
    app: () => runSyncCycle(httpTransport),
    bare: async () => {
      for (const id of bare.prepare('SELECT id FROM sync_queue').pluck().all()) {
        bare.prepare(setStatus).run('PROCESSING', id);
        await fetch(`${service.address}/sync/push`, {
          method: 'POST',
          headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
          body: JSON.stringify(body),
        }).then((reply) => reply.text());
        bare.prepare(setStatus).run('COMPLETED', id);
      }
    },
    end: service.close,
  };
};

export default measure;
