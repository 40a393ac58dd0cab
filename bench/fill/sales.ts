import { randomUUID } from 'node:crypto';
import { type Fill, OPENING } from '../fillShop';
import { movement } from '../movement';

const SALES = 100_000;
const BETWEEN_SALES_MS = 5 * 60_000;

/** Sales with their lines, payments, movements, receipts and debts. */
const fill: Fill = ({ insert, made, articles, customers }) => {
  for (let index = 0; index < SALES; index++) {
    const now = new Date(OPENING + index * BETWEEN_SALES_MS).toISOString();
    const number = `2026-0A1B-${String(index + 1).padStart(6, '0')}`;
    const lines = Array.from({ length: 1 + (index % 3) }, (_, line) => ({
      article: articles[(index * 7 + line * 31) % articles.length]!,
      quantity: 1 + (line % 2),
    }));
    const total = lines.reduce((sum, { article, quantity }) => sum + article.selling_price * quantity, 0);
    const isOnCredit = index % 20 === 0;
    const paid = isOnCredit ? total / 2 : total;
    const saleId = randomUUID();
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
    const paymentId = randomUUID();
    insert('sale_payments', {
      id: paymentId,
      sale_id: saleId,
      amount: paid,
      payment_method: index % 3 === 0 ? 'MOBILE_MONEY' : 'CASH',
      payment_date: now,
      ...made,
      created_at: now,
    });
    insert('financial_movements', {
      id: randomUUID(),
      movement_date: now,
      movement_type: 'SALE_PAYMENT',
      direction: 'IN',
      amount: paid,
      source_entity_type: 'SALE_PAYMENT',
      source_entity_id: paymentId,
      ...made,
      created_at: now,
    });
    insert('receipts', {
      id: randomUUID(),
      receipt_type: 'SALE',
      source_entity_id: saleId,
      receipt_number: `R-${number}`,
      generated_at: now,
      ...made,
    });
    if (isOnCredit) {
      insert('customer_debts', {
        id: randomUUID(),
        customer_id: customerId!,
        sale_id: saleId,
        original_amount: total - paid,
        remaining_amount: total - paid,
        ...made,
        created_at: now,
        updated_at: now,
      });
    }
  }
};

export default fill;
