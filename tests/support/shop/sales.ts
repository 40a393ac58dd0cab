/*
 * Gives a demo shop two sales of the same two items: one half paid, with a debt that is then
 * partly repaid, and one paid with too much. The order matters, because the repayment looks for
 * the debt that the first sale has just left.
 */
import { createCustomerNote } from '@/services/sales/customerNotes';
import { getOpenDebts, recordDebtPayment } from '@/services/sales/debts';
import { createSale } from '@/services/sales/sales';
import type { AddToShop } from '../shop';

/** The first customer owes part of a purchase, and there are notes about them; the second left 500 F of change in the shop. */
const add: AddToShop = async ({ businessId, userId, articles: [article], customers }) => {
  const items = [{ article: article!, quantity: 2 }];
  // With a price of 10 000 the total is 20 000: 10 000 is paid at once, 10 000 is owed, 2 500 is
  // repaid below and 7 500 stays open.
  const total = 2 * article!.selling_price;
  const sale = { businessId, createdByUserId: userId, items };
  await createSale({
    ...sale,
    customerId: customers[0]!.id,
    encaissements: [{ amount: total / 2, method: 'CASH' }],
    debtDueDate: new Date(Date.now() + 7 * 24 * 60 * 60_000).toISOString(),
  });
  // Takes the first open debt without looking at its customer, so no other debt may be open by
  // now.
  const [debt] = await getOpenDebts(businessId);
  await recordDebtPayment({
    debtId: debt!.id,
    amountReceived: Math.round(total / 8),
    paymentMethod: 'MOBILE_MONEY',
    createdByUserId: userId,
  });
  const note = { businessId, customerId: customers[0]!.id, createdByUserId: userId };
  await createCustomerNote({
    ...note,
    title: 'Passe le vendredi',
    content: 'Préfère payer par Mobile Money, après le marché.',
    category: 'Paiement',
    color: 'citron',
  });
  await createCustomerNote({
    ...note,
    title: 'Riz de 25 kg',
    content: 'En prend un sac au début de chaque mois.',
    category: 'Préférences',
    color: 'menthe',
  });
  await createSale({
    ...sale,
    customerId: customers[1]!.id,
    encaissements: [{ amount: total + 500, method: 'CASH' }],
    changeHandling: 'TO_RETURN_LATER',
  });
};

export default add;
