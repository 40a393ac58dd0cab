/*
 * Prepares the measure of opening the long quote that the fill wrote. `prepare` puts the quote
 * back as it was filled and shifts the catalogue's prices; `app` then refreshes the quote's prices
 * against them.
 */
import { refreshCataloguePrices } from '@/services/quotes/quotePrices';
import { LONG_QUOTE } from './fill/quotes';
import type { FullShop } from './fullShop';
import { recordBare } from './replay';
import type { Measure } from './run';

/** Opens a quote of many lines, as its screen does, after the catalogue's prices have moved by so much. */
export async function measureOpening(shop: FullShop, name: string, risenBy: number): Promise<Measure> {
  const { bare, userId } = shop;
  const quote = bare
    .prepare('SELECT id, updated_at, total_amount FROM quotes WHERE quote_number = ?')
    .get(LONG_QUOTE.number) as { id: string; updated_at: string; total_amount: number };
  const prepare = bare.transaction(() => {
    // The newest filled version is dated exactly `updated_at`, so the strict comparison keeps it
    // and removes only what a refresh added later.
    bare
      .prepare('DELETE FROM quote_items WHERE quote_id = ? AND created_at > ?')
      .run(quote.id, quote.updated_at);
    bare
      .prepare('UPDATE quotes SET subtotal = @total_amount, total_amount = @total_amount WHERE id = @id')
      .run(quote);
    // Finds the version that no other supersedes, which needs the deletion above to come first.
    // With an item at 100 and `risenBy` at 50, the article costs 150.
    bare
      .prepare(
        `UPDATE articles SET selling_price = i.unit_price + ? FROM quote_items i
         WHERE i.quote_id = ? AND i.article_id = articles.id
           AND NOT EXISTS (SELECT 1 FROM quote_items WHERE supersedes_item_id = i.id)`,
      )
      .run(risenBy, quote.id);
  });
  const app = () => refreshCataloguePrices(quote.id, userId);
  // The prices must have moved before `recordBare` is given the work, or there would be no rise to
  // respond to.
  prepare();
  return { name, prepare, app, bare: await recordBare(shop, app) };
}
