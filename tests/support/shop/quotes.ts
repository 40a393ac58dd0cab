import { getDatabase } from '@/db/connection';
import { createQuote } from '@/services/quotes/quotes';
import { neighbourId } from '../../../local-service/network/neighbourhood';
import type { AddToShop } from '../shop';

const SUPPLIER = 'Grossiste Akossombo';
const SUGAR = 'Sucre en poudre 50 kg';

/** A quote that is still open, with something that a supplier brings, and one that has become a sale. */
const add: AddToShop = async ({ businessId, userId, articles, customers: [customer] }) => {
  const quote = { businessId, createdByUserId: userId };
  const items = articles.slice(0, 2).map((article, index) => ({ article, quantity: 10 + 5 * index }));
  const { quote: sold } = await createQuote({ ...quote, items, customerName: 'École Sainte-Marie' });
  // Only the service freezes a quote: the demo shop says what it would have said.
  const db = await getDatabase();
  await db.run(`UPDATE quotes SET lifecycle_status = 'LOCKED' WHERE id = ?`, [sold.id]);
  await createQuote({
    ...quote,
    items: [
      { ...items[0]!, discount: 500 },
      {
        type: 'RESOURCE',
        resourceName: SUGAR,
        quantity: 1,
        unitPrice: 29_500,
        suppliers: [
          {
            supplierBusinessId: neighbourId(SUPPLIER),
            supplierBusinessName: SUPPLIER,
            supplierArticleId: neighbourId(SUPPLIER, SUGAR),
            supplierArticleLabel: SUGAR,
          },
        ],
      },
    ],
    customerId: customer!.id,
    customerName: customer!.full_name,
    customerPhone: customer!.phone_number,
    comment: 'Livraison possible dès vendredi.',
    terms: 'Paiement à la livraison.',
  });
};

export default add;
