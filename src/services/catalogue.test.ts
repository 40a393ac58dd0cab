import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { addSale } from '../../tests/support/sales';
import { type ArticleType, createArticle } from './articles';
import { type CatalogueFilters, getCatalogue, getLastSoldArticles } from './catalogue';

let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

const newArticle = (name: string, articleType: ArticleType, initialStock?: number) =>
  createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType,
    name,
    sellingPrice: 100,
    initialStock,
  });

test('the latest sold come first, cancelled sales count for nothing', async () => {
  const never = await newArticle('Jamais', 'PRODUCT');
  const yesterday = await newArticle('Hier', 'SERVICE');
  const today = await newArticle("Aujourd'hui", 'PRODUCT', 4);
  await addSale(shop, [yesterday, today], { date: '2026-12-20T10:00:00.000Z' });
  await addSale(shop, [today], { date: '2026-12-21T10:00:00.000Z' });
  await addSale(shop, [never, yesterday], { date: '2026-12-22T10:00:00.000Z', status: 'CANCELLED' });

  const catalogue = await getCatalogue(shop.businessId);
  expect(catalogue).toMatchObject([
    { name: "Aujourd'hui", totalSalesCount: 2, lastSaleDate: '2026-12-21T10:00:00.000Z', stockStatus: 'OK' },
    { name: 'Hier', totalSalesCount: 1, lastSaleDate: '2026-12-20T10:00:00.000Z', stockStatus: null },
    { name: 'Jamais', totalSalesCount: 0, lastSaleDate: null, isStockTracked: false, stockStatus: null },
  ]);
  expect(await getLastSoldArticles(shop.businessId, 50)).toEqual(catalogue.slice(0, 2));
  expect(await getLastSoldArticles(shop.businessId, 1)).toEqual(catalogue.slice(0, 1));
});

test.each<[CatalogueFilters, string[]]>([
  [{}, ['Livraison', 'Riz', 'Sac de ciment']],
  [{ search: ' SAC ' }, ['Sac de ciment']],
  [{ type: 'SERVICE' }, ['Livraison']],
  [{ stockState: 'INTEGRATED' }, ['Riz']],
  [{ stockState: 'NOT_INTEGRATED' }, ['Sac de ciment']],
  [{ type: 'SERVICE', stockState: 'INTEGRATED' }, []],
])('%j leaves %j', async (filters, names) => {
  await newArticle('Riz', 'PRODUCT', 4);
  await newArticle('Sac de ciment', 'PRODUCT');
  await newArticle('Livraison', 'SERVICE');
  expect((await getCatalogue(shop.businessId, filters)).map((entry) => entry.name).sort()).toEqual(names);
});
