import { screen } from '@testing-library/react-native';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { openScreen } from '../../../../tests/support/screen';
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
