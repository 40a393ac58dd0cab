/*
 * Gives a shop 52 sales on successive days, the last one cancelled, and takes the history screen
 * through its second page, a search without result and back.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { createArticle } from '@/services/catalogue/articles';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { addSale } from '../../../../tests/support/sales';
import { openScreen, press } from '../../../../tests/support/screen';
import { SalesHistoryScreen } from './SalesHistoryScreen';

test('a long history comes page by page, cancelled sales too, and a search starts again at its top', async () => {
  await emptyDatabase();
  const shop = await createShop();
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const rice = await createArticle({ ...made, articleType: 'PRODUCT', name: 'Riz', sellingPrice: 1 });
  // Date.UTC carries days over into the next month, so day 51 is 21 February, the newest sale.
  for (let day = 0; day < 52; day++) {
    const date = new Date(Date.UTC(2026, 0, 1 + day)).toISOString();
    await addSale(shop, [rice], { date, status: day === 51 ? 'CANCELLED' : 'ACTIVE' });
  }
  openScreen('SalesHistory', SalesHistoryScreen, { session: shop });
  // Being the newest, the cancelled sale is found before any further page is asked for.
  await screen.findByRole('button', { name: /^Riz.*Annulée/ });
  await press('Voir plus (2 restantes)');
  expect(screen.queryByRole('button', { name: /^Voir plus/ })).toBeNull();
  fireEvent.changeText(screen.getByRole('search'), 'nobody');
  expect(await screen.findByText("Aucune vente pour l'instant.")).toBeTruthy();
  fireEvent.changeText(screen.getByRole('search'), '');
  // Two remain again although they had been loaded: changing the search went back to one page.
  await screen.findByRole('button', { name: 'Voir plus (2 restantes)' });
});
