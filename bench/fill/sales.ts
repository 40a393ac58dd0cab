/*
 * Writes one sale after another with all that hangs on it. The loop inserts the sale and its
 * lines, then hands the sale's id, number and cancelled state to helpers that write the payment,
 * receipt, debt and change. Money that changes hands goes through `move`, which also books it back
 * for a cancelled sale. Which sale gets what follows from its index alone, so apart from the
 * random ids the outcome is the same each time.
 */
import { randomUUID } from 'node:crypto';
import { type Fill, type Filling, OPENING } from '../fillShop';
import { movement } from '../movement';

const SALES = 100_000;
/**
 * 100,000 steps of 5 minutes cover about 347 days from the opening.
 */
const BETWEEN_SALES_MS = 5 * 60_000;

/** Sales with their lines, payments, movements and receipts; some on credit, with change due, or cancelled. */
const fill: Fill = ({ insert, made, articles, customers }) => {
  for (let index = 0; index < SALES; index++) {
    const now = new Date(OPENING + index * BETWEEN_SALES_MS).toISOString();
    const number = `2026-0A1B-${String(index + 1).padStart(6, '0')}`;
    // One to three lines with quantities 1, 2 and 1. Sale 2 takes articles 14, 45 and 76; the step
    // of 31 keeps the articles within a sale distinct.
    const lines = Array.from({ length: 1 + (index % 3) }, (_, line) => ({
      article: articles[(index * 7 + line * 31) % articles.length]!,
      quantity: 1 + (line % 2),
    }));
    const total = lines.reduce((sum, { article, quantity }) => sum + article.selling_price * quantity, 0);
    const isOnCredit = index % 20 === 0;
    // Prices are multiples of 50, so half of a total is still a whole number.
    const paid = isOnCredit ? total / 2 : total;
    const isCancelled = index % 33 === 0;
    const saleId = randomUUID();
    // A sale on credit needs a customer to owe the money. Multiples of 20 are also multiples of 4,
    // so `customerId` is set wherever `addDebt` is called; keep that if either number changes.
    const customerId = index % 4 === 0 ? customers[index % customers.length]! : null;
    insert('sales', {
      id: saleId,
      sale_number: `V-${number}`,
      customer_id: customerId,
      sale_date: now,
      total_amount: total,
      paid_amount: paid,
      remaining_amount: total - paid,
      payment_status: isOnCredit ? 'PARTIALLY_PAID' : 'PAID',
      sale_status: isCancelled ? 'CANCELLED' : 'ACTIVE',
      ...made,
      created_at: now,
      updated_at: now,
    });
    for (const { article, quantity } of lines) {
      const itemId = randomUUID();
      insert('sale_items', {
        id: itemId,
        sale_id: saleId,
        article_id: article.id,
        article_name: article.name,
        article_type: 'PRODUCT',
        quantity,
        unit_price: article.selling_price,
        line_total: article.selling_price * quantity,
        created_at: now,
      });
      // Stock leaves for cancelled sales too, and no movement here brings it back.
      insert('stock_movements', {
        ...movement(article.id, 'OUT', quantity),
        movement_type: 'SALE',
        source_entity_type: 'SALE_ITEM',
        source_entity_id: itemId,
        ...made,
        movement_date: now,
        created_at: now,
      });
    }
    const money = { insert, made, saleId, isCancelled, number };
    pay(money, { amount: paid, at: now, type: 'SALE_PAYMENT', method: index % 3 ? 'CASH' : 'MOBILE_MONEY' });
    issueReceipt(money, { type: 'SALE', sourceId: saleId, at: now });
    if (isOnCredit) addDebt(money, { index, customerId: customerId!, owed: total - paid, now });
    // Sales 7, 57, 107 and so on. These indexes are odd, so the sale itself has no customer and
    // one is picked here for the change.
    if (index % 50 === 7) addChange(money, { index, customerId: customers[index % customers.length]!, now });
    if (isCancelled) {
      insert('audit_log', {
        id: randomUUID(),
        business_id: made.business_id,
        user_id: made.created_by_user_id,
        entity_type: 'SALE',
        entity_id: saleId,
        action_type: 'CANCEL',
        action_date: now,
        created_at: now,
      });
    }
  }
};

/** What the money of one sale is written with. */
interface SaleMoney extends Pick<Filling, 'insert' | 'made'> {
  saleId: string;
  isCancelled: boolean;
  /**
   * The part that a sale and its receipts share; each puts its own prefix in front.
   */
  number: string;
}

/**
 * `id` is that of the payment or the return that moved the money, and it ends up as the movement's
 * source.
 */
interface Movement {
  amount: number;
  at: string;
  type: 'SALE_PAYMENT' | 'DEBT_PAYMENT' | 'CHANGE_RETURN';
  id: string;
}

