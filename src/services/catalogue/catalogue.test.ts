/*
 * Checks the catalogue's order, sales figures, stock state and filters against real sales in a
 * database emptied before each test. The full catalogue serves as the reference: the quicker
 * readings, one without counts and one of the articles sold last, must agree with it. Other tests
 * change sales and their lines directly in SQL between two readings, so figures kept from an
 * earlier reading would be caught if they didn't follow.
 */
import { getDatabase } from '@/db/connection';
import { type Columns, insertRow } from '@/db/writeRow';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { addSale } from '../../../tests/support/sales';
import { type ArticleType, createArticle } from './articles';
import { type CatalogueFilters, getCatalogue, getLastSoldArticles, getUncountedCatalogue } from './catalogue';
import { correctStock } from './stock';

let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

/**
 * Without an initial stock no movement is written, which leaves a product untracked. The owner
 * defaults to the shop of the running test.
 */
const newArticle = (name: string, articleType: ArticleType, initialStock?: number, owner = shop) =>
  createArticle({
    businessId: owner.businessId,
    createdByUserId: owner.userId,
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
  // Later than all the others, so counting it would put "Jamais" and "Hier" ahead of
  // "Aujourd'hui".
  await addSale(shop, [never, yesterday], { date: '2026-12-22T10:00:00.000Z', status: 'CANCELLED' });

  const catalogue = await getCatalogue(shop.businessId);
  expect(catalogue).toMatchObject([
    { name: "Aujourd'hui", totalSalesCount: 2, lastSaleDate: '2026-12-21T10:00:00.000Z', stockStatus: 'OK' },
    { name: 'Hier', totalSalesCount: 1, lastSaleDate: '2026-12-20T10:00:00.000Z', stockStatus: null },
    { name: 'Jamais', totalSalesCount: 0, lastSaleDate: null, isStockTracked: false, stockStatus: null },
  ]);
  const names = (entries: { name: string }[]) => entries.map(({ name }) => name);
  expect(names(await getUncountedCatalogue(shop.businessId))).toEqual(names(catalogue));
});

test('before all sales are counted, the articles sold last stand as they will, with the same figures', async () => {
  const [soldOut, once, daily, gone, together, never] = [
    await newArticle('Épuisé', 'PRODUCT', 1),
    await newArticle('Une fois', 'PRODUCT', 2),
    await newArticle('Chaque jour', 'SERVICE'),
    await newArticle('Archivé', 'PRODUCT'),
    await newArticle('Ensemble', 'PRODUCT'),
    await newArticle('Jamais', 'PRODUCT', 3),
  ];
  await correctStock(soldOut.id, 0, shop.userId);
  // Minutes run on from 1 November 2026, as months count from 0 in Date.UTC; minute 1001 is 16:41
  // that day.
  const at = (minute: number) => new Date(Date.UTC(2026, 10, 1, 0, minute)).toISOString();
  await addSale(shop, [once, soldOut], { date: at(0) });
  // A thousand sales of one article push the only sale of "Une fois" far back, behind more sales
  // than there are articles.
  for (let minute = 1; minute <= 1_000; minute++) await addSale(shop, [daily], { date: at(minute) });
  await addSale(shop, [together, gone, soldOut, daily], { date: at(1_001) });
  await addSale(shop, [never, daily], { date: at(1_002), status: 'CANCELLED' });
  await (await getDatabase()).run(`UPDATE articles SET status = 'ARCHIVED' WHERE id = ?`, [gone.id]);
  const other = await createShop();
  // The latest sale of all belongs to another shop and must not show up here.
  await addSale(other, [await newArticle('Ailleurs', 'PRODUCT', 1, other)], { date: at(2_000) });

  const catalogue = await getCatalogue(shop.businessId);
  // The first three share the sale at minute 1001 and stand in the order they were created, not by
  // count: "Chaque jour" has 1001 sales yet comes second. The archived article was in that sale
  // too and is left out.
  expect(catalogue.map(({ name }) => name)).toEqual([
    'Épuisé',
    'Chaque jour',
    'Ensemble',
    'Une fois',
    'Jamais',
  ]);
  // Limits 1 and 2 cut through the three tied articles, so the quick reading must break ties as
  // the full one does.
  for (const limit of [1, 2, 3]) {
    expect(await getLastSoldArticles(shop.businessId, limit)).toEqual(catalogue.slice(0, limit));
  }
  // Asked for five, it returns only three: "Une fois" is left out although it was sold, because
  // its sale lies before the thousand others.
  expect(await getLastSoldArticles(shop.businessId, 5)).toEqual(catalogue.slice(0, 3));
});

test('figures read before follow what was sold, cancelled, removed and pulled since', async () => {
  const rice = await newArticle('Riz', 'PRODUCT', 4);
  const figures = async () => {
    const [entry] = await getCatalogue(shop.businessId);
    return [entry?.totalSalesCount, entry?.lastSaleDate, entry?.currentStock];
  };
  const [monday, tuesday] = ['2026-12-21T10:00:00.000Z', '2026-12-22T10:00:00.000Z'];
  expect(await figures()).toEqual([0, null, 4]);

  await addSale(shop, [rice], { date: monday });
  // The same article on two lines counts twice, which makes 1 + 2 = 3.
  await addSale(shop, [rice, rice], { date: tuesday });
  await correctStock(rice.id, 1, shop.userId);
  expect(await figures()).toEqual([3, tuesday, 1]);

  const db = await getDatabase();
  // Cancelling in plain SQL takes off Tuesday's two lines, so the count falls to 1 and the last
  // date goes back to Monday. The stock stays at 1, since it doesn't follow these sales.
  await db.run(`UPDATE sales SET sale_status = 'CANCELLED' WHERE sale_date = ?`, [tuesday]);
  expect(await figures()).toEqual([1, monday, 1]);

  await db.run('DELETE FROM sale_items');
  expect(await figures()).toEqual([0, null, 1]);
  await addSale(shop, [rice], { date: tuesday });
  expect(await figures()).toEqual([1, tuesday, 1]);

  // A pull can bring the lines of a sale first.
  const [sale] = await db.all<Columns>('SELECT * FROM sales WHERE sale_date = ? AND sale_status = ?', [
    tuesday,
    'ACTIVE',
  ]);
  // With foreign keys off, the sale goes while its line stays behind.
  await db.transactionWithoutForeignKeys((tx) => tx.run('DELETE FROM sales WHERE id = ?', [sale!.id!]));
  await addSale(shop, [rice], { date: monday });
  // The line without its sale still counts, with Tuesday as its date: 1 + 1 = 2. Once the sale is
  // back the figures must be the same, not 3.
  expect(await figures()).toEqual([2, tuesday, 1]);
  await db.transaction((tx) => insertRow(tx, 'sales', sale!));
  expect(await figures()).toEqual([2, tuesday, 1]);
});

// The search ignores case and surrounding spaces. Filters combine, and a service fits neither
// stock state, so asking for services with integrated stock leaves nothing. Names are sorted
// before comparing, as order isn't the point here.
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
