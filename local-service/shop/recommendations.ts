/*
 * Stores carts under a token and shows them to whoever opens the link. Only article ids and
 * quantities are kept; names, prices and the currency are read anew at each visit, so an old link
 * shows what holds today.
 */
import type { RecommendationCart } from '@/api/shop';
import type { ServiceDatabase } from '../database';
import type { Paths } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import { readPrices } from './publicShop';

/**
 * Can run at each start, as an existing table is left alone. The items are kept as JSON text.
 */
export function createRecommendationTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS recommendations (
      token TEXT PRIMARY KEY,
      business_id TEXT NOT NULL,
      items TEXT NOT NULL
    );
  `);
}

/** The cart behind a link into a shop. */
export interface Recommendation {
  /** Letters and digits. */
  token: string;
  businessId: string;
  items: { articleId: string; quantity: number }[];
}

/**
 * A token used again replaces its earlier cart. The values go in by position, so they must follow
 * the order of the columns in the table.
 */
export function addRecommendation(db: ServiceDatabase, { token, businessId, items }: Recommendation): void {
  db.prepare('INSERT OR REPLACE INTO recommendations VALUES (?, ?, ?)').run(
    token,
    businessId,
    JSON.stringify(items),
  );
}

/** For everybody who has the link; what is no longer sold has left the cart. */
export function addRecommendationPaths({ anyone }: Paths, db: ServiceDatabase): void {
  anyone.get<Omit<RecommendationCart, 'success'>>('/boutique/recommendation/:token', ({ param }) => {
    const found = db
      .prepare<[string], { business_id: string; items: string }>(
        'SELECT business_id, items FROM recommendations WHERE token = ?',
      )
      .get(param('token'));
    const business = found && findRecord(db, 'BUSINESS', found.business_id)?.row;
    // An unknown token, a missing business and a closed shop get the same answer. Past this line,
    // found is certain to be set.
    if (!business?.boutique_active) throw refuse(404, "Ce lien n'est plus valable.");
    const wanted: Recommendation['items'] = JSON.parse(found!.items);
    const priceOf = readPrices(db, business.id);
    // An empty list drops the article from the cart without failing the rest.
    const items = wanted.flatMap(({ articleId, quantity }) => {
      const article = findRecord(db, 'ARTICLE', articleId)?.row;
      if (article?.status !== 'ACTIVE') return [];
      return [{ articleId, articleName: article.name, quantity, unitPrice: priceOf(article) }];
    });
    // Two at 1000 and one at 500 make 2500; a cart with nothing left gives 0.
    return {
      businessName: business.business_name,
      items,
      totalAmount: items.reduce((sum, { quantity, unitPrice }) => sum + quantity * unitPrice, 0),
      currency: business.default_currency ?? null,
    };
  });
}
