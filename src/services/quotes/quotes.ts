import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { nextReadableNumber } from '@/db/readableNumbers';
import type { QuoteItemRow, QuoteRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import { logAction } from '@/services/accounts/auditLog';
import {
  addSupplierLink,
  copySupplierLinks,
  type NewSupplierLink,
  removeSupplierLink,
} from '@/services/catalogue/supplierLinks';
import { currentRow, firstRow, lineTotal, type QuoteItemInput, sameTotals, totalsOf } from './quoteLines';

export type { QuoteItemInput };

export interface QuoteDetail {
  quote: QuoteRow;
  /** Those that count, the oldest first. */
  lines: QuoteLine[];
}

export type QuoteLine = Omit<QuoteItemRow, 'is_cancelled'> & { is_cancelled: false };

/** A supplier of a resource line. */
export type QuoteSupplier = Pick<
  NewSupplierLink,
  | 'supplierBusinessId'
  | 'supplierSlug'
  | 'supplierArticleId'
  | 'supplierArticleLabel'
  | 'packagingUnitLabel'
  | 'commissionProgramId'
  | 'commissionLinkToken'
> & { supplierBusinessName?: string };

export interface QuoteHeader {
  customerId?: string | null;
  customerName?: string | null;
  customerPhone?: string | null;
  validUntil?: string | null;
  comment?: string | null;
  terms?: string | null;
}

export interface NewQuote extends QuoteHeader {
  businessId: string;
  createdByUserId: string;
  items: (QuoteItemInput & { suppliers?: QuoteSupplier[] })[];
}

export type QuoteLineChange =
  /**
   * What is left out stays as it is by then, as in the header of an edit. The price is given where no offer and no
   * catalogue sets it.
   */
  | { type: 'REVISE'; lineId: string; quantity?: number; discount?: number; unitPrice?: number }
  | { type: 'REMOVE'; lineId: string }
  | { type: 'ADD'; item: QuoteItemInput; suppliers?: QuoteSupplier[] };

const headerOf = (quote: QuoteRow): QuoteHeader => ({
  customerId: quote.customer_id,
  customerName: quote.customer_name,
  customerPhone: quote.customer_phone,
  validUntil: quote.valid_until,
  comment: quote.comment,
  terms: quote.terms,
});

const headerColumns = (header: QuoteHeader) => ({
  customer_id: header.customerId ?? null,
  customer_name: header.customerName ?? null,
  customer_phone: header.customerPhone ?? null,
  valid_until: header.validUntil ?? null,
  comment: header.comment ?? null,
  terms: header.terms ?? null,
});

/** Writes a quote with its lines and their suppliers: all of it, or nothing. */
export async function createQuote(input: NewQuote): Promise<QuoteDetail> {
  if (input.items.length === 0) throw new Error('Un devis doit contenir au moins une prestation.');
  const { businessId, createdByUserId: userId } = input;
  const now = nowISO();
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const rows = input.items.map(firstRow);
    const quote: QuoteRow = {
      id: generateId(),
      business_id: businessId,
      quote_number: await nextReadableNumber(tx, businessId, 'D', 'quotes', true),
      ...headerColumns(input),
      quote_date: now,
      status: 'DRAFT',
      ...totalsOf(rows),
      converted_sale_id: null,
      linked_article_id: null,
      visibility: 'PRIVATE',
      lifecycle_status: 'OPEN',
      cloned_from_quote_id: null,
      customer_identity_id: null,
      supersedes_quote_id: null,
      created_by_user_id: userId,
      created_at: now,
      updated_at: now,
    };
    await addRecord(tx, businessId, 'QUOTE', quote);
    const lines: QuoteItemRow[] = [];
    for (const [index, row] of rows.entries()) {
      const line = { id: generateId(), quote_id: quote.id, created_at: now, ...row };
      await addRecord(tx, businessId, 'QUOTE_ITEM', line);
      await addSuppliers(tx, businessId, userId, line.id, input.items[index]!.suppliers);
      lines.push(line);
    }
    await logQuote(tx, quote, userId, 'CREATE');
    return { quote, lines: lines.map(shown) };
  });
}

const shown = (line: QuoteItemRow): QuoteLine => ({ ...line, is_cancelled: false });

