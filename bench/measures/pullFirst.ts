import { ENTITY_TABLE_MAP } from '@/db/syncQueue';
import { forceFullResync } from '@/sync/pull';
import { saveRecord } from '../../local-service/records';
import type { MakeMeasure } from '../run';
import { openService, readLastSales, upsertBare } from '../service';

const SALES = 6_200;

const measure: MakeMeasure = async (shop) => {
  const service = await openService(shop);
  const sample = readLastSales(shop, SALES);
  service.transaction(() => {
    for (const [type, rows] of sample) {
      for (const row of rows) saveRecord(service, type, { ownerId: shop.businessId, row });
    }
  })();
  const count = sample.reduce((sum, [, rows]) => sum + rows.length, 0);

  /** As on a phone that has none of these rows yet. */
  function forget(): void {
    shop.bare.pragma('foreign_keys = OFF');
    shop.bare.transaction(() => {
      for (const [type, rows] of sample) {
        const remove = shop.bare.prepare(`DELETE FROM ${ENTITY_TABLE_MAP[type]} WHERE id = ?`);
        for (const { id } of rows) remove.run(id);
      }
    })();
    shop.bare.pragma('foreign_keys = ON');
  }

  let longestWait = 0;
  return {
    name: `First pull, ${count} rows`,
    rounds: 5,
    prepare: forget,
    app: async () => {
      let isPulling = true;
      const pull = forceFullResync(shop.businessId).finally(() => {
        isPulling = false;
      });
      for (let last = performance.now(); isPulling; last = performance.now()) {
        await new Promise((resolve) => setTimeout(resolve, 0));
        await shop.db.first('SELECT name FROM articles LIMIT 1');
        longestWait = Math.max(longestWait, performance.now() - last);
      }
      const { entitiesReceived = 0, errorMessage } = await pull;
      if (entitiesReceived < count) throw new Error(errorMessage ?? `${entitiesReceived} rows came`);
    },
    bare: () => upsertBare(shop, sample),
    remark: () => `others waited up to ${longestWait.toFixed()} ms`,
  };
};

export default measure;
