import { getDatabase } from '@/db/connection';
import { idFor } from '@/db/ids';
import { getBusinessById } from '@/services/accounts/businesses';
import {
  getOrCreateNetworkExpenseCategory,
  NETWORK_CATEGORIES,
} from '@/services/catalogue/expenseCategories';
import { createExpense } from '@/services/catalogue/expenses';
import { addReapproExpenses } from '@/services/catalogue/reapproExpenses';
import { addTrackedGoods } from '@/services/catalogue/reapproOrders';
import { unitInBooks } from '@/services/catalogue/units';
import { countsInF } from './money';

/** What a paid order brings into the books of the business that has bought. */
export interface PurchaseBooks {
  businessId: string;
  userId: string;
  sellerId: string;
  sellerName: string;
  interactionId: string;
  orderId: string;
  /** A deposit is only part of what the lines cost. */
  kind: 'goods' | 'deposit';
  /** What was paid. */
  amount: number;
  paidAt: string;
  lines: BoughtLine[];
  /** The goods fill the shelves of the business: its own articles learn what they cost. */
  isRestocking?: boolean;
  restockedArticleId?: string;
}

export interface BoughtLine {
  /** The seller's article. */
  articleId: string;
  name: string;
  quantity: number;
  unitLabel: string | null;
  unitPrice: number;
}

/** Of what was paid online for an order: a deposit can come back. */
export const onlineExpenseId = (orderId: string): string => idFor('expense of order', orderId);

/** Books a purchase that has been paid. Doing it again, after a failure on the way, adds nothing twice. */
export async function bookPurchase(books: PurchaseBooks): Promise<void> {
  // It was paid in F; what that was in cedis, nobody knows.
  if (!countsInF((await getBusinessById(books.businessId))?.default_currency)) return;
  if (!books.isRestocking) {
    await bookExpense(books, books.amount, books.lines);
    return;
  }
  const unlinked = await bookRestocking(books);
  if (unlinked.length > 0) await bookExpense(books, totalOf(unlinked), unlinked);
}

/** Returns the lines that restock nothing. */
async function bookRestocking(books: PurchaseBooks): Promise<BoughtLine[]> {
  const { businessId, userId, interactionId, orderId, restockedArticleId } = books;
  // The service may have changed a price since: what counts is what was paid.
  const shown = totalOf(books.lines);
  const lines = books.lines.map((line) => ({
    ...line,
    unitPrice: shown > 0 ? (line.unitPrice * books.amount) / shown : line.unitPrice,
  }));
  const goods = {
    businessId,
    userId,
    supplierBusinessId: books.sellerId,
    restockedArticleId,
    interactionId,
    orderId,
    lines,
  };
  const db = await getDatabase();
  const others = await db.transaction(async (tx) => {
    const untracked = await addTrackedGoods(tx, goods);
    await addReapproExpenses(tx, { interactionId, businessId, userId, paidOrderIds: [orderId] });
    return untracked;
  });
  return lines.filter(({ articleId }) => others.some((other) => other.articleId === articleId));
}

const totalOf = (lines: readonly BoughtLine[]): number =>
  lines.reduce((sum, { quantity, unitPrice }) => sum + quantity * unitPrice, 0);

async function bookExpense(books: PurchaseBooks, amount: number, lines: readonly BoughtLine[]) {
  const { businessId, orderId, kind } = books;
  if (amount <= 0) return;
  const category = await getOrCreateNetworkExpenseCategory(businessId, NETWORK_CATEGORIES[kind]);
  await createExpense({
    id: onlineExpenseId(orderId),
    businessId,
    createdByUserId: books.userId,
    amount,
    label: `${NETWORK_CATEGORIES[kind]} — ${books.sellerName}`,
    expenseDate: books.paidAt,
    categoryId: category.id,
    description: lines.map((line) => describe(line, kind)).join(', '),
    networkInteractionId: books.interactionId,
    networkOrderId: orderId,
  });
}

const describe = ({ quantity, unitLabel, name }: BoughtLine, kind: PurchaseBooks['kind']): string =>
  kind === 'goods' ? `${quantity} ${unitInBooks(unitLabel)} ${name}` : `${quantity} × ${name}`;
