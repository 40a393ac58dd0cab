import { createSale } from '@/services/sales/sales';
import type { AddToShop } from '../shop';

/** The first customer owes half of a purchase, the second left 500 F of change in the shop. */
const add: AddToShop = async ({ businessId, userId, articles: [article], customers }) => {
  const items = [{ article: article!, quantity: 2 }];
  const total = 2 * article!.selling_price;
  const sale = { businessId, createdByUserId: userId, items };
  await createSale({
    ...sale,
    customerId: customers[0]!.id,
    encaissements: [{ amount: total / 2, method: 'CASH' }],
    debtDueDate: new Date(Date.now() + 7 * 24 * 60 * 60_000).toISOString(),
  });
  await createSale({
    ...sale,
    customerId: customers[1]!.id,
    encaissements: [{ amount: total + 500, method: 'CASH' }],
    changeHandling: 'TO_RETURN_LATER',
  });
};

export default add;
