import { getDatabase, type Tx } from '@/db/connection';
import {
  addStockMovement,
  exitId,
  IS_FIRST_COUNT,
  STARTS_TRACKING,
  type StockMovement,
  undoSecondCounts,
} from '@/services/catalogue/stockLedger';
import { type Cancellation, hasUnrestoredStock, restoreStock } from '@/services/sales/reversals';
import type { AppliedRows, SalesOfOthers } from './applyRows';
import { inShortTurns, type Step } from './shortTurns';

/** `collected` names the sales that have come whole, among others. */
type Arrived = Pick<AppliedRows, 'counted' | 'collected'> & SalesOfOthers;

const ARTICLES_PER_STEP = 20;
const SALES_PER_STEP = 200;

/**
 * Phones that were apart have each counted one shelf, or sold from one that another phone has counted. Run after a pull, this
 * leaves one count of it, and takes off what was sold since.
 */
export async function bringStockIntoLine(
  { counted, collected, takenOff, cancelled }: Arrived,
  check: () => Promise<void>,
): Promise<void> {
  const db = await getDatabase();
  const begun = await db.all<{ id: string; isFirst: number }>(BEGUN, [JSON.stringify(counted)]);
  const articles = begun.map(({ id }) => id);
  // Nobody looks through all sales of the best-selling product at each delivery.
  const newlyTracked = begun.filter(({ isFirst }) => isFirst).map(({ id }) => id);
  const steps: Step[] = [
    ...inLots(articles, SALES_PER_STEP).map((ids) => (tx: Tx) => undoSecondCounts(tx, ids)),
    ...inLots(newlyTracked, ARTICLES_PER_STEP).map(
      (ids) => (tx: Tx) => takeOffUnheard(tx, 'article_id', ids),
    ),
    ...inLots([...new Set(collected)], SALES_PER_STEP).map(
      (ids) => (tx: Tx) => takeOffUnheard(tx, 'sale_id', ids),
    ),
  ];
  await inShortTurns(steps, check);
  const unfinished = await db.all<Cancellation>(UNRESTORED, [
    JSON.stringify(takenOff),
    JSON.stringify(cancelled),
  ]);
  await inShortTurns(
    unfinished.map((sale) => async (tx: Tx) => void (await restoreStock(tx, sale))),
    check,
  );
}

/**
 * Sales that one phone has cancelled while another took them off the shelf. Both write the same; the entry that says who
 * cancelled may still be on its way.
 */
const UNRESTORED = `
  SELECT s.id AS saleId, s.business_id AS businessId, coalesce(a.user_id, s.created_by_user_id) AS userId,
    coalesce(min(a.action_date), s.updated_at) AS at
  FROM (SELECT sale_id AS id FROM sale_items WHERE id IN (SELECT value FROM json_each(?))
    UNION SELECT value FROM json_each(?)) one
  CROSS JOIN sales s ON s.id = one.id
  LEFT JOIN audit_log a ON a.entity_type = 'SALE' AND a.entity_id = s.id AND a.action_type = 'CANCEL'
  WHERE s.sale_status = 'CANCELLED' AND ${hasUnrestoredStock('s.id')} GROUP BY s.id`;

/** The products of the given movements, and whether one of these is the first of all that put it under stock control. */
const BEGUN = `
  SELECT article_id AS id, max(NOT EXISTS (SELECT 1 FROM stock_movements
    WHERE article_id = one.article_id AND movement_status = 'ACTIVE' AND direction = 'IN' AND ${STARTS_TRACKING}
      AND movement_date < one.movement_date)) AS isFirst
  FROM stock_movements one WHERE id IN (SELECT value FROM json_each(?)) GROUP BY article_id`;

const inLots = (ids: string[], size: number): string[][] =>
  Array.from({ length: Math.ceil(ids.length / size) }, (_, lot) => ids.slice(lot * size, (lot + 1) * size));

const dateOf = (which: 'min' | 'max', condition: string): string =>
  `(SELECT ${which}(movement_date) FROM stock_movements WHERE article_id = one.id AND ${condition})`;

/**
 * When the shelf of an article `one` was last looked at, or null when it never was. An undone second count is no such look:
 * what undoes it has the time of that count.
 */
const LAST_COUNT = `max(
  ${dateOf('min', `movement_status = 'ACTIVE' AND direction = 'IN' AND ${STARTS_TRACKING}`)},
  coalesce(${dateOf('min', IS_FIRST_COUNT)}, ''),
  coalesce(${dateOf(
    'max',
    `movement_type = 'CORRECTION' AND movement_date NOT IN (
      SELECT movement_date FROM stock_movements WHERE article_id = one.id AND ${IS_FIRST_COUNT})`,
  )}, ''))`;

/**
 * Takes off the shelf what was sold since its last count by a phone that hadn't heard of any. A sale has all of its exits
 * once it has its receipt; the service writes those of its own sales.
 */
async function takeOffUnheard(tx: Tx, by: 'article_id' | 'sale_id', ids: readonly string[]): Promise<void> {
  const lines = await tx.all<Omit<StockMovement, 'type' | 'direction'> & { saleItemId: string }>(
    `WITH arrived (id) AS (SELECT value FROM json_each(?)),
       counted (id, at) AS MATERIALIZED (SELECT id, ${LAST_COUNT} FROM (
         SELECT DISTINCT article_id AS id FROM sale_items WHERE ${by} IN (SELECT id FROM arrived)) one)
     SELECT i.id AS saleItemId, i.article_id AS articleId, i.quantity, s.business_id AS businessId,
       s.created_by_user_id AS userId, s.created_at AS at
     FROM sale_items i CROSS JOIN counted ON counted.id = i.article_id CROSS JOIN sales s ON s.id = i.sale_id
     WHERE i.${by} IN (SELECT id FROM arrived) AND i.article_type = 'PRODUCT' AND i.created_at > counted.at
       AND s.sale_status = 'ACTIVE' AND s.order_id IS NULL
       AND NOT EXISTS (SELECT 1 FROM stock_movements WHERE source_entity_type = 'SALE_ITEM' AND source_entity_id = i.id)
       AND EXISTS (SELECT 1 FROM receipts WHERE source_entity_id = s.id)`,
    [JSON.stringify(ids)],
  );
  for (const line of lines) {
    await addStockMovement(tx, { ...line, id: exitId(line.saleItemId), type: 'SALE', direction: 'OUT' });
  }
}
