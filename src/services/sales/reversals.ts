import type { Tx } from '@/db/connection';
import { reversalId } from '@/db/ids';
import type { FinancialMovementRow } from '@/db/rows';
import { changeRecord } from '@/db/syncedRecords';
import { addStockMovement } from '@/services/catalogue/stockLedger';
import { addMoneyMovement } from './moneyLedger';
import { IS_OPEN_CHANGE_DUE, IS_OPEN_DEBT } from './owed';

interface MovedMoney {
  id: string;
  amount: number;
  source: FinancialMovementRow['source_entity_type'];
  direction: 'IN' | 'OUT';
}

/**
 * What moved money for a sale and was not undone yet: its payments (what was paid online never lay in the till) and
 * repayments, what a customer handed over beyond a debt (a sale that left one had no change of its own; change due with the
 * sale's own time came in with the repayments of two phones), and the change given back. `saleId` is an expression that
 * names none of these tables.
 */
const unreversedMoney = (saleId: string): string => `
  SELECT * FROM (
    SELECT id, amount, 'SALE_PAYMENT' AS source, 'IN' AS direction FROM sale_payments WHERE sale_id = ${saleId}
      AND payment_method <> 'SORIMO_ONLINE'
    UNION ALL
    SELECT id, amount_due, 'DEBT_PAYMENT', 'IN' FROM change_dues WHERE sale_id = ${saleId}
      AND EXISTS (SELECT 1 FROM sales AS sold WHERE sold.id = change_dues.sale_id AND sold.remaining_amount > 0
        AND change_dues.created_at > sold.created_at)
    UNION ALL
    SELECT returned.id, returned.amount, 'CHANGE_RETURN', 'OUT'
    FROM change_dues JOIN change_returns AS returned ON returned.change_due_id = change_dues.id
    WHERE change_dues.sale_id = ${saleId}
  ) moved
  WHERE NOT EXISTS (
    SELECT 1 FROM financial_movements m WHERE m.source_entity_type = moved.source AND m.source_entity_id = moved.id
      AND m.direction <> moved.direction
  )`;

/** Whether money that came in has left the till again with the cancellation of its sale. */
export const wasGivenBack = (source: MovedMoney['source'], id: string): string => `EXISTS (
  SELECT 1 FROM financial_movements m
  WHERE m.source_entity_type = '${source}' AND m.source_entity_id = ${id} AND m.direction = 'OUT')`;

export interface Cancellation {
  saleId: string;
  businessId: string;
  userId: string;
  at: string;
}

/** What would leave the till if the sale were cancelled now: all that was paid, less the change given back. */
export async function getMoneyToGiveBack(tx: Tx, saleId: string): Promise<number> {
  const money = await tx.first<{ amount: number | null }>(
    `WITH sale (id) AS (SELECT ?)
     SELECT SUM(CASE direction WHEN 'IN' THEN amount ELSE -amount END) AS amount
     FROM (${unreversedMoney('(SELECT id FROM sale)')})`,
    [saleId],
  );
  return money?.amount ?? 0;
}

/** Undoes each movement of money of a cancelled sale that is not undone yet. */
export async function reverseMoney(tx: Tx, { saleId, ...cancellation }: Cancellation): Promise<void> {
  const moved = await tx.all<MovedMoney>(
    `WITH sale (id) AS (SELECT ?) ${unreversedMoney('(SELECT id FROM sale)')}`,
    [saleId],
  );
  for (const { id, amount, source, direction } of moved) {
    const isBack = direction === 'IN';
    await addMoneyMovement(tx, {
      ...cancellation,
      id: reversalId(id),
      type: isBack ? 'SALE_CANCELLATION' : 'SALE_PAYMENT',
      direction: isBack ? 'OUT' : 'IN',
      amount,
      source: { type: source, id },
    });
  }
}

const OWED = {
  CUSTOMER_DEBT: { table: 'customer_debts', status: 'debt_status', isOpen: IS_OPEN_DEBT },
  CHANGE_DUE: { table: 'change_dues', status: 'status', isOpen: IS_OPEN_CHANGE_DUE },
} as const;

/** Nobody owes anything for a cancelled sale. Returns whether something was still open, as far as `counted` says. */
export async function closeOwed(
  tx: Tx,
  { saleId, businessId, at }: Cancellation,
  entityType: keyof typeof OWED,
  counted = 'true',
): Promise<boolean> {
  const { table, status, isOpen } = OWED[entityType];
  const open = await tx.all<{ id: string }>(
    `SELECT id FROM ${table} WHERE sale_id = ? AND ${isOpen} AND ${counted} ORDER BY rowid`,
    [saleId],
  );
  for (const { id } of open) {
    await changeRecord(tx, businessId, entityType, id, { [status]: 'CANCELLED', updated_at: at });
  }
  return open.length > 0;
}

/** Puts back what the sale took from the shelf; a line that moved no stock then moves none now. */
export async function restoreStock(
  tx: Tx,
  { saleId, businessId, userId, at }: Cancellation,
): Promise<number> {
  // A cross join starts with the few lines; left to choose, SQLite goes through all that was ever sold.
  const exits = await tx.all<{ id: string; articleId: string; saleItemId: string; quantity: number }>(
    `SELECT m.id, i.article_id AS articleId, i.id AS saleItemId, i.quantity
     FROM sale_items i CROSS JOIN stock_movements m ON m.source_entity_type = 'SALE_ITEM' AND m.source_entity_id = i.id
     WHERE i.sale_id = ? AND m.movement_type = 'SALE' AND m.movement_status = 'ACTIVE' ORDER BY i.rowid`,
    [saleId],
  );
  for (const exit of exits) {
    await addStockMovement(tx, {
      ...exit,
      id: reversalId(exit.id),
      businessId,
      type: 'SALE_CANCELLATION',
      direction: 'IN',
      userId,
      at,
    });
  }
  return exits.length;
}

/** Whether a cancelled sale still lacks in the stock: a part of it came after the cancellation. */
export const hasUnrestoredStock = (saleId: string): string => `EXISTS (
  SELECT 1 FROM sale_items i CROSS JOIN stock_movements m ON m.source_entity_type = 'SALE_ITEM' AND m.source_entity_id = i.id
  WHERE i.sale_id = ${saleId} GROUP BY i.id HAVING count(*) = 1)`;
