/*
 * Gives one product 10,000 restocks, then compares reading its stock card through the app with two
 * plain selects, one for the article and one for its active movements by date. The filling happens
 * while the measure is made, so no round times it, and nothing here takes the movements out again.
 */
import { getStockCardDetail } from '@/services/catalogue/stock';
import { addStockMovement } from '@/services/catalogue/stockLedger';
import type { MakeMeasure } from '../run';

const MOVEMENTS = 10_000;

const measure: MakeMeasure = async ({ db, bare, businessId, userId }) => {
  const articleId = bare
    .prepare(`SELECT id FROM articles WHERE article_type = 'PRODUCT'`)
    .pluck()
    .get() as string;
  await db.transaction(async (tx) => {
    for (let movement = 0; movement < MOVEMENTS; movement++) {
      // One minute apart from the start of 1970: movement 60 is dated 01:00.
      await addStockMovement(tx, {
        businessId,
        articleId,
        type: 'RESTOCK',
        direction: 'IN',
        quantity: 1,
        userId,
        at: new Date(movement * 60_000).toISOString(),
      });
    }
  });
  return {
    name: `Stock card with ${MOVEMENTS} movements`,
    app: () => getStockCardDetail(articleId),
    bare: () => {
      const article = bare.prepare('SELECT * FROM articles WHERE id = ?').get(articleId);
      const movements = bare
        .prepare(
          `SELECT id, movement_date, movement_type, direction, quantity FROM stock_movements
           WHERE article_id = ? AND movement_status = 'ACTIVE' ORDER BY movement_date`,
        )
        .all(articleId);
      return { article, movements };
    },
  };
};

export default measure;
