/*
 * Writes offers twelve hours apart, by turns a promotion with articles and an event without. The
 * offer goes in before its items, which carry its id and copy the article's name and price.
 */
import { randomUUID } from 'node:crypto';
import { type Fill, OPENING } from '../fillShop';

const OFFERS = 500;
const PICTURE = `data:image/jpeg;base64,${'A'.repeat(60_000)}`;

/** Each with a picture, and every other one with three articles. */
const fill: Fill = ({ insert, made, articles }) => {
  for (let index = 0; index < OFFERS; index++) {
    const isGrouped = index % 2 === 0;
    const now = new Date(OPENING + index * 12 * 60 * 60_000).toISOString();
    const times = { created_at: now, updated_at: now };
    const offerId = randomUUID();
    insert('opportunities', {
      id: offerId,
      type: isGrouped ? 'PROMOTION' : 'EVENT',
      title: `Offre ${index + 1}`,
      action_type: isGrouped ? 'COMMANDER' : 'CONTACTER',
      image_uri: PICTURE,
      ...made,
      ...times,
    });
    // Offer 0 takes articles 0 to 2 and offer 2 takes 2 to 4, so neighbouring promotions share an
    // article. An event loops over an empty list.
    for (const article of isGrouped ? articles.slice(index, index + 3) : []) {
      insert('opportunity_items', {
        id: randomUUID(),
        opportunity_id: offerId,
        article_id: article.id,
        article_name: article.name,
        price_amount: article.selling_price,
        ...times,
      });
    }
  }
};

export default fill;
