/*
 * Drives the review screen against a scripted server, from a pressed star to the sentence the
 * buyer reads. One test runs through the answers a send can get; the other holds the answer back
 * to look at the screen while the review is under way.
 */
import { screen, waitFor } from '@testing-library/react-native';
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
  // Without an employee or lines only the business block is drawn, so "4" and "Confirmer" each
  // name a single button.
  const sale = { saleId: 'sale', employeeName: null, lines: [] };
  openScreen('LeaveReview', LeaveReviewScreen, {
    params: { businessName: 'Chez Awa', boutiqueSlug: 'awa', ...sale },
  });
  await press('4');
  await press('Confirmer');
  await screen.findByText(outcome);
});

test('a review on its way is neither called unsent nor left behind unread', async () => {
  let release = () => {};
  // The server waits on this promise, so the review stays under way until release is called.
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  server.answer = async () => {
    await held;
    return { body: { success: true } };
  };
  const sale = { saleId: 'sale', employeeName: null, lines: [] };
  openScreen('LeaveReview', LeaveReviewScreen, {
    params: { businessName: 'Chez Awa', boutiqueSlug: 'awa', ...sale },
    from: 'MainTabs',
  });
  await press('4');
  await press('Confirmer');
  await waitFor(() => expect(screen.getByRole('button', { name: 'Terminer' })).toBeDisabled());
  await press('Retour');
  await screen.findByText(/^Votre avis est en train de partir/);
  await press('Attendre');
  release();
  // The thanks can only appear if choosing to wait kept the block on screen with its send still
  // running.
  await screen.findByText('Merci pour votre avis !');
  await press('Terminer');
  await screen.findByText(/^MainTabs/);
});
