import { getDatabase } from '@/db/connection';
import { generateId } from '@/db/ids';
import type { ArticleRow, SaleRow } from '@/db/rows';
import { insertRow } from '@/db/writeRow';
import type { Shop } from './database';

/** A recorded sale of one of each article, as the catalogue's figures read it: no payments, nothing queued. */
export async function addSale(
  shop: Shop,
  articles: Pick<ArticleRow, 'id' | 'name' | 'article_type'>[],
  { date = '2026-12-01T10:00:00.000Z', status = 'ACTIVE' as SaleRow['sale_status'] } = {},
): Promise<void> {
  const db = await getDatabase();
  const saleId = generateId();
  await db.transaction(async (tx) => {
    await insertRow(tx, 'sales', {
      id: saleId,
      business_id: shop.businessId,
      sale_number: saleId,
      sale_date: date,
      total_amount: articles.length,
      sale_status: status,
      created_by_user_id: shop.userId,
      created_at: date,
      updated_at: date,
    });
    for (const article of articles) {
      await insertRow(tx, 'sale_items', {
        id: generateId(),
        sale_id: saleId,
        article_id: article.id,
        article_name: article.name,
        article_type: article.article_type,
        quantity: 1,
        unit_price: 1,
        line_total: 1,
        created_at: date,
      });
    }
  });
}
