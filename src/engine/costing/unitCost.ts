import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { ArticleUnitCostHistoryRow, ArticleUnitCostRow } from '@/db/rows';
import { insertRows } from '@/db/writeRow';
import { isSameUnit } from '@/services/catalogue/units';

// What one unit of an article really costs. What is typed stays on the phone; what was paid for restocking, all know.

export interface ArticleUnitCost {
  articleId: string;
  unitCostValue: number;
  precisionLevel: ArticleUnitCostRow['precision_level'];
  updatedAt: string;
  /** How many units all that was paid has given; null when nobody knows. */
  lastQuantityObtained: number | null;
}

export interface UnitCostChange {
  id: string;
  oldValue: number | null;
  newValue: number;
  reasonCode: ArticleUnitCostHistoryRow['reason_code'];
  reasonDetail: string | null;
  recordedAt: string;
}

export interface NewUnitCost extends Pick<UnitCostChange, 'newValue' | 'reasonCode'> {
  articleId: string;
  businessId: string;
  precisionLevel: ArticleUnitCost['precisionLevel'];
  reasonDetail?: string;
  /** How many units the costed expenses gave; without it the last known number stays. */
  lastQuantityObtained?: number;
}

export async function recordUnitCostChange(change: NewUnitCost): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) => saveUnitCosts(tx, [change]));
}

/** Also keeps what they were before, and why they changed. Each article comes once. */
export async function saveUnitCosts(tx: Tx, changes: readonly NewUnitCost[]): Promise<void> {
  const now = nowISO();
  const stored = await tx.all<Pick<ArticleUnitCostRow, 'article_id' | 'unit_cost_value'>>(
    `SELECT article_id, unit_cost_value FROM article_unit_cost
     WHERE article_id IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(changes.map(({ articleId }) => articleId))],
  );
  const before = new Map(stored.map((cost) => [cost.article_id, cost.unit_cost_value]));
  await insertRows(
    tx,
    'article_unit_cost_history',
    changes.map((change) => ({
      id: generateId(),
      article_id: change.articleId,
      old_value: before.get(change.articleId) ?? null,
      new_value: change.newValue,
      reason_code: change.reasonCode,
      reason_detail: change.reasonDetail ?? null,
      recorded_at: now,
    })),
  );
  await tx.run(
    `INSERT INTO article_unit_cost
       (article_id, business_id, unit_cost_value, precision_level, updated_at, last_quantity_obtained)
     SELECT value ->> 'articleId', value ->> 'businessId', value ->> 'newValue', value ->> 'precisionLevel', ?,
       value ->> 'lastQuantityObtained' FROM json_each(?) WHERE true
     ON CONFLICT (article_id) DO UPDATE SET unit_cost_value = excluded.unit_cost_value,
       precision_level = excluded.precision_level, updated_at = excluded.updated_at,
       last_quantity_obtained = coalesce(excluded.last_quantity_obtained, last_quantity_obtained)`,
    [now, JSON.stringify(changes)],
  );
}

export async function getUnitCost(articleId: string): Promise<ArticleUnitCost | null> {
  return findUnitCost(await getDatabase(), articleId);
}

/** What the supplier is paid for an order `o`: what has come, or was ordered as long as nothing has. */
export const PAID_QUANTITY = 'coalesce(o.delivered_quantity, o.expected_quantity)';

interface Purchases {
  orders: number;
  quantity: number;
  amount: number;
  newestAt: string;
  /** The newest one in another unit than the article's. Three sacks don't say what a kilo costs, so it is in no sum. */
  otherUnitAt: string;
}

/** What was paid for restocking each of the articles, by article id. */
export async function sumPurchases(
  tx: Tx,
  articleIds: readonly string[],
): Promise<ReadonlyMap<string, Purchases>> {
  const orders = await tx.all<{
    articleId: string;
    articleUnit: string;
    unit: string | null;
    quantity: number;
    unitPrice: number;
    bookedAt: string;
  }>(
    `SELECT o.article_id AS articleId, a.unit_of_measure AS articleUnit, o.unit_label AS unit,
       ${PAID_QUANTITY} AS quantity, o.unit_price AS unitPrice, coalesce(e.created_at, o.updated_at) AS bookedAt
     FROM reappro_orders o JOIN articles a ON a.id = o.article_id LEFT JOIN expenses e ON e.id = o.expense_id
     WHERE o.article_id IN (SELECT value FROM json_each(?)) AND o.status = 'ACTIVE'
       AND o.expense_id IS NOT NULL AND ${PAID_QUANTITY} * o.unit_price > 0 AND coalesce(e.expense_status, 'ACTIVE') = 'ACTIVE'`,
    [JSON.stringify(articleIds)],
  );
  const sums = new Map<string, Purchases>();
  for (const { articleId, articleUnit, unit, quantity, unitPrice, bookedAt } of orders) {
    const sum = sums.get(articleId) ?? { orders: 0, quantity: 0, amount: 0, newestAt: '', otherUnitAt: '' };
    sums.set(articleId, sum);
    if (isPricedPer(articleUnit, unit)) {
      sum.orders++;
      sum.quantity += quantity;
      sum.amount += quantity * unitPrice;
      if (bookedAt > sum.newestAt) sum.newestAt = bookedAt;
    } else if (bookedAt > sum.otherUnitAt) sum.otherUnitAt = bookedAt;
  }
  return sums;
}

/** Whether an order's price is that of one unit of the article. Older orders name no unit. */
export const isPricedPer = (articleUnit: string, orderedUnit: string | null): boolean =>
  !orderedUnit || isSameUnit(orderedUnit, articleUnit);

/**
 * By the article's paid orders, which all phones of the business have, unless somebody has typed a quantity on this one
 * since the newest of them.
 */
export async function findUnitCost(tx: Tx, articleId: string): Promise<ArticleUnitCost | null> {
  const typed = await tx.first<ArticleUnitCost>(
    `SELECT article_id AS articleId, unit_cost_value AS unitCostValue, precision_level AS precisionLevel,
       updated_at AS updatedAt, last_quantity_obtained AS lastQuantityObtained
     FROM article_unit_cost WHERE article_id = ? AND precision_level <> 'OBSERVED'`,
    [articleId],
  );
  const paid = (await sumPurchases(tx, [articleId])).get(articleId);
  if (!paid) return typed;
  const { quantity, amount, newestAt, otherUnitAt } = paid;
  if (typed && typed.updatedAt > newestAt) {
    return typed.updatedAt > otherUnitAt ? typed : { ...typed, lastQuantityObtained: null };
  }
  if (quantity === 0) return null;
  return {
    articleId,
    unitCostValue: amount / quantity,
    precisionLevel: 'OBSERVED',
    updatedAt: newestAt,
    // Divided by it, all that was paid would give the price of a unit. Not with sacks among it.
    lastQuantityObtained: otherUnitAt ? null : quantity,
  };
}

/** The newest first. */
export async function getUnitCostHistory(articleId: string, limit = 10): Promise<UnitCostChange[]> {
  return (await getDatabase()).all<UnitCostChange>(
    `SELECT id, old_value AS oldValue, new_value AS newValue, reason_code AS reasonCode,
       reason_detail AS reasonDetail, recorded_at AS recordedAt
     FROM article_unit_cost_history WHERE article_id = ? ORDER BY recorded_at DESC, rowid DESC LIMIT ?`,
    [articleId, limit],
  );
}
