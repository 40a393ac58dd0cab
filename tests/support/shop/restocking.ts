/*
 * Gives a demo shop two purchases from neighbouring suppliers, ordered and then booked as paid.
 * Each row of the table is worked through in the same order: link, order, expenses. The three
 * steps find each other only through ids, which neighbourId derives from the supplier's name, so a
 * changed name changes the link, the order and the conversation together.
 */
import { getDatabase } from '@/db/connection';
import { createExpenseCategory } from '@/services/catalogue/expenseCategories';
import { recognizePaidReapproExpenses } from '@/services/catalogue/reapproExpenses';
import { trackReapproOrder } from '@/services/catalogue/reapproOrders';
import { addSupplierLink } from '@/services/catalogue/supplierLinks';
import { neighbourId } from '../../../local-service/network/neighbourhood';
import type { AddToShop } from '../shop';

/** What the shop buys from two neighbours: the supplier, its slug, its article, how many, of what, at what price. */
const PURCHASES = [
  ['Grossiste Akossombo', 'grossiste-akossombo', 'Riz parfumé 25 kg', 4, 'Sac', 15_500],
  ['Chez Maman Riz', 'maman-riz', 'Riz local étuvé 1 kg', 50, 'Kg', 640],
] as const;

/** Two suppliers linked to the first article; what was ordered from them is paid. */
const addRestocking: AddToShop = async ({ businessId, userId, articles }) => {
  const db = await getDatabase();
  await createExpenseCategory(businessId, 'Transport', 'TRANSPORT');
  for (const [name, slug, goods, quantity, unitLabel, unitPrice] of PURCHASES) {
    const supplierBusinessId = neighbourId(name);
    const articleId = neighbourId(name, goods);
    // Both suppliers are linked to the same article, the first one, under their own article ids.
    await db.transaction((tx) =>
      addSupplierLink(tx, {
        businessId,
        articleId: articles[0]!.id,
        supplierBusinessId,
        supplierName: name,
        supplierSlug: slug,
        supplierArticleId: articleId,
        supplierArticleLabel: goods,
        packagingUnitLabel: unitLabel,
        actingUserId: userId,
      }),
    );
    const interactionId = neighbourId(name, 'conversation');
    // The line carries the supplier's article id, the one just linked, not the shop's own. The
    // orders come to 4 × 15 500 = 62 000 and 50 × 640 = 32 000.
    await trackReapproOrder({
      businessId,
      userId,
      supplierBusinessId,
      interactionId,
      orderId: neighbourId(name, 'order'),
      lines: [{ articleId, quantity, unitLabel, unitPrice }],
    });
    // Looks the expenses up by conversation, so it needs the interactionId that the order was
    // tracked under, and has to come after it.
    await recognizePaidReapproExpenses(interactionId, businessId, userId);
  }
};

export default addRestocking;
