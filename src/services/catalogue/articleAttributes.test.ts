import { getDatabase } from '@/db/connection';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import {
  getKnownColorsAndSizes,
  getKnownUnits,
  renameKnownColor,
  renameKnownUnit,
} from './articleAttributes';
import { addArticleCustomField, getArticleCustomFields, removeArticleCustomField } from './articleQuestions';
import { createArticle, getArticleById } from './articles';

let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

const newArticle = async (changes: Partial<Parameters<typeof createArticle>[0]>): Promise<string> =>
  (
    await createArticle({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      articleType: 'PRODUCT',
      name: 'Pagne',
      sellingPrice: 100,
      ...changes,
    })
  ).id;

test.each([
  ['PRODUCT', ['KG', 'UNIT', 'Rouleau'], ['Unité', 'Kg', 'Litre', 'KG', 'Rouleau']],
  ['SERVICE', ['Jour', 'Séance', 'PRESTATION'], ['Prestation', 'Heure', 'Jour', 'Séance']],
] as const)('a %s in %j offers the units %j', async (articleType, units, offered) => {
  for (const unitOfMeasure of units) await newArticle({ articleType, unitOfMeasure });
  expect(await getKnownUnits(shop.businessId, articleType)).toEqual(offered);
});

test('a unit is renamed, and sent, on every article that has it', async () => {
  const units = ['Rouleau', 'Rouleau', 'Rouleaux'];
  const ids = await Promise.all(units.map((unitOfMeasure) => newArticle({ unitOfMeasure })));
  await renameKnownUnit(shop.businessId, 'Rouleau', 'Bobine');
  const renamed = await Promise.all(ids.map(async (id) => (await getArticleById(id))?.unit_of_measure));
  expect(renamed).toEqual(['Bobine', 'Bobine', 'Rouleaux']);
  const db = await getDatabase();
  const queued = await db.all<{ id: string; entity_id: string }>(
    `SELECT id, entity_id FROM sync_queue WHERE entity_type = 'ARTICLE' AND operation_type = 'UPDATE'`,
  );
  expect(queued.map((entry) => entry.entity_id).sort()).toEqual(ids.slice(0, 2).sort());
  expect(new Set(queued.map((entry) => entry.id)).size).toBe(2);
});

test('a rename counts also on a phone whose clock is behind', async () => {
  const id = await newArticle({ unitOfMeasure: 'Rouleau' });
  const db = await getDatabase();
  const ahead = '2099-01-01T00:00:00.000Z';
  await db.run('UPDATE articles SET updated_at = ?', [ahead]);
  await renameKnownUnit(shop.businessId, 'Rouleau', 'Bobine');
  const { updated_at } = (await getArticleById(id))!;
  expect(updated_at > ahead).toBe(true);
});

test.each([
  ['Rouge ,Bleu,  Vert,', 'Rouge, Marine, Vert'],
  ['Bleu ciel', 'Bleu ciel'],
  ['Bleu, Marine', 'Marine, Marine'],
  ['bleu', 'bleu'],
])('renaming Bleu to Marine turns %j into %j', async (availableColors, renamed) => {
  const id = await newArticle({ availableColors });
  await renameKnownColor(shop.businessId, 'Bleu', 'Marine');
  expect((await getArticleById(id))?.available_colors).toBe(renamed);
});

test('known colours and sizes are those in use, each once', async () => {
  await newArticle({ availableColors: 'Rouge, Bleu', availableSizes: 'M' });
  await newArticle({ availableColors: 'Bleu, Vert' });
  expect(await getKnownColorsAndSizes(shop.businessId)).toEqual({
    colors: ['Rouge', 'Bleu', 'Vert'],
    sizes: ['M'],
  });
});

test('a question asked after a removal takes the next free count', async () => {
  const article = await newArticle({});
  const ask = (label: string) => addArticleCustomField(shop.businessId, article, shop.userId, label);
  const [, second] = [await ask('Chambre'), await ask('Étage'), await ask('Nom')];
  await removeArticleCustomField(shop.businessId, second!.id);
  expect((await ask('Code')).displayOrder).toBe(2);
  expect((await getArticleCustomFields(article)).map((question) => question.label).sort()).toEqual([
    'Chambre',
    'Code',
    'Nom',
  ]);
});
