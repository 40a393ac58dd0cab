import type { ArticleRow, StockMovementRow } from '@/db/rows';
import { getStocks } from '../local-service/network/businesses';
import { withService } from './support/service';
import { type Actor, read } from './twoPhones/area';
import {
  CODE,
  closeTheDay,
  nextMoment,
  openShop,
  type Shop,
  sendEverything,
  signIn,
  whoWorks,
} from './twoPhones/days';

const service = withService({ code: CODE });

jest.setTimeout(60_000);

let shop: Shop;
let here: Actor;
let there: Actor;
let article: ArticleRow;

/** Two phones with a product that nobody has counted. The other one is the owner's, or of somebody who sees least. */
async function openWith(person: 'the owner' | 'a seller'): Promise<void> {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  shop = await openShop(service, 5);
  for (const phone of shop.phones) phone.clockAheadMs = 0;
  const [first, second] = shop.phones;
  here = (await whoWorks(first!))!;
  const { id } = await here.app.createArticle({
    businessId: shop.businessId,
    createdByUserId: here.userId,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 500,
  });
  await closeTheDay(shop);
  await signIn(second!, person === 'the owner' ? shop.owner : shop.people.at(-1)!);
  there = { ...(await whoWorks(second!))!, businessId: shop.businessId };
  await pull(there);
  // What the sign-in sends by itself would otherwise still hear of the first count.
  await push(there);
  [article] = (await read<ArticleRow>(here, 'articles', `id = '${id}'`)) as [ArticleRow];
}

const count = async ({ app, userId }: Actor, quantity: number) => {
  await nextMoment();
  await app.correctStock(article.id, quantity, userId);
};
const sell = async ({ app, userId }: Actor, quantity: number) => {
  await nextMoment();
  const { sale } = await app.createSale({
    businessId: shop.businessId,
    createdByUserId: userId,
    items: [{ article, quantity }],
    encaissements: [{ amount: 500 * quantity, method: 'CASH' }],
  });
  return sale.id;
};
const push = (actor: Actor) => sendEverything(shop.phones.find(({ app }) => app === actor.app)!);
const pull = ({ app, userId }: Actor) => app.pullForUser(shop.businessId, userId);
const pullAll = ({ app, userId }: Actor) => app.forceFullResync(shop.businessId, userId);
const exchange = async () => {
  for (const work of [push, pull, push, pull]) for (const actor of [here, there]) await work(actor);
};

/** What lies on the shelf by both phones and the service. */
const stocks = async () => [
  await here.app.getCurrentStock(article.id),
  await there.app.getCurrentStock(article.id),
  getStocks(service.db, shop.businessId).get(article.id),
];

describe.each(['the owner', 'a seller'] as const)('%s sells without a line from a shelf', (person) => {
  beforeEach(() => openWith(person));

  test.each<[string, number, () => Promise<unknown>]>([
    ['that was counted elsewhere', 30, exchange],
    [
      'counted elsewhere, and both phones receive everything anew',
      30,
      async () => {
        for (const actor of [here, there, here, there]) {
          await push(actor);
          await pullAll(actor);
        }
        // The next pulls would otherwise ask for the last seconds again.
        service.db.exec(`UPDATE records SET received_at = datetime(received_at, '-1 day')`);
      },
    ],
    [
      'that is counted again elsewhere since',
      28,
      async () => {
        await count(here, 28);
        await exchange();
      },
    ],
    [
      'of which the seller then makes a first count too',
      29,
      async () => {
        await count(there, 30);
        await sell(there, 1);
        await exchange();
      },
    ],
  ])('%s: %d are left', async (_, left, meet) => {
    await count(here, 50);
    await sell(there, 20);
    await meet();
    await exchange();
    expect(await stocks()).toEqual([left, left, left]);
  });
});

test('both phones take the same off, and a sale that is cancelled meanwhile gives it back once', async () => {
  await openWith('the owner');
  await count(here, 50);
  const kept = await sell(there, 20);
  const cancelled = await sell(there, 5);
  await push(there);
  await pull(here);
  await there.app.cancelSale(cancelled, there.userId);
  await pull(there);
  await exchange();
  expect(await stocks()).toEqual([30, 30, 30]);
  const exits = await read<StockMovementRow>(here, 'stock_movements', `article_id = '${article.id}'`);
  expect(exits.map(({ movement_type }) => movement_type).sort()).toEqual([
    'INITIAL_STOCK',
    'SALE',
    'SALE',
    'SALE_CANCELLATION',
  ]);
  await here.app.cancelSale(kept, here.userId);
  await exchange();
  expect(await stocks()).toEqual([50, 50, 50]);
});
