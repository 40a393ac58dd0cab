import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { ArticleUnitCostHistoryRow, ArticleUnitCostRow } from '@/db/rows';
import { insertRows } from '@/db/writeRow';

// What one unit of an article really costs. What is typed stays on the phone; what was paid for restocking, all know.

export interface ArticleUnitCost {
  articleId: string;
  unitCostValue: number;
  precisionLevel: ArticleUnitCostRow['precision_level'];
  updatedAt: string;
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
  const paid = await tx.first<{ quantity: number | null; amount: number; updatedAt: string }>(
    `SELECT sum(quantity) AS quantity, sum(quantity * unit_price) AS amount, max(booked_at) AS updatedAt FROM (
       SELECT ${PAID_QUANTITY} AS quantity, o.unit_price,
         coalesce(e.created_at, o.updated_at) AS booked_at
       FROM reappro_orders o LEFT JOIN expenses e ON e.id = o.expense_id
       WHERE o.article_id = ? AND o.status = 'ACTIVE' AND o.expense_id IS NOT NULL AND o.unit_price > 0
         AND coalesce(e.expense_status, 'ACTIVE') = 'ACTIVE')`,
    [articleId],
  );
  if (!paid?.quantity || (typed && typed.updatedAt > paid.updatedAt)) return typed;
  const { quantity, amount, updatedAt } = paid;
  return {
    articleId,
    unitCostValue: amount / quantity,
    precisionLevel: 'OBSERVED',
    updatedAt,
    lastQuantityObtained: quantity,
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
