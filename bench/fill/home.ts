/*
 * Fills the activity log with price changes of the articles, taken in turn, then empties the
 * shelves of the first 1,500 articles. Both parts need the article list from the catalogue's fill.
 */
import { randomUUID } from 'node:crypto';
import { type Fill, OPENING } from '../fillShop';
import { movement } from '../movement';

const ENTRIES = 100_000;
/**
 * 100,000 steps of 5 minutes cover about 347 days, the same span as the sales.
 */
const BETWEEN_ENTRIES_MS = 5 * 60_000;
const SOLD_OUT = 1_500;

/** A year in the activity log, and shelves that have been empty since the opening. */
const fill: Fill = ({ insert, made, opened, articles }) => {
  for (let index = 0; index < ENTRIES; index++) {
    const now = new Date(OPENING + index * BETWEEN_ENTRIES_MS).toISOString();
    const article = articles[index % articles.length]!;
    insert('audit_log', {
      id: randomUUID(),
      business_id: made.business_id,
      user_id: made.created_by_user_id,
      entity_type: 'ARTICLE',
      entity_id: article.id,
      action_type: 'UPDATE',
      previous_data: JSON.stringify({ ...article, ...made, ...opened }),
      new_data: JSON.stringify({ ...article, ...made, ...opened, selling_price: article.selling_price + 50 }),
      action_date: now,
      created_at: now,
    });
  }
  // Takes out exactly the 1,000 that the catalogue's fill put in, so the balance is zero. Change
  // one amount and the other must follow, or these articles no longer count as sold out.
  for (const article of articles.slice(0, SOLD_OUT)) {
    insert('stock_movements', {
      ...movement(article.id, 'OUT', 1_000),
      movement_type: 'CORRECTION',
      source_entity_type: 'ARTICLE',
      source_entity_id: article.id,
      ...made,
      movement_date: opened.created_at,
      created_at: opened.created_at,
    });
  }
};

export default fill;
