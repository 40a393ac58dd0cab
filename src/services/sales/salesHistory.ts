import { getDatabase } from '@/db/connection';
import type { SaleRow } from '@/db/rows';
import { matches } from '@/services/search';

export type SalesPeriod = 'ALL' | 'TODAY' | 'WEEK' | 'MONTH';

export interface SaleHistoryRow extends SaleRow {
  /** The first two articles, and how many more there are. */
  articlesSummary: string;
  customerName: string | null;
  /** By which the sale was found: its own, or that of a receipt for it, for a repayment or for returned change. */
  foundNumber: string | null;
}

interface Filter {
  /** Part of the number of a receipt or sale, or of the customer's name. */
  search?: string;
  period?: SalesPeriod;
}

export interface HistoryOptions extends Filter {
  /** As many as there are when absent. */
  limit?: number;
}

const DAY_MS = 86_400_000;
const DAYS: Record<SalesPeriod, number> = {
  ALL: Number.POSITIVE_INFINITY,
  TODAY: 1,
  WEEK: 7,
  MONTH: 31,
};

const NAMED = 2;
const COUNT = '(SELECT COUNT(*) FROM sale_items WHERE sale_id = s.id)';
const SUMMARY = `
  coalesce((SELECT group_concat(name, ', ') FROM
    (SELECT article_name AS name FROM sale_items WHERE sale_id = s.id ORDER BY rowid LIMIT ${NAMED})), '')
  || CASE WHEN ${COUNT} > ${NAMED} THEN ' +' || (${COUNT} - ${NAMED}) ELSE '' END`;

/** Sales of the business, cancelled ones too, the newest first. */
export async function getSalesHistory(
  businessId: string,
  { limit = -1, ...filter }: HistoryOptions = {},
): Promise<SaleHistoryRow[]> {
  const db = await getDatabase();
  const { where, values, receipts } = await toConditions(businessId, filter);
  // The page is cut first: names and articles are read for its rows alone.
  const sales = await db.all<Omit<SaleHistoryRow, 'foundNumber'>>(
    `SELECT s.*, ${SUMMARY} AS articlesSummary,
       (SELECT full_name FROM customers WHERE id = s.customer_id) AS customerName
     FROM (SELECT * FROM sales WHERE ${where} ORDER BY sale_date DESC LIMIT ?) s`,
    [...values, limit],
  );
  const text = filter.search?.trim().toLowerCase();
  const ownNumber = ({ sale_number: number }: SaleRow) =>
    text && number.toLowerCase().includes(text) ? number : null;
  return sales.map((sale) => ({ ...sale, foundNumber: receipts.get(sale.id) ?? ownNumber(sale) }));
}

export async function countSales(businessId: string, filter: Filter = {}): Promise<number> {
  const db = await getDatabase();
  const { where, values } = await toConditions(businessId, filter);
  return (await db.first<{ count: number }>(`SELECT COUNT(*) AS count FROM sales WHERE ${where}`, values))!
    .count;
}

async function toConditions(businessId: string, { search = '', period = 'ALL' }: Filter) {
  const conditions = ['business_id = ?'];
  const values: (string | number)[] = [businessId];
  const days = DAYS[period] ?? DAYS.MONTH;
  if (Number.isFinite(days)) {
    conditions.push('sale_date > ?');
    values.push(new Date(Date.now() - days * DAY_MS).toISOString());
  }
  const text = search.trim().toLowerCase();
  const receipts = await findByReceipt(businessId, text.toUpperCase());
  if (text) {
    conditions.push(`(instr(lower(sale_number), ?) > 0 OR customer_id IN (SELECT value FROM json_each(?))
      OR id IN (SELECT value FROM json_each(?)))`);
    const customers = await findCustomers(businessId, text);
    values.push(text, JSON.stringify(customers), JSON.stringify([...receipts.keys()]));
  }
  return { where: conditions.join(' AND '), values, receipts };
}

/** What fits more receipts than this is still being typed. */
const MOST_RECEIPTS = 200;

/** The sales behind the receipts whose number contains the text, each with that number. */
async function findByReceipt(businessId: string, text: string): Promise<Map<string, string>> {
  if (!/^[A-Z\d-]*\d[A-Z\d-]*$/.test(text)) return new Map();
  const db = await getDatabase();
  const found = await db.all<{ saleId: string; receipt: string }>(
    `SELECT coalesce(p.sale_id, d.sale_id, r.source_entity_id) AS saleId, r.receipt_number AS receipt
     FROM (SELECT source_entity_id, receipt_number FROM receipts
           WHERE instr(receipt_number, ?) > 0 AND business_id = ? ORDER BY receipt_number DESC LIMIT ?) r
       LEFT JOIN sale_payments p ON p.id = r.source_entity_id
       LEFT JOIN change_returns c ON c.id = r.source_entity_id LEFT JOIN change_dues d ON d.id = c.change_due_id`,
    [text, businessId, MOST_RECEIPTS],
  );
  return new Map(found.map(({ saleId, receipt }) => [saleId, receipt]));
}

/** SQLite takes only A to Z for the same in either case. */
async function findCustomers(businessId: string, text: string): Promise<string[]> {
  const db = await getDatabase();
  const customers = await db.all<{ id: string; name: string }>(
    'SELECT id, full_name AS name FROM customers WHERE business_id = ?',
    [businessId],
  );
  return customers.filter(({ name }) => matches(name, text)).map(({ id }) => id);
}

/** The record that a receipt was issued for: a sale, a payment of a debt, a return of change. */
export async function getReceiptSourceId(businessId: string, receiptNumber: string): Promise<string | null> {
  const db = await getDatabase();
  // Old numbers can occur twice; the receipt that is asked for has just been issued.
  const receipt = await db.first<{ source: string }>(
    `SELECT source_entity_id AS source FROM receipts WHERE business_id = ? AND receipt_number = ?
     ORDER BY generated_at DESC LIMIT 1`,
    [businessId, receiptNumber],
  );
  return receipt?.source ?? null;
}
