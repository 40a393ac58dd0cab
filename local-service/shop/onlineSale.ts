/*
 * Turns an order paid online into the records a till would have made: a sale, its items, stock
 * movements, a payment and a receipt. recordOnlineSale writes them all under the seller's business
 * with one shared timestamp and ties them together by the sale's id, while the sale itself keeps
 * the ids of the order and its message. nextNumber supplies the sale and receipt numbers by
 * counting the records already saved. findOnlineSale later goes the other way, from the order back
 * to its sale.
 */
import { randomUUID } from 'node:crypto';
import type { ServiceDatabase } from '../database';
import { findIdentity } from '../network/identities';
import { findRecord, listRecords, type RecordRow, saveRecord } from '../records';
import { articlesOf, type Order } from './orders';

/** No phone has such a code: theirs are hexadecimal. */
const OWN_SERIES = 'SORI';

/**
 * Movement types that show a seller counts the stock of an article. One active movement of either
 * type is enough.
 */
const TRACKED = ['INITIAL_STOCK', 'RESTOCK'];

/**
 * Goods that were paid online are a sale of the seller, which the phones get with their next pull. It moves no money in
 * the till: what was earned stands in the business's balance.
 */
export function recordOnlineSale(db: ServiceDatabase, order: Order): string {
  const businessId = order.business_id;
  // The business must exist: without its record this throws before anything is written. Its owner
  // is named as the creator of the records, because nobody at the shop keyed them in.
  const owner = findRecord(db, 'BUSINESS', businessId)!.row.owner_user_id;
  const at = new Date().toISOString();
  const made = { business_id: businessId, created_by_user_id: owner, created_at: at };
  const save = (type: 'SALE' | 'SALE_ITEM' | 'SALE_PAYMENT' | 'STOCK_MOVEMENT' | 'RECEIPT', row: RecordRow) =>
    saveRecord(db, type, { ownerId: businessId, row });
  // Read once ahead of the loop, which looks up every article of the order in this same list.
  const movements = listRecords(db, 'STOCK_MOVEMENT', businessId);

  const saleId = randomUUID();
  save('SALE', {
    ...made,
    id: saleId,
    sale_number: nextNumber(db, businessId, 'V', at),
    customer_id: null,
    sale_date: at,
    total_amount: order.total_amount,
    paid_amount: order.total_amount,
    remaining_amount: 0,
    payment_status: 'PAID',
    sale_status: 'ACTIVE',
    notes: findIdentity(db, order.buyer_id)?.name ?? null,
    source_message_id: order.message_id,
    order_id: order.id,
    updated_at: at,
  });
  for (const { articleId, name, articleType, quantity, unitPrice } of articlesOf(order)) {
    const itemId = randomUUID();
    save('SALE_ITEM', {
      id: itemId,
      sale_id: saleId,
      article_id: articleId,
      article_name: name,
      article_type: articleType,
      quantity,
      unit_price: unitPrice,
      line_total: unitPrice * quantity,
      created_at: at,
    });
    // Goods leave the stock only where stock was ever entered. An article without an active
    // INITIAL_STOCK or RESTOCK movement still gets its sale item, but no movement.
    const isTracked = movements.some(
      (row) =>
        row.article_id === articleId &&
        row.movement_status === 'ACTIVE' &&
        TRACKED.includes(row.movement_type),
    );
    if (!isTracked) continue;
    save('STOCK_MOVEMENT', {
      ...made,
      id: randomUUID(),
      article_id: articleId,
      movement_date: at,
      movement_type: 'SALE',
      direction: 'OUT',
      quantity,
      source_entity_type: 'SALE_ITEM',
      source_entity_id: itemId,
      movement_status: 'ACTIVE',
    });
  }
  save('SALE_PAYMENT', {
    ...made,
    id: randomUUID(),
    sale_id: saleId,
    amount: order.total_amount,
    payment_method: 'SORIMO_ONLINE',
    payment_date: at,
    notes: null,
  });
  // The receipt carries generated_at in place of created_at, so that one column is taken out of
  // the shared ones.
  const { created_at, ...receiptOf } = made;
  save('RECEIPT', {
    ...receiptOf,
    id: randomUUID(),
    receipt_type: 'SALE',
    source_entity_id: saleId,
    receipt_number: nextNumber(db, businessId, 'R', at),
    generated_at: at,
  });
  return saleId;
}

/** The next number of the service's own series: a phone that is offline can't give the same. */
export function nextNumber(db: ServiceDatabase, businessId: string, prefix: 'V' | 'R', at: string): string {
  const numbers =
    prefix === 'V'
      ? listRecords(db, 'SALE', businessId).map((row) => row.sale_number)
      : listRecords(db, 'RECEIPT', businessId).map((row) => row.receipt_number);
  // Numbers given by phones are left out of the count, as they lack the series mark between
  // dashes.
  const own = numbers.filter((number) => number.includes(`-${OWN_SERIES}-`));
  // The count runs on over the years and only the printed year changes: after V-2025-SORI-000001
  // and V-2025-SORI-000002, the first sale of 2026 becomes V-2026-SORI-000003.
  return `${prefix}-${at.slice(0, 4)}-${OWN_SERIES}-${String(own.length + 1).padStart(6, '0')}`;
}

export const findOnlineSale = (db: ServiceDatabase, order: Order) =>
  listRecords(db, 'SALE', order.business_id).find((sale) => sale.order_id === order.id) ?? null;
