import { screen } from '@testing-library/react-native';
import { updateRow } from '@/db/writeRow';
import { printToPdf } from '@/platform/print';
import { createArticle } from '@/services/catalogue/articles';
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
