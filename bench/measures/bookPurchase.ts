/*
 * Measures booking a paid purchase whose lines name the articles by the supplier's ids. The
 * articles are first linked to that supplier, then the same booking serves as the app's work and
 * as what `recordBare` is given.
 */
import { randomUUID } from 'node:crypto';
import { addSupplierLink } from '@/services/catalogue/supplierLinks';
import { bookPurchase } from '@/services/shop/purchaseBooks';
import { recordBare } from '../replay';
import type { MakeMeasure } from '../run';

/** Tracking, expenses and new unit costs of each line. */
const measure: MakeMeasure = async (shop) => {
  const { businessId, userId, db } = shop;
  const articles = await db.all<{ id: string; name: string; unit: string }>(
    'SELECT id, name, unit_of_measure AS unit FROM articles LIMIT 20',
  );
  // The link ties an article to `theirs <id>`, the very id that the lines below use; the two
  // spellings must stay equal.
  await db.transaction(async (tx) => {
    for (const { id } of articles) {
      await addSupplierLink(tx, {
        businessId,
        articleId: id,
        supplierBusinessId: 'supplier',
        supplierName: 'Grossiste',
        supplierArticleId: `theirs ${id}`,
        actingUserId: userId,
      });
    }
  });
  // New ids on every call make each booking a purchase of its own. The amount fits the lines: 20
  // of them with 5 pieces at 100 make 10,000.
  const book = () =>
    bookPurchase({
      businessId,
      userId,
      sellerId: 'supplier',
      sellerName: 'Grossiste',
      interactionId: randomUUID(),
      orderId: randomUUID(),
      amount: 10_000,
      kind: 'goods',
      paidAt: new Date().toISOString(),
      lines: articles.map(({ id, name, unit }) => ({
        articleId: `theirs ${id}`,
        name,
        quantity: 5,
        unitLabel: unit,
        unitPrice: 100,
      })),
      isRestocking: true,
    });
  return { name: 'Book a paid restocking of 20 lines', app: book, bare: await recordBare(shop, book) };
};

export default measure;
