import { createShop, emptyDatabase } from '../../../tests/support/database';
import { getArticlesByBusiness } from './articles';
import { createStarterCatalogue, matchTradeCatalog } from './starterCatalogue';

test.each([
  ['Peinture bâtiment', 'macon'],
  ['Lavage auto', 'mecanicien'],
  ['Adjoint administratif', 'dj'],
  ['Smartphones', 'reparateur_telephone'],
  ['Réparation de téléphones', undefined],
  ['BOULANGERIE', 'boulanger'],
  ['Zémidjan', 'chauffeur'],
  ['Gâteaux', 'patissier'],
  ['Commerce général', undefined],
  ['  ', undefined],
  [null, undefined],
])('%j is the trade %j', (specialty, trade) => {
  expect(matchTradeCatalog(specialty)?.key).toBe(trade);
});

test('after a failure, a second try creates only what is missing', async () => {
  const db = await emptyDatabase();
  const { businessId, userId } = await createShop();
  const bakery = matchTradeCatalog('boulanger')!;
  await db.exec(`CREATE TEMP TRIGGER full_disk BEFORE INSERT ON articles
    WHEN NEW.name = 'Croissant' BEGIN SELECT RAISE(ABORT, 'disk full'); END`);
  await expect(createStarterCatalogue(bakery, businessId, userId)).rejects.toThrow('disk full');
  await db.exec('DROP TRIGGER full_disk');

  await createStarterCatalogue(bakery, businessId, userId);
  const names = async () => (await getArticlesByBusiness(businessId)).map((article) => article.name).sort();
  expect(await names()).toEqual(bakery.items.map((item) => item.name).sort());

  await createStarterCatalogue(bakery, businessId, userId);
  expect(await names()).toHaveLength(16);
});
