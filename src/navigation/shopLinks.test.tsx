import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { clearStoredSession } from '@/api/sessionStorage';
import { openLink } from '@/platform/links.node';
import { findSignUp, getStack, startApp } from '../../tests/support/app';
import { emptyDatabase } from '../../tests/support/database';
import { withService } from '../../tests/support/service';
import { getLinkedShop } from './shopLinks';

withService();

test.each([
  ['sorimo://boutique/chez-awa', { slug: 'chez-awa' }],
  ['sorimo://boutique/chez%20awa/?price=1&rec=a1#top', { slug: 'chez awa', recToken: 'a1' }],
  ['http://localhost:8081/boutique/chez-awa?rec=a1', { slug: 'chez-awa', recToken: 'a1' }],
  ['http://localhost:8081/boutique/chez-awa?rec=a1%2F..&direct=b2', { slug: 'chez-awa' }],
  ['http://localhost:80811/boutique/chez-awa', null],
  ['sorimo://boutique/', null],
  ['sorimo://boutique/chez-awa/avis', null],
  ['sorimo://avis/chez-awa', null],
  ['sorimo://boutique/%E0%A4%A', null],
])('%s leads to %p', (address, shop) => {
  expect(getLinkedShop(address)).toEqual(shop);
});

test('a shop linked before anybody is signed in opens after the sign-up, with its slug alone', async () => {
  await emptyDatabase();
  await clearStoredSession();
  startApp();
  openLink('sorimo://boutique/au-port');
  for (let tap = 0; tap < 2; tap++) openLink('sorimo://boutique/chez-awa?price=1');
  await findSignUp();
  expect(getStack()).toEqual([['EntreeSorimo']]);

  fireEvent.changeText(screen.getByLabelText('Nom complet'), 'Esi Adjei');
  fireEvent.changeText(screen.getByLabelText('Mot de passe'), 'Secret1!');
  fireEvent.changeText(screen.getByLabelText('Confirmez le mot de passe'), 'Secret1!');
  fireEvent.press(screen.getByRole('button', { name: 'Creer mon compte' }));
  fireEvent.press(await screen.findByRole('button', { name: 'Continuer' }));
  await waitFor(() => expect(getStack()).toEqual([['MainTabs'], ['Boutique', { slug: 'chez-awa' }]]));
});
