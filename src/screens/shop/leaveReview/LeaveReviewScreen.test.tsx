import { screen } from '@testing-library/react-native';
import { openScreen, press } from '../../../../tests/support/screen';
import { withScriptedServer } from '../../../../tests/support/scriptedServer';
import { LeaveReviewScreen } from './LeaveReviewScreen';

const server = withScriptedServer();

test.each([
  [{ success: false }, 'Une erreur est survenue.'],
  [{ success: false, errorMessage: 'Avis déjà donné.' }, 'Avis déjà donné.'],
  [{ success: true }, 'Merci pour votre avis !'],
])('a review that is answered with %j reads "%s"', async (body, outcome) => {
  server.answer = () => ({ body });
  const sale = { saleId: 'sale', employeeName: null, lines: [] };
  openScreen('LeaveReview', LeaveReviewScreen, {
    params: { businessName: 'Chez Awa', boutiqueSlug: 'awa', ...sale },
  });
  await press('4');
  await press('Confirmer');
  await screen.findByText(outcome);
});
