/*
 * Writes the expense categories first, then the expenses that point at them, and a restocking
 * order for some of the expenses. Articles come from the list that an earlier fill left in the
 * shop, taken in turn.
 */
import { randomUUID } from 'node:crypto';
import { type Fill, OPENING } from '../fillShop';

const EXPENSES = 5_000;
/**
 * 5,000 steps of 100 minutes cover about 347 days.
 */
const BETWEEN_EXPENSES_MS = 100 * 60_000;
const CATEGORIES = ['Transport', 'Loyer', 'Salaire', 'Réapprovisionnement', 'Électricité', 'Divers'];

/** What the shop has paid; every fifth expense is a restocking that was ordered over the network. */
const fill: Fill = ({ insert, made, opened, articles }) => {
  const categories = CATEGORIES.map((name) => {
    const id = randomUUID();
    insert('expense_categories', { id, business_id: made.business_id, name, ...opened });
    return id;
  });
  for (let index = 0; index < EXPENSES; index++) {
    const id = randomUUID();
    const now = new Date(OPENING + index * BETWEEN_EXPENSES_MS).toISOString();
    const article = articles[index % articles.length]!;
    const dated = { ...made, created_at: now, updated_at: now };
    // Multiples of ten get no category, so expenses without one are there too; index 13 gets the
    // second of the six, as 13 % 6 is 1.
    insert('expenses', {
      id,
      category_id: index % 10 === 0 ? null : categories[index % categories.length]!,
      expense_date: now,
      amount: 500 + (index % 40) * 250,
      description: `Achat ${index + 1} — ${article.name}`,
      ...dated,
    });
    if (index % 5 !== 0) continue;
    insert('reappro_orders', {
      id: randomUUID(),
      article_id: article.id,
      expected_quantity: 10,
      unit_price: 500,
      expense_id: id,
      ...dated,
    });
  }
};

export default fill;
