import { screen } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { StartupBudgetsScreen } from './StartupBudgetsScreen';

const server = withScriptedServer();

test.each([
  ['who buys for the business', ['RESEAU_ACHETER'], false],
  ['who only sees its balances', ['SOLDES_VOIR'], true],
])('the suppliers are no locked door for %s', async (_, permissions, disabled) => {
  await emptyDatabase();
  await saveSession('token', '+22890112233');
  const supplier = {
    ...{ linkId: 'link', supplierBusinessId: 'mill', supplierBusinessName: 'Moulin' },
    ...{ supplierArticleId: 'flour', availability: 'OUI' },
  };
  const item = { id: 'line', name: 'Farine', quantity: 1, suppliers: [supplier] };
  const budget = {
    escrowId: 'e',
    serviceName: 'Gâteau',
    availableAmount: 500,
    spentAmount: 0,
    items: [item],
  };
  server.answer = () => ({ body: { budgets: [budget] } });
  const session = { businessId: 'shop', userId: 'me', isOwner: false, permissions };
  openScreen('StartupBudgets', StartupBudgetsScreen, { params: { businessId: 'shop' }, session });
  expect(await screen.findByRole('button', { name: /^Moulin/, disabled })).toBeTruthy();
});