async function addSuppliers(
  tx: Tx,
  businessId: string,
  actingUserId: string,
  quoteItemId: string,
  suppliers: QuoteSupplier[] = [],
): Promise<void> {
  for (const supplier of suppliers) {
    const supplierName = supplier.supplierBusinessName;
    await addSupplierLink(tx, { ...supplier, supplierName, quoteItemId, businessId, actingUserId });
  }
}

export async function logQuote(
  tx: Tx,
  quote: QuoteRow,
  userId: string,
  actionType: 'CREATE' | 'UPDATE',
  changes?: Partial<QuoteRow>,
): Promise<void> {
  await logAction(tx, {
    businessId: quote.business_id,
    userId,
    entityType: 'QUOTE',
    entityId: quote.id,
    actionType,
    ...(changes && { previousData: quote }),
    newData: { ...quote, ...changes },
  });
}

/** A quote as lists show it: there can be thousands, each with long texts. */
export type ListedQuote = Pick<
  QuoteRow,
  'id' | 'quote_number' | 'customer_name' | 'total_amount' | 'lifecycle_status'
>;

/** The newest first; those in one state, or all. */
export async function getQuotesByBusiness(
  businessId: string,
  lifecycleStatus: QuoteRow['lifecycle_status'] | null = null,
): Promise<ListedQuote[]> {
  const condition = lifecycleStatus ? 'AND lifecycle_status = ?' : '';
  return (await getDatabase()).all<ListedQuote>(
    `SELECT id, quote_number, customer_name, total_amount, lifecycle_status FROM quotes WHERE business_id = ? ${condition} ORDER BY created_at DESC, rowid DESC`,
    lifecycleStatus ? [businessId, lifecycleStatus] : [businessId],
  );
}

/** Every row that a quote's lines ever had, in the order in which they were written. */
export const readQuoteRows = (tx: Tx, quoteId: string): Promise<QuoteItemRow[]> =>
  tx.all<QuoteItemRow>('SELECT * FROM quote_items WHERE quote_id = ? ORDER BY created_at, rowid', [quoteId]);

/** `activeLines` for the database: a line that was re-priced for months has hundreds of rows that nobody reads. */
export const readActiveLines = (tx: Tx, quoteId: string): Promise<QuoteItemRow[]> =>
  tx.all<QuoteItemRow>(
    `SELECT * FROM quote_items i WHERE quote_id = ? AND is_cancelled = 0
       AND NOT EXISTS (SELECT 1 FROM quote_items WHERE supersedes_item_id = i.id)
     ORDER BY created_at, rowid`,
    [quoteId],
  );

export async function getActiveQuoteLines(quoteId: string): Promise<QuoteLine[]> {
  return (await readActiveLines(await getDatabase(), quoteId)).map(shown);
}

const findQuote = (tx: Tx, quoteId: string): Promise<QuoteRow | null> =>
  tx.first<QuoteRow>('SELECT * FROM quotes WHERE id = ?', [quoteId]);

export async function requireQuote(tx: Tx, quoteId: string): Promise<QuoteRow> {
  const quote = await findQuote(tx, quoteId);
  if (!quote) throw new Error('Devis introuvable.');
  return quote;
}

async function requireOpenQuote(tx: Tx, quoteId: string): Promise<QuoteRow> {
  const quote = await requireQuote(tx, quoteId);
  if (quote.lifecycle_status === 'LOCKED') throw new Error('Un devis figé ne peut plus être modifié.');
  return quote;
}

/** A quote with its lines. Totals that another phone's lines have made stale are put right. */
export async function getQuoteDetail(quoteId: string, actingUserId?: string): Promise<QuoteDetail | null> {
  const db = await getDatabase();
  return db.transaction((tx) => readDetail(tx, quoteId, actingUserId));
}

export async function readDetail(
  tx: Tx,
  quoteId: string,
  actingUserId?: string,
): Promise<QuoteDetail | null> {
  const quote = await findQuote(tx, quoteId);
  if (!quote) return null;
  const lines = await readActiveLines(tx, quoteId);
  // Without any row, the lines are still on their way: a pull brings them after the quote.
  const isWhole = lines.length > 0 || (await hasRows(tx, quoteId));
  return showDetail(
    isWhole ? await writeTotals(tx, quote, lines, actingUserId ?? quote.created_by_user_id) : quote,
    lines,
  );
}

