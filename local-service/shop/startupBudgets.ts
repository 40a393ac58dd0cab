/*
 * Lets a business buy supplies out of the deposit a customer has paid for one of its reservations.
 * The money itself stays in the ledger's escrow account of the reservation; the tables here hold
 * what may be spent and what was. `openBudget` starts a budget, `listSpends` derives what is left,
 * and the payment route checks that figure against the ledger before it settles a purchase, marks
 * it paid and records the spend. The listing joins each budget with the quote that tells what the
 * service needs and who supplies it.
 */
import type {
  createStartupBudgetSelfSupplyOrder,
  getBusinessStartupBudgets,
  payStartupBudget,
  StartupBudget,
} from '@/api/checkout';
import type { StartupBudgetSpends } from '@/api/orders';
import { activeLines } from '@/services/quotes/quoteLines';
import { openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import { findIdentity } from '../network/identities';
import type { Paths, ReplyTo } from '../paths';
import { findRecord, listRecords } from '../records';
import { refuse } from '../refusals';
import { recordOnlineSale } from './onlineSale';
import { articlesOf, changeOrder, checkOffersLeft, createOrder, findOrder, type Order } from './orders';
import { checkNotCashedIn } from './paidAtTill';
import { checkTakesOnlinePayment, heldFor, settleFromBudget } from './settlement';

export function createBudgetTables(db: ServiceDatabase): void {
  // In `startup_budget_spends`, `id` is the purchase order that was paid and `order_id` the
  // reservation whose deposit paid it. The primary key thus allows one spend for each purchase.
  // Rows are inserted by position, so the order of the columns matters.
  db.exec(`
    CREATE TABLE IF NOT EXISTS startup_budgets (order_id TEXT PRIMARY KEY, amount REAL NOT NULL);
    CREATE TABLE IF NOT EXISTS startup_budget_spends (
      id TEXT PRIMARY KEY,
      order_id TEXT NOT NULL,
      amount REAL NOT NULL,
      supplier TEXT NOT NULL,
      resource TEXT NOT NULL,
      created_at TEXT NOT NULL
    );
  `);
}

/** The seller may buy what the service needs out of its deposit. */
export function openBudget(db: ServiceDatabase, { id, reservation_price }: Order): void {
  // Opening twice keeps the first amount. A reservation without a price opens nothing, because
  // IGNORE also skips a row that breaks NOT NULL.
  db.prepare('INSERT OR IGNORE INTO startup_budgets VALUES (?, ?)').run(id, reservation_price);
}

/** What the seller has bought out of a deposit; not active where the deposit isn't meant for that. */
export function listSpends(db: ServiceDatabase, { id }: Pick<Order, 'id'>): Required<StartupBudgetSpends> {
  // No row means that the deposit isn't a budget: `active` is false and the available amount
  // starts from 0.
  const budget = db
    .prepare<[string], { amount: number }>('SELECT amount FROM startup_budgets WHERE order_id = ?')
    .get(id);
  const spends = db
    .prepare<[string], Required<StartupBudgetSpends>['spends'][number]>(
      `SELECT id, amount, supplier AS supplierBusinessName, resource AS resourceName, created_at AS createdAt
       FROM startup_budget_spends WHERE order_id = ? ORDER BY rowid`,
    )
    .all(id);
  // What is left is never stored but worked out from the spends: a budget of 45,000 with one
  // purchase of 14,800 leaves 30,200.
  const spentAmount = spends.reduce((sum, { amount }) => sum + amount, 0);
  return {
    active: budget !== undefined,
    availableAmount: (budget?.amount ?? 0) - spentAmount,
    spentAmount,
    spends,
  };
}

/** The deposits that a business can spend now, with what their services need and who sells it. */
export function listBudgets(db: ServiceDatabase, businessId: string): ReplyTo<StartupBudget>[] {
  // The join drops reservations without a budget, and the status condition those that are no
  // longer requested, accepted or under way.
  return db
    .prepare<[string], Order>(
      `SELECT o.* FROM orders o JOIN startup_budgets b ON b.order_id = o.id
       WHERE o.business_id = ? AND o.request_status IN ('DEMANDE', 'ACCEPTEE', 'EN_COURS') ORDER BY o.rowid`,
    )
    .all(businessId)
    .map((order) => {
      const { availableAmount, spentAmount } = listSpends(db, order);
      // The first article of the order counts as the service. If there is none, the name is null
      // and the items are empty.
      const [service] = articlesOf(order);
      return {
        escrowId: order.id,
        serviceName: service?.name ?? null,
        availableAmount,
        spentAmount,
        items: service ? listResources(db, businessId, service.articleId) : [],
      };
    });
}

/** The lines of the open quote that stands with the service. */
function listResources(
  db: ServiceDatabase,
  businessId: string,
  articleId: string,
): ReplyTo<StartupBudget>['items'] {
  // Both conditions must hold: a quote that is linked to the service but not OPEN is passed over.
  // If several match, the first one listed is used.
  const quote = listRecords(db, 'QUOTE', businessId).find(
    (row) => row.linked_article_id === articleId && row.lifecycle_status === 'OPEN',
  );
  if (!quote) return [];
  const lines = activeLines(
    listRecords(db, 'QUOTE_ITEM', businessId).filter((item) => item.quote_id === quote.id),
  );
  // Read once for the whole quote and then matched to each line by `quote_item_id`.
  const links = listRecords(db, 'ARTICLE_SUPPLIER_LINK', businessId).filter(
    ({ status }) => status === 'ACTIVE',
  );
  // A line without an active link stays in the list with no suppliers, so the business still sees
  // that it needs it.
  return lines.map((line) => ({
    id: line.id,
    name: line.article_name,
    quantity: line.quantity,
    suppliers: links
      .filter((link) => link.quote_item_id === line.id)
      .map((link) => ({
        linkId: link.id,
        supplierBusinessId: link.supplier_business_id,
        supplierBusinessName: findIdentity(db, link.supplier_business_id)?.name ?? '',
        supplierArticleId: link.supplier_article_id ?? null,
        supplierArticleLabel: link.supplier_article_label ?? null,
        availability: link.availability ?? 'INCONNU',
      })),
  }));
}

export function addBudgetPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  signedIn.get<typeof getBusinessStartupBudgets>('/businesses/:id/startup-budgets', ({ userId, param }) => {
    openBusiness(db, userId, param('id'), ['SOLDES_VOIR', 'RESEAU_ACHETER']);
    return { budgets: listBudgets(db, param('id')) };
  });

  signedIn.post<typeof createStartupBudgetSelfSupplyOrder>(
    '/orders/startup-budget-self-supply',
    ({ userId, body: { businessId, articleId, quantity } }) => {
      openBusiness(db, userId, businessId, 'RESEAU_ACHETER');
      const lines = [{ articleId, quantity }];
      // The business is buyer and seller at once, hence no conversation. As `buyer_id` is the
      // business itself, the order can then be paid from one of its own budgets by the route
      // below.
      const order = createOrder(db, { buyerId: businessId, sellerId: businessId, conversation: null, lines });
      return { orderId: order.id };
    },
  );

  signedIn.post<typeof payStartupBudget>('/orders/:id/pay-startup-budget', ({ userId, param, body }) => {
    // `order` is the purchase to be paid; `escrow` is the reservation whose deposit pays for it.
    const order = findOrder(db, 'id', param('id'));
    const escrow = findOrder(db, 'id', String(body.escrowId));
    // The business that received the reservation must be the buyer of the purchase. An unknown
    // `escrowId` fails the same comparison and gets the same 404.
    if (!order || escrow?.business_id !== order.buyer_id) throw refuse(404, 'Commande introuvable.');
    openBusiness(db, userId, order.buyer_id, 'RESEAU_ACHETER');
    // A repeated request for a paid order succeeds without moving money. This stands before the
    // other checks, which could otherwise refuse it for a budget that the first payment used up.
    if (order.payment_status !== 'NON_PAYEE') return {};
    checkTakesOnlinePayment(db, order.business_id);
    checkNotCashedIn(db, order);
    checkOffersLeft(db, order);
    // Both limits are needed. The ledger tells what is still held: once the reservation is settled
    // that is 0, even if the budget shows 30,200 left. The budget in turn caps the spending at its
    // own amount.
    if (order.total_amount > Math.min(heldFor(db, escrow.id), listSpends(db, escrow).availableAmount)) {
      throw refuse(409, 'Budget de démarrage insuffisant.', { code: 'BALANCE_TOO_LOW' });
    }
    settleFromBudget(db, order, escrow.id);
    const paid = changeOrder(db, order, { payment_status: 'PAYEE' }, 'PAIEMENT_CONFIRME');
    if (order.order_type === 'GOODS') recordOnlineSale(db, paid);
    // The spend is named after the quote line it was bought for; without a matching line, after
    // the first article of the purchase.
    const resource = findRecord(db, 'QUOTE_ITEM', String(body.quoteItemId))?.row.article_name;
    db.prepare('INSERT INTO startup_budget_spends VALUES (?, ?, ?, ?, ?, ?)').run(
      order.id,
      escrow.id,
      order.total_amount,
      findIdentity(db, order.business_id)?.name ?? '',
      resource ?? articlesOf(order)[0]?.name ?? '',
      new Date().toISOString(),
    );
    return {};
  });
}
