import type { ArticleRow } from '@/db/rows';
import { createSale } from '@/services/sales/sales';
import type { FullShop } from '../fullShop';
import { recordBare } from '../replay';
import type { MakeMeasure } from '../run';

const LINES = 5;

/** How a customer is served: some articles, paid in cash. */
export function makeSell({ bare, businessId, userId }: FullShop) {
  const articles = bare.prepare(`SELECT * FROM articles LIMIT ${LINES}`).all() as ArticleRow[];
  const total = articles.reduce((sum, article) => sum + article.selling_price, 0);
  return () =>
    createSale({
      businessId,
      createdByUserId: userId,
      items: articles.map((article) => ({ article, quantity: 1 })),
      encaissements: [{ amount: total, method: 'CASH' }],
    });
}

const measure: MakeMeasure = async (shop) => {
  const sell = makeSell(shop);
  // Only the first sale counts all receipts.
  await sell();
  return { name: `Record a sale of ${LINES} lines`, app: sell, bare: await recordBare(shop, sell) };
};

export default measure;