const hasRows = async (tx: Tx, quoteId: string): Promise<boolean> =>
  (await tx.first('SELECT 1 FROM quote_items WHERE quote_id = ?', [quoteId])) !== null;

export const showDetail = (quote: QuoteRow, lines: QuoteItemRow[]): QuoteDetail => ({
  quote,
  lines: lines.map(shown),
});

/** Brings a quote's totals into line with its lines, and returns it as it is then. One that was sold stays as it was. */
export async function writeTotals(
  tx: Tx,
  quote: QuoteRow,
  lines: QuoteItemRow[],
  userId: string,
  at = nowISO(),
): Promise<QuoteRow> {
  const totals = totalsOf(lines);
  if (quote.lifecycle_status === 'LOCKED' || sameTotals(quote, totals)) return quote;
  const changes = { ...totals, updated_at: at };
  await changeRecord(tx, quote.business_id, 'QUOTE', quote.id, changes);
  await logQuote(tx, quote, userId, 'UPDATE', changes);
  return { ...quote, ...changes };
}

export async function updateQuote(quoteId: string, userId: string, header: QuoteHeader): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => writeHeader(tx, await requireOpenQuote(tx, quoteId), userId, header));
}

async function writeHeader(tx: Tx, quote: QuoteRow, userId: string, header: QuoteHeader): Promise<void> {
  const changes = { ...headerColumns(header), updated_at: nowISO() };
  await changeRecord(tx, quote.business_id, 'QUOTE', quote.id, changes);
  await logQuote(tx, quote, userId, 'UPDATE', changes);
}

export async function applyQuoteLineChanges(
  quoteId: string,
  userId: string,
  changes: QuoteLineChange[],
): Promise<QuoteDetail> {
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    await writeLineChanges(tx, await requireOpenQuote(tx, quoteId), userId, changes);
    return readDetailAgain(tx, quoteId, userId);
  });
}

async function readDetailAgain(tx: Tx, quoteId: string, userId: string): Promise<QuoteDetail> {
  const detail = await readDetail(tx, quoteId, userId);
  if (!detail) throw new Error('Devis introuvable après édition des prestations.');
  return detail;
}

/** The suppliers of a line that stays: those taken off, by business and article, and the new ones. */
export interface QuoteSupplierChange {
  lineId: string;
  removed: Pick<QuoteSupplier, 'supplierBusinessId' | 'supplierArticleId'>[];
  added: QuoteSupplier[];
}

export interface QuoteEdit {
  /** What is left out stays as it is by then: another phone may have changed it while the form was open. */
  header: QuoteHeader;
  lines: QuoteLineChange[];
  suppliers: QuoteSupplierChange[];
}

/** All that one press of the form changes: suppliers, lines and header together, or nothing of it. */
export async function editQuote(quoteId: string, userId: string, edit: QuoteEdit): Promise<QuoteDetail> {
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const quote = await requireOpenQuote(tx, quoteId);
    const rows = await readQuoteRows(tx, quoteId);
    const at = nowISO();
    for (const change of edit.suppliers) {
      const before = currentRow(rows, change.lineId);
      if (!before) continue;
      // In a row of its own the change holds its own against a phone that re-prices the line with the old suppliers.
      const line = await supersedeLine(tx, quote, userId, { before, next: before, at, action: 'UPDATE' });
      await writeSupplierChange(tx, quote, userId, line.id, change);
    }
    await writeLineChanges(tx, quote, userId, edit.lines);
    const written = await requireQuote(tx, quoteId);
    await writeHeader(tx, written, userId, { ...headerOf(written), ...edit.header });
    return readDetailAgain(tx, quoteId, userId);
  });
}

async function writeSupplierChange(
  tx: Tx,
  quote: QuoteRow,
  userId: string,
  quoteItemId: string,
  { removed, added }: QuoteSupplierChange,
): Promise<void> {
  for (const { supplierBusinessId, supplierArticleId } of removed) {
    // By what they are: a re-pricing since the form was opened has copied the links under new ids.
    const links = await tx.all<{ id: string }>(
      `SELECT id FROM article_supplier_links WHERE quote_item_id = ? AND status = 'ACTIVE'
         AND supplier_business_id = ? AND supplier_article_id IS ?`,
      [quoteItemId, supplierBusinessId, supplierArticleId || null],
    );
    for (const { id } of links) await removeSupplierLink(tx, id, quote.business_id, userId);
  }
  await addSuppliers(tx, quote.business_id, userId, quoteItemId, added);
}

