import type { ArticleRow } from '@/db/rows';
import { withService } from './support/service';
import { read } from './twoPhones/area';
import { CODE, closeTheDay, openShop, pullEverything, signIn, whoWorks } from './twoPhones/days';

const service = withService({ code: CODE });

jest.setTimeout(60_000);

test('a price changed on one phone holds while the other, without a line, counts the stock and renames a unit', async () => {
  const shop = await openShop(service, 5);
  const [first, second] = shop.phones;
  const actor = (await whoWorks(first!))!;
  const { userId, businessId } = actor;
  const { id } = await first!.app.createArticle({
    businessId,
    createdByUserId: userId,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 500,
    unitOfMeasure: 'Sac',
    initialStock: 10,
  });
  await closeTheDay(shop);
  await signIn(second!, shop.owner);
  await pullEverything(shop);

  for (const phone of shop.phones) phone.clockAheadMs = 3_600_000;
  await first!.app.updateArticle(id, { sellingPrice: 650 }, userId);
  await second!.app.correctStock(id, 8, userId);
  await second!.app.updateArticle(id, { sellingPrice: 500, lowStockThreshold: null }, userId);
  await second!.app.renameKnownUnit(businessId, 'Sac', 'Sac de 25 kg');
  await closeTheDay(shop);

  for (const phone of shop.phones) {
    const [article] = await read<ArticleRow>({ ...actor, app: phone.app }, 'articles', `id = '${id}'`);
    expect(article).toMatchObject({ selling_price: 650 });
    expect(await phone.app.getCurrentStock(id)).toBe(8);
  }
});
