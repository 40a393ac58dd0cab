import { randomUUID } from 'node:crypto';
import type { Database, Statement } from 'better-sqlite3';

const ARTICLES = 5_000;
const CUSTOMERS = 1_000;
const SALES = 100_000;
const FIRST_SALE = Date.UTC(2026, 0, 1);
const BETWEEN_SALES_MS = 5 * 60_000;

/** Writes 100,000 sales of 5,000 articles with their lines, payments, movements, receipts and debts. */
export function fillShop(file: Database): void {
  const insert = insertsInto(file);
  const userId = randomUUID();
  const businessId = randomUUID();
  const at = (time: number) => new Date(time).toISOString();
  const opened = { created_at: at(FIRST_SALE), updated_at: at(FIRST_SALE) };
  const made = { business_id: businessId, created_by_user_id: userId };

  file.transaction(() => {
    insert('users', { id: userId, first_name: 'Awa', phone_number: '+22890112233', ...opened });
    insert('businesses', {
      id: businessId,
      owner_user_id: userId,
      business_name: 'Chez Awa',
      business_type: 'Commerce',
      ...opened,
    });
    insert('business_users', { id: randomUUID(), business_id: businessId, user_id: userId, ...opened });

    const articles = Array.from({ length: ARTICLES }, (_, index) => {
      const article = {
        id: randomUUID(),
        name: `Article ${index + 1}`,
        selling_price: 100 + (index % 90) * 50,
      };
      insert('articles', { ...article, ...made, article_type: 'PRODUCT', ...opened });
      insert('stock_movements', {
        ...movement(article.id, 'IN', 1_000),
        movement_type: 'INITIAL_STOCK',
        source_entity_type: 'ARTICLE',
        source_entity_id: article.id,
        ...made,
        movement_date: opened.created_at,
        created_at: opened.created_at,
      });
      return article;
    });

    const customers = Array.from({ length: CUSTOMERS }, (_, index) => {
      const id = randomUUID();
      const number = String(index + 1).padStart(6, '0');
      insert('customers', {
        id,
        customer_reference: `CLI-0A1B-${number}`,
        full_name: `Client ${index + 1}`,
        phone_number: `+22890${number}`,
        ...made,
        ...opened,
      });
      return id;
    });

    for (let index = 0; index < SALES; index++) {
      const now = at(FIRST_SALE + index * BETWEEN_SALES_MS);
      const number = `2026-0A1B-${String(index + 1).padStart(6, '0')}`;
      const lines = Array.from({ length: 1 + (index % 3) }, (_, line) => ({
        article: articles[(index * 7 + line * 31) % ARTICLES]!,
        quantity: 1 + (line % 2),
      }));
      const total = lines.reduce((sum, { article, quantity }) => sum + article.selling_price * quantity, 0);
      const isOnCredit = index % 20 === 0;
      const paid = isOnCredit ? total / 2 : total;
      const saleId = randomUUID();
      const customerId = index % 4 === 0 ? customers[index % CUSTOMERS]! : null;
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
  })();
}

const movement = (articleId: string, direction: 'IN' | 'OUT', quantity: number) => ({
  id: randomUUID(),
  article_id: articleId,
  direction,
  quantity,
});

/** Inserts by column name; each table's statement is prepared once. */
function insertsInto(file: Database) {
  const statements = new Map<string, Statement>();
  return (table: string, row: Record<string, string | number | null>): void => {
    let statement = statements.get(table);
    if (!statement) {
      const names = Object.keys(row);
      const values = names.map((name) => `@${name}`);
      statement = file.prepare(`INSERT INTO ${table} (${names.join(', ')}) VALUES (${values.join(', ')})`);
      statements.set(table, statement);
    }
    statement.run(row);
  };
}
