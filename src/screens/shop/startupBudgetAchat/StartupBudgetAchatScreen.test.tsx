import { screen } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { StartupBudgetAchatScreen } from './StartupBudgetAchatScreen';

const server = withScriptedServer();

test('another quantity than the one that may have been ordered is bought only by who wants both', async () => {
  await emptyDatabase();
  await saveSession('token', '+22890112233');
  const sent = () => server.requests.filter(({ path }) => path.endsWith('/messages'));
  server.answer = ({ path }) => {
    if (path.endsWith('/messages')) return null;
    return { body: path.endsWith('/offer') ? { found: true, sellingPrice: 100 } : { id: 'talk' } };
  };
  openScreen('StartupBudgetAchat', StartupBudgetAchatScreen, {
    params: {
      ...{ businessId: 'shop', escrowId: 'e', quoteItemId: 'line', resourceName: 'Farine' },
      ...{ supplierBusinessId: 'mill', supplierBusinessName: 'Moulin', supplierArticleId: 'flour' },
      availableAmount: 500,
    },
    session: { businessId: 'shop', userId: 'me' },
  });
  await screen.findByText('Prix unitaire');
  await press('Confirmer la commande');
  await screen.findByText(/^Connexion impossible/);
  await press(/^Un de plus/);
  await press('Confirmer la commande');
  await screen.findByText(/^Votre commande à Moulin du .* est peut-être arrivée/);
  expect(sent()).toHaveLength(1);
});
