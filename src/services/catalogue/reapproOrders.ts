import { getDatabase, type Tx } from '@/db/connection';
import { generateId, idFor, nowISO } from '@/db/ids';
import type { ReapproOrderRow } from '@/db/rows';
import { addRecordsOnce, changeRecord } from '@/db/syncedRecords';
import { logAction } from '@/services/accounts/auditLog';
import { addRestock } from './stock';

// What was ordered from suppliers over the network, one row for each article. Delivered, it is in the stock; what
// becomes of it once it is paid stands in `reapproExpenses.ts`.

export interface NewReapproOrder {
  /** Given for an order that another phone may note too. */
  id?: string;
  articleId: string;
  supplierLinkId: string | null;
  networkInteractionId: string | null;
  networkOrderId: string | null;
  /** In the supplier's unit of sale, as the price. */
  expectedQuantity: number;
  unitLabel: string | null;
  unitPrice: number | null;
}

export async function createReapproOrderTracking(
  tx: Tx,
  { businessId, userId }: Pick<OrderedGoods, 'businessId' | 'userId'>,
  orders: readonly NewReapproOrder[],
): Promise<void> {
  const now = nowISO();
  const toRow = (order: NewReapproOrder): ReapproOrderRow => ({
    id: order.id ?? generateId(),
    business_id: businessId,
    article_id: order.articleId,
    supplier_link_id: order.supplierLinkId,
    network_interaction_id: order.networkInteractionId,
    network_order_id: order.networkOrderId,
    expected_quantity: order.expectedQuantity,
    unit_label: order.unitLabel,
    unit_price: order.unitPrice,
    stock_update_status: 'EN_ATTENTE',
    expense_id: null,
    status: 'ACTIVE',
    created_by_user_id: userId,
    created_at: now,
    updated_at: now,
    besoin_id: null,
    delivered_quantity: null,
  });
  await addRecordsOnce(
    tx,
    businessId,
    orders.map((order) => ['REAPPRO_ORDER', toRow(order)]),
  );
}

export interface OrderedGoods {
  businessId: string;
  userId: string;
  supplierBusinessId: string;
  /** The own article from which the order was made. */
  restockedArticleId?: string;
  interactionId: string;
  /** Null for an order that is paid on delivery and has no id yet. */
  orderId: string | null;
  lines: {
    /** The supplier's article. */
    articleId: string;
    quantity: number;
    unitLabel: string | null;
    unitPrice: number;
  }[];
}

/**
 * Notes the ordered articles that restock one of the business's own. The same order again adds nothing. Returns the
 * lines that no link names.
 */
export async function trackReapproOrder(goods: OrderedGoods): Promise<OrderedGoods['lines']> {
  const db = await getDatabase();
  return db.transaction((tx) => addTrackedGoods(tx, goods));
}

/** `trackReapproOrder` as part of other work. */
export async function addTrackedGoods(tx: Tx, goods: OrderedGoods): Promise<OrderedGoods['lines']> {
  const { orderId, interactionId } = goods;
  const links = await findLinks(tx, goods);
  const tracked = goods.lines.flatMap((line): NewReapproOrder[] => {
    const link = links.get(line.articleId);
    if (!link) return [];
    return [
      {
        id: orderId ? reapproOrderId(orderId, line.articleId) : undefined,
        articleId: link.article_id,
        supplierLinkId: link.id,
        networkInteractionId: interactionId,
        networkOrderId: orderId,
        expectedQuantity: line.quantity,
        unitLabel: line.unitLabel,
        unitPrice: line.unitPrice,
      },
    ];
  });
  await createReapproOrderTracking(tx, goods, tracked);
  return goods.lines.filter(({ articleId }) => !links.has(articleId));
}

/** The same on each phone that notes it. */
export const reapproOrderId = (orderId: string, articleId: string): string =>
  idFor('restock order', orderId, articleId);

interface Link {
  id: string;
  article_id: string;
  supplier_article_id: string;
}

/**
 * By the supplier's article. Linked more than once, it still comes once: for the article from which it was ordered, else
 * by the newest link.
 */
async function findLinks(
  tx: Tx,
  { businessId, supplierBusinessId, restockedArticleId, lines }: OrderedGoods,
) {
  const links = await tx.all<Link>(
    `SELECT id, article_id, supplier_article_id FROM article_supplier_links
     WHERE business_id = ? AND supplier_business_id = ? AND article_id IS NOT NULL AND status = 'ACTIVE'
       AND supplier_article_id IN (SELECT value FROM json_each(?))
     ORDER BY article_id IS ?, created_at, rowid`,
    [
      businessId,
      supplierBusinessId,
      JSON.stringify(lines.map(({ articleId }) => articleId)),
      restockedArticleId ?? null,
    ],
  );
  return new Map(links.map((link) => [link.supplier_article_id, link]));
}

export async function getPendingReapproOrders(businessId: string): Promise<ReapproOrderRow[]> {
  return (await getDatabase()).all<ReapproOrderRow>(
    `SELECT * FROM reappro_orders WHERE business_id = ? AND status = 'ACTIVE'
       AND stock_update_status IN ('EN_ATTENTE', 'RAPPELE') ORDER BY created_at, rowid`,
    [businessId],
  );
}

export async function deferReapproStockUpdate(orderId: string, businessId: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) =>
    changeRecord(tx, businessId, 'REAPPRO_ORDER', orderId, {
      stock_update_status: 'RAPPELE',
      updated_at: nowISO(),
    }),
  );
}

/** Puts what was delivered into the stock, once: also when it is confirmed twice, or on two phones. */
export async function confirmReapproDelivery(
  orderId: string,
  deliveredQuantity: number,
  userId: string,
): Promise<void> {
  if (!(deliveredQuantity > 0)) throw new Error('La quantité livrée doit être supérieure à zéro.');
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const order = await tx.first<ReapproOrderRow>('SELECT * FROM reappro_orders WHERE id = ?', [orderId]);
    if (!order) throw new Error('Commande de réapprovisionnement introuvable.');
    if (order.stock_update_status === 'MIS_A_JOUR') return;
    const { article_id: articleId, business_id: businessId } = order;
    const movementId = idFor('restock delivery', orderId, String(deliveredQuantity));
    await addRestock(tx, articleId, deliveredQuantity, userId, movementId);
    await changeRecord(tx, businessId, 'REAPPRO_ORDER', orderId, {
      delivered_quantity: deliveredQuantity,
      stock_update_status: 'MIS_A_JOUR',
      updated_at: nowISO(),
    });
    await logAction(tx, {
      businessId,
      userId,
      entityType: 'REAPPRO_ORDER',
      entityId: orderId,
      actionType: 'UPDATE',
      newData: { stock_update_status: 'MIS_A_JOUR', deliveredQuantity },
    });
  });
}
