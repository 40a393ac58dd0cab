import type { Tx } from '@/db/connection';
import { reversalId } from '@/db/ids';
import { addRecordOnce } from '@/db/syncedRecords';
import { findSurplusLines } from '@/services/quotes/quoteLines';
import { readQuoteRows } from '@/services/quotes/quotes';
import type { PulledRow } from './references';

/**
 * A line that two phones have changed apart has come back twice. One of the rows stays; each other one is closed by a
 * row that every phone writes alike, so that whoever reads the quote counts the line once.
 */
export async function settleQuoteLines(tx: Tx, pulled: PulledRow[]): Promise<void> {
  const quotes = await tx.all<{ id: string; business_id: string }>(
    `SELECT DISTINCT q.id, q.business_id FROM quote_items i JOIN quotes q ON q.id = i.quote_id
     WHERE i.quote_id IN (SELECT value FROM json_each(?)) AND i.supersedes_item_id IS NOT NULL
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
