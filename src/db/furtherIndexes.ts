import { type Database, getDatabase } from './connection';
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

/** What a shop of many years has by the hundred thousand. */
const LARGE_TABLES = `('sales', 'sale_items', 'sale_payments', 'stock_movements', 'financial_movements', 'receipts', 'audit_log')`;

/**
 * Takes the indexes away from the large tables while a new phone fills them, and returns how to bring them back: kept up
 * row by row, each touches other pages than the last row did, and the phone's storage has to find them all. A phone that
 * has sales already keeps its indexes. When the app is closed meanwhile, the next start makes them.
 */
export async function suspendIndexes(file?: Database): Promise<() => Promise<void>> {
  const db = file ?? (await getDatabase());
  const taken = await db.transaction(async (tx) => {
    if (await tx.first('SELECT 1 FROM sales LIMIT 1')) return [];
    const indexes = await tx.all<{ name: string; sql: string }>(
      `SELECT name, sql FROM sqlite_master WHERE type = 'index' AND sql LIKE 'CREATE INDEX%' AND tbl_name IN ${LARGE_TABLES}`,
    );
    if (indexes.length > 0) await tx.exec(indexes.map(({ name }) => `DROP INDEX ${name}`).join(';\n'));
    return indexes;
  });
  return async () => {
    // One at a time: each takes a while.
    for (const { sql } of taken.splice(0))
      await db.exec(sql.replace(/^CREATE INDEX /, 'CREATE INDEX IF NOT EXISTS '));
  };
}
