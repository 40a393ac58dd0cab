import { act, fireEvent, screen } from '@testing-library/react-native';
import { getDatabase } from '@/db/connection';
import { getArticlesByBusiness } from '@/services/catalogue/articles';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { CatalogueScreen } from './CatalogueScreen';

let shop: Shop;
beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

const openCatalogue = () => openScreen('Catalogue', CatalogueScreen, { session: shop });

test('a new article is typed, refused once, and stands in the list', async () => {
  openCatalogue();
  await press('+ Ajouter un élément');
  fireEvent.changeText(screen.getByLabelText('Nom'), ' Pagne ');
  fireEvent.changeText(screen.getByLabelText('Prix'), '1,5');
  const db = await getDatabase();
  await db.exec(
    `CREATE TRIGGER full BEFORE INSERT ON articles BEGIN SELECT RAISE(ABORT, 'Mémoire pleine'); END`,
  );
  await press('Enregistrer');
  expect(await screen.findByText('Mémoire pleine')).toBeTruthy();
  await db.exec('DROP TRIGGER full');
  await press('Enregistrer');
  expect(await screen.findByRole('button', { name: /^Pagne, 1,50/ })).toBeTruthy();
  expect(await getArticlesByBusiness(shop.businessId)).toMatchObject([
    { name: 'Pagne', selling_price: 1.5, unit_of_measure: 'Unité', available_colors: null },
  ]);
});

test('a starter catalogue that failed on the way is completed, and not offered again', async () => {
  const db = await getDatabase();
  await db.run(`UPDATE businesses SET activity_specialty = 'Boulangerie'`);
  await db.exec(`CREATE TRIGGER full BEFORE INSERT ON articles WHEN NEW.name = 'Croissant'
    BEGIN SELECT RAISE(ABORT, 'Mémoire pleine'); END`);
  openCatalogue();
  await press('Créer mon catalogue de départ');
  expect(await screen.findByText('Mémoire pleine')).toBeTruthy();
  await db.exec('DROP TRIGGER full');
  await press('Créer mon catalogue de départ');
  expect(await screen.findByText('Viennoiserie')).toBeTruthy();
  expect(await getArticlesByBusiness(shop.businessId)).toHaveLength(8);
  expect(screen.queryByText(/^✦/)).toBeNull();
});

test.each([
  ['XOF', 1],
  ['GHS', 0],
])('a shop in %s is offered the usual prices in F CFA %d time(s)', async (currency, times) => {
  const db = await getDatabase();
  await db.run(`UPDATE businesses SET activity_specialty = 'Boulangerie', default_currency = ?`, [currency]);
  openCatalogue();
  await screen.findByText(/^Aucun article/);
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(screen.queryAllByText(/^✦/)).toHaveLength(times);
});
