import { fireEvent, screen } from '@testing-library/react-native';
import { updateRow } from '@/db/writeRow';
import { printToPdf } from '@/platform/print';
import { createArticle } from '@/services/catalogue/articles';
import { returnChange } from '@/services/sales/changeReturns';
import { createCustomer } from '@/services/sales/customers';
import { recordDebtPayment } from '@/services/sales/debts';
import { cancelSale, createSale } from '@/services/sales/sales';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { SaleDetailScreen } from './SaleDetailScreen';

jest.mock('@/platform/print', () => ({ printToPdf: jest.fn(async () => ({ uri: 'file:///receipt.pdf' })) }));

test('a sale made online says who has bought, and that their money does not come back by itself', async () => {
  const db = await emptyDatabase();
  const shop = await createShop();
  const article = await createArticle({
    ...{ businessId: shop.businessId, createdByUserId: shop.userId },
    ...{ articleType: 'SERVICE', name: 'Coupe', sellingPrice: 2000 },
  });
  const { sale } = await createSale({
    ...{ businessId: shop.businessId, createdByUserId: shop.userId, encaissements: [] },
    ...{ items: [{ article, quantity: 1 }], paidOnline: 2000 },
  });
  // As the service writes it.
  await updateRow(db, 'sales', sale.id, { order_id: 'order', notes: 'Kofi Mensah' });
  openScreen('SaleDetail', SaleDetailScreen, { params: { ...shop, saleId: sale.id }, session: shop });
  expect(await screen.findByText('Kofi Mensah')).toBeTruthy();
  await press('Annuler cette vente');
  const warning =
    /^• Ce client a payé 2\s000\sF en ligne\. SORIMO ne les lui rend pas : remboursez-le avant d'annuler\.$/;
  expect(await screen.findByText(warning)).toBeTruthy();
  expect(screen.queryByText(/seront inversés/)).toBeNull();
});

test('the receipt of a cancelled sale says so, and is another message than the one before', async () => {
  await emptyDatabase();
  const shop = await createShop();
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const article = await createArticle({ ...made, articleType: 'SERVICE', name: 'Coupe', sellingPrice: 2000 });
  const encaissements = [{ amount: 2000, method: 'CASH' as const }];
  const { sale } = await createSale({ ...made, encaissements, items: [{ article, quantity: 1 }] });
  await cancelSale(sale.id, shop.userId);
  openScreen('SaleDetail', SaleDetailScreen, { params: { ...shop, saleId: sale.id }, session: shop });
  await press(/^Envoyer$/);
  expect(await screen.findByText(/^ShareToConversation .*"attachmentState":"CANCELLED"/)).toBeTruthy();
  const [html] = jest.mocked(printToPdf).mock.lastCall!;
  expect(html).toMatch(/<body class="warning">/);
  expect(html).toContain('Vente annulée');
  expect(html).not.toContain('entièrement réglée');
});

test.each([
  ['a repayment', 1500, 'Reçu de dette'],
  ['returned change', 2500, 'Reçu de monnaie'],
])('so does the receipt of %s', async (_, paid, badge) => {
  const db = await emptyDatabase();
  const shop = await createShop();
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const article = await createArticle({ ...made, articleType: 'SERVICE', name: 'Coupe', sellingPrice: 2000 });
  const customer = await createCustomer({ ...made, fullName: 'Kofi', phoneNumber: null });
  const { sale } = await createSale({
    ...{ ...made, customerId: customer.id, changeHandling: 'TO_RETURN_LATER' },
    ...{ items: [{ article, quantity: 1 }], encaissements: [{ amount: paid, method: 'CASH' }] },
  });
  const debt = await db.first<{ id: string }>('SELECT id FROM customer_debts');
  const due = await db.first<{ id: string }>('SELECT id FROM change_dues');
  const payment = { amountReceived: 500, paymentMethod: 'CASH', createdByUserId: shop.userId } as const;
  if (debt) await recordDebtPayment({ debtId: debt.id, ...payment });
  else await returnChange(due!.id, 500, shop.userId);
  await cancelSale(sale.id, shop.userId);
  openScreen('SaleDetail', SaleDetailScreen, { params: { ...shop, saleId: sale.id }, session: shop });
  const [, ofEvent] = await screen.findAllByRole('link', { name: 'Envoyer' });
  fireEvent.press(ofEvent!);
  expect(await screen.findByText(/^ShareToConversation .*"attachmentState":"CANCELLED"/)).toBeTruthy();
  const [html] = jest.mocked(printToPdf).mock.lastCall!;
  expect(html).toMatch(/<body class="warning">/);
  for (const text of [badge, 'Vente annulée']) expect(html).toContain(text);
});