async function writeLineChanges(
  tx: Tx,
  quote: QuoteRow,
  userId: string,
  changes: QuoteLineChange[],
): Promise<void> {
  const rows = changes.length > 0 ? await readQuoteRows(tx, quote.id) : [];
  const at = nowISO();
  for (const change of changes) {
    if (change.type === 'ADD') {
      const line = { id: generateId(), quote_id: quote.id, created_at: at, ...firstRow(change.item) };
      await addRecord(tx, quote.business_id, 'QUOTE_ITEM', line);
      await logLine(tx, quote, userId, 'CREATE', line);
      await addSuppliers(tx, quote.business_id, userId, line.id, change.suppliers);
      continue;
    }
    // Re-priced or changed elsewhere since the form was read, the line is still the one that is meant.
    const before = currentRow(rows, change.lineId);
    if (!before) continue;
    if (change.type === 'REMOVE') {
      const next = { ...before, line_total: 0, is_cancelled: 1 };
      await supersedeLine(tx, quote, userId, { before, next, at, action: 'CANCEL' });
      continue;
    }
    const { quantity = before.quantity, discount = before.discount } = change;
    const { unitPrice: unit_price = before.unit_price } = change;
    const isSame = quantity === before.quantity && discount === before.discount;
    if (isSame && unit_price === before.unit_price) continue;
    const next = withLineTotal({ ...before, quantity, discount, unit_price });
    await supersedeLine(tx, quote, userId, { before, next, at, action: 'UPDATE' });
  }
}

export const withLineTotal = (line: QuoteItemRow): QuoteItemRow => ({ ...line, line_total: lineTotal(line) });

interface Successor {
  before: QuoteItemRow;
  /** The same row with its new values; id, time and reference are set here. */
  next: QuoteItemRow;
  at: string;
  action: 'CREATE' | 'UPDATE' | 'CANCEL';
}

/** Puts a new row in the place of a line's last one, and returns it. Its suppliers go with it, unless the line ends. */
export async function supersedeLine(
  tx: Tx,
  quote: QuoteRow,
  userId: string,
  { before, next, at, action }: Successor,
): Promise<QuoteItemRow> {
  const row = { ...next, id: generateId(), created_at: at, supersedes_item_id: before.id };
  await addRecord(tx, quote.business_id, 'QUOTE_ITEM', row);
  await logLine(tx, quote, userId, action, row, before);
  if (row.article_type === 'RESOURCE') {
    await copySupplierLinks(tx, {
      fromItemId: before.id,
      toItemId: row.is_cancelled ? null : row.id,
      businessId: quote.business_id,
      userId,
      at,
    });
  }
  return row;
}

const logLine = (
  tx: Tx,
  quote: QuoteRow,
  userId: string,
  actionType: Successor['action'],
  row: QuoteItemRow,
  before?: QuoteItemRow,
): Promise<void> =>
  logAction(tx, {
    businessId: quote.business_id,
    userId,
    entityType: 'QUOTE_ITEM',
    entityId: row.id,
    actionType,
    ...(before && { previousData: before }),
    newData: row,
  });

/** The same lines for the same customer, as a new quote. */
export async function duplicateQuote(quoteId: string, userId: string): Promise<QuoteDetail> {
  const detail = await getQuoteDetail(quoteId, userId);
  if (!detail) throw new Error('Devis introuvable.');
  const { quote, lines } = detail;
  return createQuote({
    businessId: quote.business_id,
    createdByUserId: userId,
    items: lines.map(({ article_id, article_name: name, article_type, unit_price, quantity, discount }) =>
      article_id && article_type !== 'RESOURCE'
        ? { article: { id: article_id, name, article_type, selling_price: unit_price }, quantity, discount }
        : { type: 'RESOURCE', resourceName: name, unitPrice: unit_price, quantity, discount },
    ),
    customerId: quote.customer_id,
    customerName: quote.customer_name,
    customerPhone: quote.customer_phone,
    comment: quote.comment,
    terms: quote.terms,
  });
}
