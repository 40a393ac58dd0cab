import { API_BASE_URL } from '@/api/config';
import { loadToken } from '@/api/sessionStorage';
import { httpTransport } from '@/sync/httpTransport';
import { runSyncCycle } from '@/sync/pushPass';
import type { MakeMeasure } from '../run';
import { openService } from '../service';

const ENTRIES = 1_000;

const measure: MakeMeasure = async (shop) => {
  const { bare, businessId } = shop;
  await openService(shop);
  const articles = bare
    .prepare(`SELECT id FROM articles WHERE category_id IS NULL LIMIT ${ENTRIES}`)
    .pluck()
    .all() as string[];
  const queue = bare.prepare(
    `INSERT INTO sync_queue (id, business_id, entity_type, entity_id, operation_type, created_at, updated_at)
     VALUES (?, ?, 'ARTICLE', ?, 'UPDATE', '2026', '2026')`,
  );
  const token = await loadToken();

  async function sendBare(articleId: string): Promise<void> {
    bare.prepare(`UPDATE sync_queue SET sync_status = 'PROCESSING' WHERE id = ?`).run(articleId);
    const payload = bare.prepare('SELECT * FROM articles WHERE id = ?').get(articleId);
    const push = { businessId, entityType: 'ARTICLE', entityId: articleId, operationType: 'UPDATE', payload };
    const reply = await fetch(`${API_BASE_URL}/sync/push`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${token}` },
      body: JSON.stringify(push),
    });
    await reply.text();
    bare.prepare(`UPDATE sync_queue SET sync_status = 'COMPLETED' WHERE id = ?`).run(articleId);
  }

  return {
    name: `Push pass of ${ENTRIES} entries, requests included`,
    rounds: 5,
    prepare: bare.transaction(() => {
      bare.exec('DELETE FROM sync_queue');
      for (const id of articles) queue.run(id, businessId, id);
    }),
    app: async () => {
      const { succeeded } = await runSyncCycle(httpTransport);
      if (succeeded < ENTRIES) throw new Error(`Only ${succeeded} entries were taken`);
    },
    bare: async () => {
      for (const id of articles) await sendBare(id);
    },
  };
};

export default measure;