/** Moves money, and back again for a cancelled sale. */
function move({ insert, made, isCancelled }: SaleMoney, { amount, at, type, id }: Movement): void {
  const direction = type === 'CHANGE_RETURN' ? 'OUT' : 'IN';
  const movement = { amount, movement_date: at, source_entity_id: id, ...made, created_at: at };
  insert('financial_movements', {
    id: randomUUID(),
    ...movement,
    movement_type: type,
    direction,
    source_entity_type: type,
  });
  // The counter-entry has the same amount, time and source with the direction turned round. A
  // cancelled payment of 500 gives 500 IN as SALE_PAYMENT and 500 OUT as SALE_CANCELLATION, which
  // add up to nothing.
  if (!isCancelled) return;
  insert('financial_movements', {
    id: randomUUID(),
    ...movement,
    movement_type: direction === 'IN' ? 'SALE_CANCELLATION' : 'SALE_PAYMENT',
    direction: direction === 'IN' ? 'OUT' : 'IN',
    source_entity_type: direction === 'IN' ? 'SALE_PAYMENT' : type,
  });
}

/**
 * Writes the payment and its movement, and returns the payment's id so that a receipt can name it
 * as its source.
 */
function pay(sale: SaleMoney, payment: Omit<Movement, 'id'> & { method: string }): string {
  const id = randomUUID();
  const { amount, at, method } = payment;
  sale.insert('sale_payments', {
    id,
    sale_id: sale.saleId,
    amount,
    payment_method: method,
    payment_date: at,
    ...sale.made,
    created_at: at,
  });
  move(sale, { ...payment, id });
  return id;
}

function issueReceipt(
  { insert, made, number }: SaleMoney,
  { type, sourceId, at }: { type: string; sourceId: string; at: string },
): void {
  // Sale 1 gets R-2026-0A1B-000001, and a repayment of its debt R-DEBT_PAYMENT-2026-0A1B-000001.
  // The type keeps the numbers apart, as long as a sale has one receipt of a type.
  insert('receipts', {
    id: randomUUID(),
    receipt_type: type,
    source_entity_id: sourceId,
    receipt_number: `${type === 'SALE' ? 'R' : `R-${type}`}-${number}`,
    generated_at: at,
    ...made,
  });
}

interface Owing {
  index: number;
  customerId: string;
  now: string;
}

/**
 * One minute on, so that what follows a sale is dated after it.
 */
const later = (time: string): string => new Date(Date.parse(time) + 60_000).toISOString();

/** Every third debt was repaid in part, every fourth in full. */
function addDebt(sale: SaleMoney, { index, customerId, owed, now }: Owing & { owed: number }): void {
  // Called for multiples of 20 only, so 80 means every fourth debt and 60 every third. Index 60
  // repays half and 80 the whole; 240 fits both, and the full repayment wins because it is tested
  // first.
  const repaid = index % 80 === 0 ? owed : index % 60 === 0 ? owed / 2 : 0;
  if (repaid > 0) {
    const at = later(now);
    const sourceId = pay(sale, { amount: repaid, at, type: 'DEBT_PAYMENT', method: 'CASH' });
    issueReceipt(sale, { type: 'DEBT_PAYMENT', sourceId, at });
  }
  // The order decides: sale 0 is cancelled but its debt is fully repaid, so it is PAID. Sale 660
  // is cancelled with half repaid, so it is CANCELLED.
  const status =
    repaid === owed ? 'PAID' : sale.isCancelled ? 'CANCELLED' : repaid ? 'PARTIALLY_PAID' : 'OPEN';
  // One debt in four has a due date, a minute after the sale. Those have index % 80 at 20, so none
  // of them is repaid in full.
  sale.insert('customer_debts', {
    id: randomUUID(),
    customer_id: customerId,
    sale_id: sale.saleId,
    original_amount: owed,
    remaining_amount: owed - repaid,
    debt_status: status,
    due_date: index % 80 === 20 ? later(now) : null,
    ...sale.made,
    created_at: now,
    updated_at: now,
  });
}

/** Change left in the shop, half of it returned for every other one. */
function addChange(sale: SaleMoney, { index, customerId, now }: Owing): void {
  const id = randomUUID();
  // Of the sales 7, 57 and 107, the first and last have 250 of the 500 returned.
  const returned = index % 100 === 7 ? 250 : 0;
  const status = sale.isCancelled ? 'CANCELLED' : returned ? 'PARTIALLY_RETURNED' : 'OPEN';
  sale.insert('change_dues', {
    id,
    customer_id: customerId,
    sale_id: sale.saleId,
    amount_due: 500,
    amount_returned: returned,
    remaining_due: 500 - returned,
    status,
    ...sale.made,
    created_at: now,
    updated_at: now,
  });
  // Without a return, the change due stands alone: no money moves and there is no receipt.
  if (!returned) return;
  const at = later(now);
  const returnId = randomUUID();
  sale.insert('change_returns', {
    id: returnId,
    change_due_id: id,
    amount: returned,
    return_date: at,
    ...sale.made,
    created_at: at,
  });
  move(sale, { amount: returned, at, type: 'CHANGE_RETURN', id: returnId });
  issueReceipt(sale, { type: 'CHANGE_RETURN', sourceId: returnId, at });
}

export default fill;
