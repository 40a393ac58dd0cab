import type { Tx } from '@/db/connection';
import { generateId, idFor, reversalId } from '@/db/ids';
import type { StockMovementRow } from '@/db/rows';
import { addRecordOnce, type NewRecord } from '@/db/syncedRecords';
import { logAction } from '@/services/accounts/auditLog';

// The stock of a product is never stored: it is the balance of its movements, to which rows are only added.

type MovementType = StockMovementRow['movement_type'];

const SOURCE_TYPES: Record<MovementType, StockMovementRow['source_entity_type']> = {
  INITIAL_STOCK: 'ARTICLE',
  RESTOCK: 'RESTOCK',
  CORRECTION: 'STOCK_CORRECTION',
  SALE: 'SALE_ITEM',
  SALE_CANCELLATION: 'SALE_ITEM',
};

export const SIGNED_QUANTITY = `CASE direction WHEN 'IN' THEN quantity ELSE -quantity END`;

/** Only these put a product under stock control: `writeCount` and a delivery write them. */
export const STARTS_TRACKING = `movement_type IN ('INITIAL_STOCK', 'RESTOCK')`;

/** A condition on the articles `a` that are under stock control. */
export const IS_TRACKED = `EXISTS (SELECT 1 FROM stock_movements
  WHERE article_id = a.id AND movement_status = 'ACTIVE' AND ${STARTS_TRACKING})`;

export interface StockMovement {
  /** Given for a movement that another phone may write too. */
  id?: string;
  businessId: string;
  articleId: string;
  type: MovementType;
  direction: 'IN' | 'OUT';
  quantity: number;
  /** The line of a sale or of its cancellation; other movements name the article itself. */
  saleItemId?: string;
  userId: string;
  /** The one time of the operation that moves the goods. */
  at: string;
}

/** The movement that puts a product under stock control: two phones that count the same write it once. */
const firstCountId = (articleId: string, quantity: number): string =>
  idFor('first count', articleId, String(quantity));

/** The exit of a sale's line: a phone that hears of it late may write it too. */
export const exitId = (saleItemId: string): string => idFor('exit of line', saleItemId);

/** Appends a movement and queues it. Returns its id. */
export async function addStockMovement(tx: Tx, movement: StockMovement): Promise<string> {
  const row = toStockRow(movement);
  await addRecordOnce(tx, movement.businessId, 'STOCK_MOVEMENT', row);
  return row.id;
}

export const newStockMovement = (movement: StockMovement): NewRecord => [
  'STOCK_MOVEMENT',
  toStockRow(movement),
];

/** The same for a movement that is no part of a sale: it stands in the activity log by itself. */
export async function addLoggedMovement(
  tx: Tx,
  movement: StockMovement & { type: 'INITIAL_STOCK' | 'RESTOCK' | 'CORRECTION' },
): Promise<void> {
  const { articleId, type, quantity } = movement;
  await logAction(tx, {
    businessId: movement.businessId,
    userId: movement.userId,
    entityType: 'STOCK_MOVEMENT',
    entityId: await addStockMovement(tx, movement),
    actionType: 'CREATE',
    // The activity log opens the product's stock card from `article_id`.
    newData: {
      article_id: articleId,
      ...(type === 'CORRECTION' ? { delta: signedQuantity(movement) } : { quantity }),
      movement_type: type,
    },
  });
}

export interface ShelfCount extends Pick<StockMovement, 'businessId' | 'articleId' | 'userId' | 'at'> {
  /** null: nobody has typed another quantity than the phone shows. */
  counted: number | null;
}

/**
 * Writes what lies on the shelf, whoever counts it in whichever form. The first count puts the product under stock
 * control; its ids follow from what was counted, as two phones that do it apart have counted one shelf.
 */
export async function writeCount(tx: Tx, { counted, ...count }: ShelfCount): Promise<void> {
  const { articleId } = count;
  const isFirst = !(await isStockTracked(tx, articleId));
  const balance = await getStockBalance(tx, articleId);
  const begins = isFirst && balance === 0;
  if (isFirst) {
    const quantity = begins ? (counted ?? 0) : 0;
    const id = firstCountId(articleId, quantity);
    await addLoggedMovement(tx, { ...count, id, type: 'INITIAL_STOCK', direction: 'IN', quantity });
  }
  const delta = roundQuantity((counted ?? balance) - balance);
  if (begins || delta === 0) return;
  await addLoggedMovement(tx, {
    ...count,
    id: isFirst ? idFor('first correction', articleId, String(delta)) : undefined,
    type: 'CORRECTION',
    direction: delta > 0 ? 'IN' : 'OUT',
    quantity: Math.abs(delta),
  });
}

