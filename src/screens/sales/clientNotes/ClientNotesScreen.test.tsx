import { fireEvent, screen } from '@testing-library/react-native';
import type { Database } from '@/db/connection';
import { updateCustomerNote } from '@/services/sales/customerNotes';
import { createCustomer } from '@/services/sales/customers';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { ClientNotesScreen } from './ClientNotesScreen';

let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  const { businessId, userId: createdByUserId } = shop;
  const customer = await createCustomer({ businessId, createdByUserId, fullName: 'Kofi' });
  openScreen('ClientNotes', ClientNotesScreen, {
    session: shop,
    params: { ...shop, customerId: customer.id, customerName: 'Kofi' },
  });
});

/** The note below bears the same name. */
const firstButton = async (name: string) => (await screen.findAllByRole('button', { name }))[0]!;
const write = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);

test('a note is written with a category that was typed and not confirmed, then renamed and deleted', async () => {
  await screen.findByText("Aucune note pour Kofi pour l'instant.");
  await press('Ajouter');
  write('Titre', ' Wax bleu ');
  write('Contenu', 'Aime le bleu');
  await press('Menthe');
  await press('+ Ajouter');
  write('Ex : Préférences, Taille/Mesures, Paiement...', 'Goûts');
  await press('Enregistrer');

  expect(await screen.findByText('1/20 notes')).toBeTruthy();
  expect(await db.all('SELECT title, category, content, color FROM customer_notes')).toEqual([
    { title: 'Wax bleu', category: 'Goûts', content: 'Aime le bleu', color: 'menthe' },
  ]);
  fireEvent.press(await firstButton('Goûts'));

  await press(/^Wax bleu, Goûts/);
  fireEvent(await firstButton('Goûts'), 'longPress');
  write('Renommer la catégorie', 'Préférences');
  await press('Confirmer');
  await press('Enregistrer');
  expect(await firstButton('Préférences')).toBeSelected();

  fireEvent(await screen.findByRole('button', { name: /^Wax bleu, Préférences/ }), 'longPress');
  await press('Supprimer');
  expect(await screen.findByText('0/20 notes')).toBeTruthy();
});

test('a new title leaves what another phone has written into the note meanwhile', async () => {
  await press('Ajouter');
  write('Titre', 'Wax');
  write('Contenu', 'Aime le bleu');
  await press('Enregistrer');
  await press(/^Wax/);
  const note = (await db.first<{ id: string }>('SELECT id FROM customer_notes'))!;
  await updateCustomerNote(note.id, { content: 'Aime le vert' }, shop.userId);
  write('Titre', 'Pagne');
  await press('Enregistrer');
  expect(await screen.findByText('Pagne')).toBeTruthy();
  expect(await db.all('SELECT title, content FROM customer_notes')).toEqual([
    { title: 'Pagne', content: 'Aime le vert' },
  ]);
});

test('a note that could not be saved stays as it was typed', async () => {
  await press('Ajouter');
  write('Titre', 'Wax bleu');
  write('Contenu', 'Aime le bleu');
  await db.run(`CREATE TRIGGER full BEFORE INSERT ON customer_notes BEGIN SELECT raise(ABORT, 'plein'); END`);
  await press('Enregistrer');
  expect(await screen.findByText(/plein/)).toBeTruthy();
  expect(screen.getByDisplayValue('Aime le bleu')).toBeTruthy();
});
