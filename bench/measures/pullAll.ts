import { randomUUID } from 'node:crypto';
import { applyPulledRows, type PulledEntities } from '@/sync/applyRows';
import type { MakeMeasure } from '../run';

const SALES = 12_500;
const TABLES = { SALE: 'sales', SALE_ITEM: 'sale_items', SALE_PAYMENT: 'sale_payments', RECEIPT: 'receipts' };

/** Sales of another phone with their lines, payments and receipts. */
function makeRows(businessId: string, userId: string, articleId: string): PulledEntities {
  const now = new Date().toISOString();
  const common = { business_id: businessId, created_by_user_id: userId };
  const sales = Array.from({ length: SALES }, (_, index) => ({
    id: randomUUID(),
    ...common,
    sale_number: `V-2026-FFFF-${index}`,
    customer_id: null,
    sale_date: now,
    total_amount: 500,
    paid_amount: 500,
    remaining_amount: 0,
    payment_status: 'PAID',
    sale_status: 'ACTIVE',
    notes: null,
    created_at: now,
    updated_at: now,
  }));
  return {
    SALE: sales,
    SALE_ITEM: sales.map((sale) => ({
      id: randomUUID(),
      sale_id: sale.id,
      article_id: articleId,
      article_name: 'Riz',
      article_type: 'PRODUCT',
      quantity: 1,
      unit_price: 500,
      line_total: 500,
      created_at: now,
    })),
    SALE_PAYMENT: sales.map((sale) => ({
      id: randomUUID(),
      ...common,
      sale_id: sale.id,
      amount: 500,
      payment_method: 'CASH',
      payment_date: now,
      notes: null,
      created_at: now,
    })),
    RECEIPT: sales.map((sale) => ({
      id: randomUUID(),
      ...common,
      receipt_type: 'SALE',
      source_entity_id: sale.id,
      receipt_number: sale.sale_number,
      generated_at: now,
    })),
  };
}

const measure: MakeMeasure = ({ bare, businessId, userId }) => {
  const articleId = bare.prepare('SELECT id FROM articles').pluck().get() as string;
  const rows = makeRows(businessId, userId, articleId);

  const removeRows = () => {
    for (const [type, table] of Object.entries(TABLES).reverse()) {
      const ids = JSON.stringify(rows[type]!.map((row) => row.id));
      bare.prepare(`DELETE FROM ${table} WHERE id IN (SELECT value FROM json_each(?))`).run(ids);
    }
  };

  const upsert = () => {
    bare.exec('BEGIN');
    for (const [type, table] of Object.entries(TABLES)) {
      const names = Object.keys(rows[type]![0]!);
      const changes = names.map((name) => `${name} = excluded.${name}`);
      const statement = bare.prepare(
        `INSERT INTO ${table} (${names}) VALUES (${names.map(() => '?')}) ON CONFLICT (id) DO UPDATE SET ${changes}`,
      );
      for (const row of rows[type]!) statement.run(Object.values(row));
    }
    bare.exec('COMMIT');
  };

  return {
    name: `Store a first pull of ${SALES * 4} rows`,
    rounds: 5,
    prepare: removeRows,
    app: () => applyPulledRows(rows, async () => {}),
    bare: upsert,
  };
};

export default measure;