/** A count of nothing adds nothing: whoever only asked for the tracking has written one. */
export const IS_FIRST_COUNT = `movement_status = 'ACTIVE' AND direction = 'IN' AND quantity > 0 AND movement_type = 'INITIAL_STOCK'`;

/**
 * Phones that were apart may each have begun with a count of their own, of one shelf. The oldest stays, as what was sold
 * since then is taken from it; each other one is undone by a movement that every phone writes alike.
 */
export async function undoSecondCounts(tx: Tx, articleIds: readonly string[]): Promise<void> {
  const counts = await tx.all<StockMovementRow>(
    `SELECT * FROM stock_movements WHERE ${IS_FIRST_COUNT} AND article_id IN (
       SELECT article_id FROM stock_movements
       WHERE article_id IN (SELECT value FROM json_each(?)) AND ${IS_FIRST_COUNT}
       GROUP BY article_id HAVING count(*) > 1)
     ORDER BY movement_date, id`,
    [JSON.stringify(articleIds)],
  );
  const begun = new Set<string>();
  for (const count of counts) {
    const { id, article_id: articleId, quantity } = count;
    // Older versions added what they counted later: that was corrected by hand.
    if (id !== firstCountId(articleId, quantity)) continue;
    if (begun.has(articleId)) {
      await addStockMovement(tx, {
        id: reversalId(id),
        businessId: count.business_id,
        articleId,
        type: 'CORRECTION',
        direction: 'OUT',
        quantity,
        userId: count.created_by_user_id,
        at: count.movement_date,
      });
    }
    begun.add(articleId);
  }
}

function toStockRow(movement: StockMovement) {
  return {
    id: movement.id ?? generateId(),
    business_id: movement.businessId,
    article_id: movement.articleId,
    movement_date: movement.at,
    movement_type: movement.type,
    direction: movement.direction,
    quantity: movement.quantity,
    source_entity_type: SOURCE_TYPES[movement.type],
    source_entity_id: movement.saleItemId ?? movement.articleId,
    movement_status: 'ACTIVE',
    created_by_user_id: movement.userId,
    created_at: movement.at,
  } as const;
}

/** Which of these products are under stock control: their sales move stock. */
export async function findTracked(tx: Tx, articleIds: readonly string[]): Promise<Set<string>> {
  // Every sale waits for this: a single row comes with the first trip to the other thread.
  const tracked = await tx.first<{ ids: string }>(
    `SELECT json_group_array(a.id) AS ids FROM (SELECT value AS id FROM json_each(?)) a WHERE ${IS_TRACKED}`,
    [JSON.stringify(articleIds)],
  );
  return new Set(JSON.parse(tracked!.ids));
}

/** Whether sales of this product move stock. */
export async function isStockTracked(tx: Tx, articleId: string): Promise<boolean> {
  const row = await tx.first(
    `SELECT 1 FROM stock_movements WHERE article_id = ? AND movement_status = 'ACTIVE' AND ${STARTS_TRACKING} LIMIT 1`,
    [articleId],
  );
  return row !== null;
}

export async function getStockBalance(tx: Tx, articleId: string): Promise<number> {
  const row = await tx.first<{ balance: number | null }>(
    `SELECT SUM(${SIGNED_QUANTITY}) AS balance FROM stock_movements
     WHERE article_id = ? AND movement_status = 'ACTIVE'`,
    [articleId],
  );
  return roundQuantity(row?.balance ?? 0);
}

export const signedQuantity = ({
  direction,
  quantity,
}: Pick<StockMovementRow, 'direction' | 'quantity'>): number => (direction === 'IN' ? quantity : -quantity);

/** Sums of decimals carry the machine's rounding: 10.7 less three times 1 would show as 7.699999999999999. */
export const roundQuantity = (quantity: number): number => Math.round(quantity * 1e6) / 1e6 + 0;
