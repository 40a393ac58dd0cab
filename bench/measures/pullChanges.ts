import { pullFromServer } from '@/sync/pull';
import { type RecordRow, saveRecord } from '../../local-service/records';
import type { MakeMeasure } from '../run';
import { openService, upsertBare } from '../service';

const ROWS = 100;

const measure: MakeMeasure = async (shop) => {
  const service = await openService(shop);
  const articles = shop.bare.prepare(`SELECT * FROM articles LIMIT ${ROWS}`).all() as RecordRow[];
  await pullFromServer(shop.businessId);
  return {
    name: `Pull of ${ROWS} changed rows`,
    prepare: () => {
      for (const row of articles) {
        row.updated_at = new Date().toISOString();
        saveRecord(service, 'ARTICLE', { ownerId: shop.businessId, row });
      }
    },
    app: () => pullFromServer(shop.businessId),
    bare: () => upsertBare(shop.bare, [['ARTICLE', articles]]),
  };
};

export default measure;
