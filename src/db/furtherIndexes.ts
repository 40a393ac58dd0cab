import { getDatabase } from './connection';
import { CREATE_INDEX_STATEMENTS } from './schema';

/**
 * The indexes that screens need beside those of `initDatabase`, whose number is fixed. By table, so that two changes
 * seldom meet; an index that is no longer wanted gets a `DROP INDEX IF EXISTS` in its place.
 */
const FURTHER_INDEXES = [
  // `initDatabase` rebuilds this table in a new file and brings its indexes back at the next start only: by then a large
  // shop has filled it, and its owner would wait for them.
  ...CREATE_INDEX_STATEMENTS.filter((statement) => statement.includes(' ON sale_payments')),
  // These two hold what a sale and the stock list show, in their order: the articles themselves lie all over the file.
  `CREATE INDEX IF NOT EXISTS idx_articles_for_sale
   ON articles(business_id, status, created_at, id, name, article_type, selling_price)`,
  `CREATE INDEX IF NOT EXISTS idx_articles_by_name
   ON articles(business_id, status, article_type, name, id, unit_of_measure, low_stock_threshold)`,
  'CREATE INDEX IF NOT EXISTS idx_audit_log_date ON audit_log(business_id, action_date)',
  `CREATE INDEX IF NOT EXISTS idx_expenses_interaction
   ON expenses(network_interaction_id) WHERE network_interaction_id IS NOT NULL`,
  'CREATE INDEX IF NOT EXISTS idx_financial_movements_date ON financial_movements(business_id, movement_date)',
  'CREATE INDEX IF NOT EXISTS idx_reappro_orders_expense ON reappro_orders(expense_id)',
  'CREATE INDEX IF NOT EXISTS idx_reappro_orders_interaction ON reappro_orders(network_interaction_id)',
  // Not by business too: SQLite would then count all receipts of the business to number the next one.
  'DROP INDEX IF EXISTS idx_receipts_number',
  'CREATE INDEX IF NOT EXISTS idx_receipts_receipt_number ON receipts(receipt_number)',
  'CREATE INDEX IF NOT EXISTS idx_receipts_source ON receipts(source_entity_id)',
  // What was repaid on a debt is added up from the index alone, for thousands of debts at once.
  'CREATE INDEX IF NOT EXISTS idx_sale_payments_repaid ON sale_payments(sale_id, payment_date, amount)',
  `CREATE INDEX IF NOT EXISTS idx_sales_cancelled ON sales(business_id) WHERE sale_status = 'CANCELLED'`,
  'CREATE INDEX IF NOT EXISTS idx_sales_date ON sales(business_id, sale_date)',
  'CREATE INDEX IF NOT EXISTS idx_sales_message ON sales(source_message_id) WHERE source_message_id IS NOT NULL',
  // The stock of all articles is added up from the index alone.
  `CREATE INDEX IF NOT EXISTS idx_stock_movements_totals
   ON stock_movements(article_id, movement_status, direction, quantity, movement_type)`,
];

/** Call it after `initDatabase`, which rebuilds tables and drops the indexes of the old ones. */
export async function createFurtherIndexes(): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) => tx.exec(FURTHER_INDEXES.join(';\n')));
}
