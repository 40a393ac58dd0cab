import { screen } from '@testing-library/react-native';
import { markObservationSeen, selectTopObservation } from '@/engine';
import { createArticle } from '@/services/catalogue/articles';
import { correctStock } from '@/services/catalogue/stock';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { openScreen, waitUntilGone } from '../../../../tests/support/screen';
import { DashboardScreen } from './DashboardScreen';

test.each([
  [['SOLDES_VOIR', 'TRANSACTIONS_VOIR_TOUTES'], true],
  [['SOLDES_VOIR', 'CLIENTS_VOIR_TOUS'], true],
  [['TRANSACTIONS_VOIR_TOUTES', 'CLIENTS_VOIR_TOUS'], false],
])('an employee with %j reads that the figures are their own only: %s', async (permissions, isTold) => {
  await emptyDatabase();
  const shop = await createShop();
  openScreen('MainTabs', DashboardScreen, { session: { ...shop, isOwner: false, permissions } });
  await screen.findByRole('button', { name: /^En boutique/ });
  expect(screen.queryAllByText('Seulement ce que vous avez enregistré')).toHaveLength(isTold ? 1 : 0);
});

test('news of advice comes and goes with what nobody has read, however long the service takes to answer', async () => {
  const line = jest.spyOn(globalThis, 'fetch').mockReturnValue(new Promise(() => {}));
  await emptyDatabase();
  const shop = await createShop();
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const rice = await createArticle({
    ...made,
    ...{ articleType: 'PRODUCT', name: 'Riz', sellingPrice: 600, initialStock: 1 },
  });
  await correctStock(rice.id, 0, shop.userId);
  const news = '1 nouveau conseil SORIMO';
  openScreen('MainTabs', DashboardScreen, { session: shop });
  expect(await screen.findByRole('button', { name: news })).toBeTruthy();
  screen.unmount();

  await markObservationSeen((await selectTopObservation(shop.businessId))!.id);
  openScreen('MainTabs', DashboardScreen, { session: shop });
  await screen.findByRole('button', { name: /^En boutique/ });
  await waitUntilGone(() => screen.queryByRole('button', { name: news }));
  line.mockRestore();
});
