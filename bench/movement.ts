import { randomUUID } from 'node:crypto';

/** What all movements of the stock have in common. */
export const movement = (articleId: string, direction: 'IN' | 'OUT', quantity: number) => ({
  id: randomUUID(),
  article_id: articleId,
  direction,
  quantity,
});
