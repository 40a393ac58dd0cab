/*
 * Plays sales, cancellations and new customers on one phone by writing rows straight into its
 * local database. Each exported function opens a single transaction and passes its tx down, so the
 * rows, the readable numbers and the sync queue entries belong to the same unit of work. New rows
 * go through record, which inserts and queues them together. Money hangs on payments: a sale
 * writes an IN movement for its payment, and a cancellation looks up the payments and writes an
 * OUT movement for each.
 */
import type { Tx } from '@/db/connection';
import { generateId } from '@/db/ids';
import type { ArticleRow, SalePaymentRow, SaleRow } from '@/db/rows';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import { type Columns, insertRow } from '@/db/writeRow';
import type { App } from './phone';

/** Who does something, on which phone, for which business. */
export interface Actor {
  app: App;
  userId: string;
  businessId: string;
}

/**
 * The new id serves three times: in the row, in the queue entry and as the result that callers
 * link to. Since row is spread after id, it must not bring an id of its own, or the queue would
 * point at another record.
 */
async function record({ app, businessId }: Actor, tx: Tx, type: EntityType, row: Columns): Promise<string> {
  const id = generateId();
  await insertRow(tx, ENTITY_TABLE_MAP[type], { id, ...row });
  await app.enqueueSync(tx, { businessId, entityType: type, entityId: id, operationType: 'CREATE' });
  return id;
}

/** A sale with its payment, written as the sales service writes it. */
export async function sell(actor: Actor, articles: ArticleRow[], paid: number): Promise<void> {
  const { app, userId, businessId } = actor;
  const db = await app.getDatabase();
  await db.transaction(async (tx) => {
    const now = app.nowISO();
    const total = articles.reduce((sum, article) => sum + article.selling_price, 0);
    const common = { business_id: businessId, created_by_user_id: userId };
    // The sale comes first because its items, payment and receipt all store the returned id.
    const sale_id = await record(actor, tx, 'SALE', {
      ...common,
      sale_number: await app.nextReadableNumber(tx, businessId, 'V', 'sales', true),
      sale_date: now,
      total_amount: total,
      paid_amount: paid,
      payment_status: 'PAID',
      created_at: now,
      updated_at: now,
    });
    // An article listed twice gives two lines of quantity 1. With a price of 500 both lines hold
    // 500 and the total above is 1000, so the lines add up to it.
    for (const article of articles) {
      await record(actor, tx, 'SALE_ITEM', {
        sale_id,
        article_id: article.id,
        article_name: article.name,
        article_type: article.article_type,
        quantity: 1,
        unit_price: article.selling_price,
        line_total: article.selling_price,
        created_at: now,
      });
    }
    const payment = await record(actor, tx, 'SALE_PAYMENT', {
      ...common,
      sale_id,
      amount: paid,
      payment_method: 'CASH',
      payment_date: now,
      created_at: now,
    });
    await move(actor, tx, 'SALE_PAYMENT', 'IN', paid, payment);
    await record(actor, tx, 'RECEIPT', {
      ...common,
      receipt_type: 'SALE',
      source_entity_id: sale_id,
      receipt_number: await app.nextReadableNumber(tx, businessId, 'R', 'receipts', true),
      generated_at: now,
    });
  });
}

/** A sale whose payments are still on their way from the other phone can't be taken back yet. */
export async function cancelSale(actor: Actor, sale: SaleRow): Promise<boolean> {
  const { app, businessId } = actor;
  const db = await app.getDatabase();
  return db.transaction(async (tx) => {
    const payments = await tx.all<SalePaymentRow>('SELECT * FROM sale_payments WHERE sale_id = ?', [sale.id]);
    // Nothing has been written yet, so returning false leaves both the sale and the queue as they
    // were.
    if (payments.length === 0) return false;
    await tx.run(`UPDATE sales SET sale_status = 'CANCELLED', updated_at = ? WHERE id = ?`, [
      app.nowISO(),
      sale.id,
    ]);
    // record only queues a CREATE, so this direct update has to queue its own entry.
    await app.enqueueSync(tx, {
      businessId,
      entityType: 'SALE',
      entityId: sale.id,
      operationType: 'UPDATE',
    });
    // Payments of 300 and 200 give two OUT movements of 300 and 200. The payment rows themselves
    // stay unchanged.
    for (const payment of payments) {
      await move(actor, tx, 'SALE_CANCELLATION', 'OUT', payment.amount, payment.id);
    }
    return true;
  });
}

/**
 * The direction carries the sign, so amount is passed as a positive number both ways. The source
 * is the payment even for a cancellation, which lets its IN and OUT be matched by the same id.
 */
async function move(
  actor: Actor,
  tx: Tx,
  movement_type: string,
  direction: 'IN' | 'OUT',
  amount: number,
  paymentId: string,
): Promise<void> {
  const now = actor.app.nowISO();
  await record(actor, tx, 'FINANCIAL_MOVEMENT', {
    business_id: actor.businessId,
    created_by_user_id: actor.userId,
    movement_date: now,
    movement_type,
    direction,
    amount,
    source_entity_type: 'SALE_PAYMENT',
    source_entity_id: paymentId,
    created_at: now,
  });
}

export async function addCustomer(actor: Actor, name: string): Promise<void> {
  const { app, userId, businessId } = actor;
  const db = await app.getDatabase();
  await db.transaction(async (tx) => {
    const now = app.nowISO();
    await record(actor, tx, 'CUSTOMER', {
      business_id: businessId,
      customer_reference: await app.nextReadableNumber(tx, businessId, 'CLI', 'customers'),
      full_name: name,
      created_by_user_id: userId,
      created_at: now,
      updated_at: now,
    });
  });
}
