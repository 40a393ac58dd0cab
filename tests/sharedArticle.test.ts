import type { ArticleRow } from '@/db/rows';
import { getStocks } from '../local-service/network/businesses';
import { withService } from './support/service';
import { read } from './twoPhones/area';
import { CODE, closeTheDay, openShop, pullEverything, signIn, whoWorks } from './twoPhones/days';

const service = withService({ code: CODE });

jest.setTimeout(60_000);

/** An article that both phones of the owner know. */
async function shareArticle(initialStock?: number) {
  const shop = await openShop(service, 5);
  const [first, second] = shop.phones;
  const actor = (await whoWorks(first!))!;
  const { id } = await first!.app.createArticle({
    businessId: actor.businessId,
    createdByUserId: actor.userId,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 500,
    unitOfMeasure: 'Sac',
    initialStock,
  });
  await closeTheDay(shop);
  await signIn(second!, shop.owner);
  await pullEverything(shop);
  return { shop, actor, id, first: first!.app, second: second!.app };
}

test('a price changed on one phone holds while the other, without a line, counts the stock and renames a unit', async () => {
  const { shop, actor, id, first, second } = await shareArticle(10);
  const { userId, businessId } = actor;

  for (const phone of shop.phones) phone.clockAheadMs = 3_600_000;
  await first.updateArticle(id, { sellingPrice: 650 }, userId);
  await second.correctStock(id, 8, userId);
  await second.updateArticle(id, { sellingPrice: 500, lowStockThreshold: null }, userId);
  await second.renameKnownUnit(businessId, 'Sac', 'Sac de 25 kg');
  await closeTheDay(shop);

  for (const phone of shop.phones) {
    const [article] = await read<ArticleRow>({ ...actor, app: phone.app }, 'articles', `id = '${id}'`);
    expect(article).toMatchObject({ selling_price: 650 });
    expect(await phone.app.getCurrentStock(id)).toBe(8);
  }
});

test('every stock correction counts, also when one like it was made before or on a phone without a line', async () => {
  const { shop, actor, id, first, second } = await shareArticle(10);
  const correct = async (app: typeof first, quantities: number[]) => {
    for (const quantity of quantities) await app.correctStock(id, quantity, actor.userId);
  };
  const stocks = () => Promise.all([first, second].map((app) => app.getCurrentStock(id)));

  // A piece breaks, is replaced, and the next one breaks: first without a line, then with one.
  await correct(first, [9, 10, 9]);
  expect(await first.getCurrentStock(id)).toBe(9);
  await closeTheDay(shop);
  await correct(first, [10, 9]);
  await closeTheDay(shop);
  expect(await stocks()).toEqual([9, 9]);

  // Each has broken one.
  await correct(first, [8]);
  await correct(second, [8]);
  await closeTheDay(shop);
  expect(await stocks()).toEqual([7, 7]);
});

test('a product is counted, sold from and counted again in the form of its first count, open on another phone since', async () => {
  const { shop, actor, id, first, second } = await shareArticle();
  const { userId, businessId } = actor;
  const stocks = () => Promise.all([first, second].map((app) => app.getCurrentStock(id)));
  await first.correctStock(id, 50, userId);
  const [article] = await read<ArticleRow>({ ...actor, app: first }, 'articles', `id = '${id}'`);
  for (let sale = 0; sale < 3; sale++) {
    await first.createSale({
      businessId,
      createdByUserId: userId,
      items: [{ article: article!, quantity: 1 }],
      encaissements: [{ amount: 500, method: 'CASH' }],
    });
  }
  await closeTheDay(shop);
  expect(await stocks()).toEqual([47, 47]);
  await second.integrateIntoStock({ articleId: id, initialQuantity: 47, actingUserId: userId });
  await closeTheDay(shop);
  expect(await stocks()).toEqual([47, 47]);
});

test('two phones without a line that count a new product, or one with a stock from earlier days, have counted one shelf', async () => {
  const { shop, actor, id, first, second } = await shareArticle();
  const { userId, businessId } = actor;
  const { id: earlier } = await first.createArticle({
    businessId,
    createdByUserId: userId,
    articleType: 'PRODUCT',
    name: 'Sucre',
    sellingPrice: 500,
  });
  await (await first.getDatabase()).transaction((tx) =>
    first.addStockMovement(tx, {
      businessId,
      articleId: earlier,
      type: 'CORRECTION',
      direction: 'IN',
      quantity: 50,
      userId,
      at: first.nowISO(),
    }),
  );
  await closeTheDay(shop);
  for (const app of [first, second]) {
    await app.correctStock(id, 12, userId);
    await app.correctStock(earlier, 47, userId);
  }
  await closeTheDay(shop);
  for (const app of [first, second]) {
    expect([await app.getCurrentStock(id), await app.getCurrentStock(earlier)]).toEqual([12, 47]);
  }
});

test('two phones without a line whose first counts of a new product differ have still counted one shelf', async () => {
  const { shop, actor, id, first, second } = await shareArticle();
  const { userId, businessId } = actor;
  const [article] = await read<ArticleRow>({ ...actor, app: first }, 'articles', `id = '${id}'`);
  await first.correctStock(id, 50, userId);
  await first.createSale({
    businessId,
    createdByUserId: userId,
    items: [{ article: article!, quantity: 3 }],
    encaissements: [{ amount: 1500, method: 'CASH' }],
  });
  await second.integrateIntoStock({ articleId: id, initialQuantity: 47, actingUserId: userId });
  await closeTheDay(shop);
  await closeTheDay(shop);
  expect(await Promise.all([first, second].map((app) => app.getCurrentStock(id)))).toEqual([47, 47]);
  expect(getStocks(service.db, businessId).get(id)).toBe(47);
});
