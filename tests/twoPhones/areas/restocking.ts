import type {
  ArticleRow,
  ArticleSupplierLinkRow,
  ExpenseRow,
  FinancialMovementRow,
  ReapproOrderRow,
  StockMovementRow,
} from '@/db/rows';
import { neighbourId } from '../../../local-service/network/neighbourhood';
import { type Actor, type Area, type Deed, read } from '../area';
import { changedApart } from '../ownColumns';
import { type Records, rowsIn } from '../serverRecords';

const SUPPLIER = 'Grossiste Akossombo';
const supplierBusinessId = neighbourId(SUPPLIER);
const supplierArticleId = neighbourId(SUPPLIER, 'Riz parfumé 25 kg');
/** All that is ordered is in one conversation, so that each phone sees each payment. */
const INTERACTION = 'talk with the supplier';

const linkSupplier: Deed = async (actor, random) => {
  const { app, userId: actingUserId, businessId } = actor;
  const article = random.pick(await read<ArticleRow>(actor, 'articles', `article_type = 'PRODUCT'`));
  if (!article) return;
  const db = await app.getDatabase();
  await db.transaction((tx) =>
    app.addSupplierLink(tx, {
      businessId,
      articleId: article.id,
      supplierBusinessId,
      supplierName: SUPPLIER,
      supplierArticleId,
      actingUserId,
    }),
  );
};

const listLinks = (actor: Actor, where = 'true') =>
  read<ArticleSupplierLinkRow>(actor, 'article_supplier_links', `article_id IS NOT NULL AND ${where}`);

const labelled = changedApart({
  type: 'ARTICLE_SUPPLIER_LINK',
  list: (actor) => listLinks(actor),
  columns: {
    supplier_article_label: ({ app, businessId }, { id }: ArticleSupplierLinkRow, supplierArticleLabel) =>
      app.updateSupplierLink(id, businessId, { supplierArticleLabel }),
    packaging_unit_label: ({ app, businessId }, { id }: ArticleSupplierLinkRow, packagingUnitLabel) =>
      app.updateSupplierLink(id, businessId, { packagingUnitLabel }),
  },
});

const changeSupplier: Deed = async (actor, random) => {
  const { app, businessId, userId } = actor;
  const link = random.pick(await listLinks(actor, `status = 'ACTIVE'`));
  if (!link) return;
  if (random.chance(0.3)) {
    const db = await app.getDatabase();
    await db.transaction((tx) => app.removeSupplierLink(tx, link.id, businessId, userId));
  } else {
    const availability = random.pick(['OUI', 'NON'] as const)!;
    await app.setSupplierAvailability(link.id, businessId, availability);
  }
};

/** Few orders, so that two phones note, pay and receive the same ones. */
const order: Deed = async ({ app, userId, businessId }, random) => {
  const number = random.upTo(6);
  await app.trackReapproOrder({
    businessId,
    userId,
    supplierBusinessId,
    interactionId: INTERACTION,
    orderId: `order ${number} of ${businessId}`,
    lines: [{ articleId: supplierArticleId, quantity: 10 + number, unitLabel: 'Sac', unitPrice: 500 }],
  });
};

const bookPayments: Deed = ({ app, userId, businessId }) =>
  app.recognizePaidReapproExpenses(INTERACTION, businessId, userId);

/** As ordered: with other quantities two phones could book different amounts. */
const receive: Deed = async (actor, random) => {
  const sent = random.pick(await read<ReapproOrderRow>(actor, 'reappro_orders'));
  if (sent) await actor.app.confirmReapproDelivery(sent.id, sent.expected_quantity, actor.userId);
};

/** Each order has one expense with its money, and is in the stock once. */
function findFaults(server: Records): string[] {
  const expenses = rowsIn<ExpenseRow>(server, 'EXPENSE');
  const money = rowsIn<FinancialMovementRow>(server, 'FINANCIAL_MOVEMENT');
  const restocked = rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT').filter(
    (movement) => movement.movement_type === 'RESTOCK',
  );
  const orders = rowsIn<ReapproOrderRow>(server, 'REAPPRO_ORDER');
  const paidOnline = orders.filter((one) => one.network_interaction_id === INTERACTION);
  const faults = paidOnline.flatMap((one) => {
    const amount = one.expected_quantity * (one.unit_price ?? 0);
    const booked = expenses.filter((expense) => expense.network_order_id === one.network_order_id);
    const isBooked = one.expense_id !== null;
    if (booked.length !== Number(isBooked)) return [`order ${one.id} has ${booked.length} expenses`];
    const left = money.filter((movement) => movement.source_entity_id === one.expense_id);
    if (isBooked && (left.length !== 1 || left[0]!.amount !== amount)) {
      return [`the money of order ${one.id} left ${left.length} times`];
    }
    return [];
  });
  const delivered = orders.filter((one) => one.stock_update_status === 'MIS_A_JOUR').length;
  if (restocked.length !== delivered) {
    faults.push(`${delivered} deliveries are ${restocked.length} times in the stock`);
  }
  return faults;
}

export const restocking: Area = {
  findFaults: (server) => [...findFaults(server), ...labelled.findFaults(server)],
  deeds: {
    'link a supplier': [1, linkSupplier],
    'label what a supplier sells': [2, labelled.change],
    'change a supplier': [1, changeSupplier],
    'order from a supplier': [2, order],
    'book what suppliers were paid': [2, bookPayments],
    'receive a delivery': [1, receive],
  },
};
