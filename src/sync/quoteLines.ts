import type { Tx } from '@/db/connection';
import { reversalId } from '@/db/ids';
import type { QuoteRow } from '@/db/rows';
import { addRecordOnce } from '@/db/syncedRecords';
import { IS_UNSENT } from '@/db/syncQueue';
import { findSurplusLines, sameTotals, totalsOf } from '@/services/quotes/quoteLines';
import { readActiveLines, readQuoteRows, writeTotals } from '@/services/quotes/quotes';
import type { PulledRow } from './references';

/**
 * A line that two phones have changed apart has come back twice. One of the rows stays; each other one is closed by a
 * row that every phone writes alike, so that whoever reads the quote counts the line once. A sold quote stays as it is.
 */
export async function settleQuoteLines(tx: Tx, pulled: PulledRow[]): Promise<void> {
  const quotes = await tx.all<{ id: string; business_id: string }>(
    `SELECT DISTINCT q.id, q.business_id FROM quote_items i JOIN quotes q ON q.id = i.quote_id
     WHERE i.quote_id IN (SELECT value FROM json_each(?)) AND i.supersedes_item_id IS NOT NULL
       AND q.lifecycle_status = 'OPEN'
     GROUP BY i.quote_id, i.supersedes_item_id HAVING count(*) > 1`,
    [JSON.stringify([...new Set(pulled.map((row) => row.quote_id))])],
  );
  for (const { id, business_id: businessId } of quotes) {
    for (const row of findSurplusLines(await readQuoteRows(tx, id))) {
      await addRecordOnce(tx, businessId, 'QUOTE_ITEM', {
        ...row,
        id: reversalId(row.id),
        supersedes_item_id: row.id,
        is_cancelled: 1,
        line_total: 0,
      });
    }
  }
}

/**
 * Stores pulled lines. A quote that was opened before all its lines had come has the total of those alone, and so has
 * one of which two phones have written lines apart: where the total was that of the lines, it stays so.
 */
export async function withTotalsInLine<Result>(
  tx: Tx,
  pulled: PulledRow[],
  store: () => Promise<Result>,
): Promise<Result> {
  const inLine: QuoteRow[] = [];
  for (const quote of await findGrowingQuotes(tx, pulled)) {
    if (sameTotals(quote, totalsOf(await readActiveLines(tx, quote.id)))) inLine.push(quote);
  }
  const result = await store();
  for (const quote of inLine) {
    // Hardly newer than the row itself: what a person changes elsewhere in the quote meanwhile outlasts this.
    const at = new Date((Date.parse(quote.updated_at) || 0) + 1).toISOString();
    await writeTotals(tx, quote, await readActiveLines(tx, quote.id), quote.created_by_user_id, at);
  }
  return result;
}

/** Those that have lines here and get others. A quote that is new to the phone brings its total with it. */
const findGrowingQuotes = (tx: Tx, pulled: PulledRow[]): Promise<QuoteRow[]> =>
  tx.all<QuoteRow>(
    `SELECT * FROM quotes q WHERE EXISTS (SELECT 1 FROM quote_items WHERE quote_id = q.id) AND id IN
       (SELECT value ->> 'quote_id' FROM json_each(?)
        WHERE NOT EXISTS (SELECT 1 FROM quote_items WHERE id = value ->> 'id'))`,
    [JSON.stringify(pulled.map(({ id, quote_id }) => ({ id, quote_id })))],
  );

/** A quote was sold as the service had it: lines that have not left this phone by then were written for an open one. */
export async function dropLateLines(tx: Tx, quotes: PulledRow[]): Promise<void> {
  const sold = quotes.filter((quote) => quote?.lifecycle_status === 'LOCKED').map(({ id }) => id);
  if (sold.length === 0) return;
  const late = await tx.all<{ id: string }>(
    `SELECT id FROM quote_items WHERE quote_id IN (SELECT value FROM json_each(?))
       AND id IN (SELECT entity_id FROM sync_queue WHERE ${IS_UNSENT} AND entity_type = 'QUOTE_ITEM')`,
    [JSON.stringify(sold)],
  );
  if (late.length === 0) return;
  const ids = JSON.stringify(late.map(({ id }) => id));
  await tx.run('DELETE FROM article_supplier_links WHERE quote_item_id IN (SELECT value FROM json_each(?))', [
    ids,
  ]);
  await tx.run('DELETE FROM quote_items WHERE id IN (SELECT value FROM json_each(?))', [ids]);
  // There is nothing left to send, also where the service has refused it.
  await tx.run(
    `UPDATE sync_queue SET sync_status = 'COMPLETED' WHERE ${IS_UNSENT} AND entity_id IN (SELECT value FROM json_each(?))`,
    [ids],
  );
}
