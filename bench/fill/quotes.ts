/*
 * Writes quotes with their items, oldest first, from the articles and customers of earlier fills.
 * An item whose price has changed is kept, and a newer row names it as the one it supersedes; the
 * last row of such a chain holds the valid price.
 */
import { randomUUID } from 'node:crypto';
import { type Fill, OPENING } from '../fillShop';

const QUOTES = 5_000;
const BETWEEN_QUOTES_MS = 100 * 60_000;

/** The newest quote is a long one, and the catalogue's prices have moved often since it was written. */
export const LONG_QUOTE = { number: 'D-2026-0A1B-005000', lines: 60, repricings: 10 };

const fill: Fill = ({ insert, made, articles, customers }) => {
  for (let index = 1; index <= QUOTES; index++) {
    // Counting from 1 gives the last quote the number 005000, which `LONG_QUOTE.number` must
    // match. As 5,000 % 3 is 2, it also stays open.
    const isLong = index === QUOTES;
    const { lines, repricings } = isLong ? LONG_QUOTE : { lines: 3, repricings: 0 };
    const chosen = Array.from({ length: lines }, (_, line) => articles[(index + line) % articles.length]!);
    const total = chosen.reduce((sum, article) => sum + article.selling_price, 0);
    const written = OPENING + index * BETWEEN_QUOTES_MS;
    const at = (days: number) => new Date(written + days * 86_400_000).toISOString();
    const quoteId = randomUUID();
    // The total uses today's catalogue prices, which the last version of the items also has.
    // `updated_at` falls on the day of that version, and the measure of the long quote relies on
    // this to tell later rows apart.
    insert('quotes', {
      id: quoteId,
      quote_number: `D-2026-0A1B-${String(index).padStart(6, '0')}`,
      customer_id: customers[index % customers.length]!,
      customer_name: `Client ${(index % customers.length) + 1}`,
      comment: 'Livraison possible dès vendredi.',
      terms: 'Paiement à la livraison.',
      quote_date: at(0),
      subtotal: total,
      total_amount: total,
      lifecycle_status: index % 3 === 0 ? 'LOCKED' : 'OPEN',
      ...made,
      created_at: at(0),
      updated_at: at(repricings),
    });
    for (const article of chosen) {
      let before: string | null = null;
      for (let version = 0; version <= repricings; version++) {
        // The price falls by 1 per version and ends at the catalogue's: an article at 100 in the
        // long quote starts at 110 and reaches 100 with version 10.
        const price = article.selling_price + repricings - version;
        const id = randomUUID();
        insert('quote_items', {
          id,
          quote_id: quoteId,
          article_id: article.id,
          article_name: article.name,
          article_type: 'PRODUCT',
          quantity: 1,
          unit_price: price,
          line_total: price,
          created_at: at(version),
          supersedes_item_id: before,
        });
        before = id;
      }
    }
  }
};

export default fill;
