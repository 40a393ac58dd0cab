import type { Database } from '@/db/connection';
import { createArticle } from '@/services/catalogue/articles';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { endOfDay, formatOfferDays, offerDays } from './days';
import {
  cancelOpportunity,
  cancelOpportunityItem,
  createGroupedOpportunity,
  createOpportunity,
  enqueueAllLocalOpportunities,
  getOpportunitiesForBusiness,
  getOpportunityItems,
  updateOpportunity,
} from './offers';

let db: Database;
let shop: Shop;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});
afterEach(() => jest.useRealTimers());

const event = (more: object = {}) => ({
  businessId: shop.businessId,
  createdByUserId: shop.userId,
  type: 'EVENT' as const,
  title: "Festival de l'Igname",
  locationType: 'MY_BUSINESS' as const,
  priceType: 'PAID' as const,
  priceAmount: 500,
  actionType: 'CONTACTER' as const,
  ...more,
});

const queued = () =>
  db.all<{ entity_type: string; operation_type: string }>(
    `SELECT entity_type, operation_type FROM sync_queue WHERE entity_type LIKE 'OPPORTUNITY%' ORDER BY rowid`,
  );

async function publishPromotion(prices: number[]): Promise<string> {
  const items = await Promise.all(
    prices.map(async (priceAmount, index) => {
      const article = await createArticle({
        businessId: shop.businessId,
        createdByUserId: shop.userId,
        articleType: 'PRODUCT',
        name: `Article ${index}`,
        sellingPrice: 1000,
      });
      return { articleId: article.id, articleName: article.name, priceAmount, originalPrice: 1000 };
    }),
  );
  return createGroupedOpportunity({ ...event(), type: 'PROMOTION', items });
}

test('an offer runs to the end of its last day, then reads as ended, until it is given a later day', async () => {
  const today = new Date(2027, 2, 12);
  const id = await createOpportunity(event(offerDays(today, null)));
  const statusAt = async (moment: Date) => {
    jest.useFakeTimers({ now: moment, doNotFake: ['nextTick', 'setImmediate'] });
    return (await getOpportunitiesForBusiness(shop.businessId))[0]!.status;
  };
  expect(await statusAt(new Date(2027, 2, 12, 23, 59))).toBe('ACTIVE');
  expect(await statusAt(new Date(2027, 2, 13, 0, 0))).toBe('ENDED');
  await updateOpportunity(id, { dateEnd: endOfDay(new Date(2027, 2, 14)) });
  expect(await statusAt(new Date(2027, 2, 13, 0, 0))).toBe('ACTIVE');
});

test.each([
  ['both days', new Date(2027, 2, 12), new Date(2027, 2, 15), '12 mars → 15 mars'],
  ['one day', new Date(2027, 2, 12), null, '12 mars'],
  ['an end before the start', new Date(2027, 2, 12), new Date(2027, 2, 10), '12 mars'],
  ['only an end', null, new Date(2027, 2, 15), ''],
])('the days of an offer with %s', (_, start, end, text) => {
  const { dateStart, dateEnd } = offerDays(start, end);
  expect(formatOfferDays(dateStart, dateEnd)).toBe(text);
});

test('a day of an offer that is none is left out', () => {
  expect(formatOfferDays('bientôt', '2027-03-15T22:59:59.999Z')).toBe('15 mars');
  expect(formatOfferDays('2027-03-11T23:00:00.000Z', 'bientôt')).toBe('12 mars');
});

test.each([
  ['Benin', '2027-03-11T23:00:00.000Z', '2027-03-15T22:59:59.999Z'],
  ['Togo', '2027-03-12T00:00:00.000Z', '2027-03-15T23:59:59.999Z'],
])('the days of an event in %s are the same in each country', (_, start, end) => {
  expect(formatOfferDays(start, end)).toBe('12 mars → 15 mars');
});

test('a promotion is published whole or not at all', async () => {
  await expect(
    createGroupedOpportunity({
      ...event(),
      items: [{ articleId: 'gone', articleName: 'Riz', priceAmount: 100 }],
    }),
  ).rejects.toThrow();
  expect(await getOpportunitiesForBusiness(shop.businessId)).toEqual([]);
  expect(await queued()).toEqual([]);

  const id = await publishPromotion([800, 700]);
  const items = await getOpportunityItems([id]);
  expect(items.map((item) => [item.price_amount, item.original_price])).toEqual([
    [800, 1000],
    [700, 1000],
  ]);
  expect((await queued()).map((entry) => entry.entity_type)).toEqual([
    'OPPORTUNITY',
    'OPPORTUNITY_ITEM',
    'OPPORTUNITY_ITEM',
  ]);

  await cancelOpportunityItem(items[0]!.id, shop.businessId);
  expect((await getOpportunityItems([id])).map((item) => item.price_amount)).toEqual([700]);
});

test('a correction touches only what it names', async () => {
  const id = await createOpportunity(event());
  await db.run('UPDATE opportunities SET price_amount = 750 WHERE id = ?', [id]);
  await updateOpportunity(id, { title: 'Foire' });
  const [offer] = await getOpportunitiesForBusiness(shop.businessId);
  expect(offer).toMatchObject({ title: 'Foire', price_amount: 750, status: 'ACTIVE' });

  await cancelOpportunity(id);
  expect((await getOpportunitiesForBusiness(shop.businessId))[0]!.status).toBe('CANCELLED');
  expect(await enqueueAllLocalOpportunities(shop.businessId)).toBe(1);
});
