/*
 * Writes the articles that later fills draw on, each with an opening stock of 1,000, and leaves
 * them in `shop.articles`. Its file name sorts first, so the list is full before another fill
 * picks from it.
 */
import { randomUUID } from 'node:crypto';
import type { Fill } from '../fillShop';
import { movement } from '../movement';

const ARTICLES = 5_000;

const fill: Fill = (shop) => {
  const { insert, made, opened } = shop;
  shop.articles = Array.from({ length: ARTICLES }, (_, index) => {
    // Prices climb from 100 to 4,550 in steps of 50, then start again at the 91st article.
    const article = {
      id: randomUUID(),
      name: `Article ${index + 1}`,
      selling_price: 100 + (index % 90) * 50,
    };
    insert('articles', { ...article, ...made, article_type: 'PRODUCT', ...opened });
    insert('stock_movements', {
      ...movement(article.id, 'IN', 1_000),
      movement_type: 'INITIAL_STOCK',
      source_entity_type: 'ARTICLE',
      source_entity_id: article.id,
      ...made,
      movement_date: opened.created_at,
      created_at: opened.created_at,
    });
    return article;
  });
};

export default fill;
