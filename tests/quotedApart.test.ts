import type { ArticleRow } from '@/db/rows';
import type { QuoteDetail } from '@/services/quotes/quotes';
import { neighbourId } from '../local-service/network/neighbourhood';
import { changeRecord } from '../local-service/records';
import { withService } from './support/service';
import { CODE, nextMoment, openShop, type Shop, signIn } from './twoPhones/days';
import type { Phone } from './twoPhones/phone';

const service = withService({ code: CODE });

jest.setTimeout(600_000);

let shop: Shop;
let userId: string;
let article: ArticleRow;
let quote: QuoteDetail;

/** Two phones of the owner that both know a quote of one line, 1 × 100. */
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  shop = await openShop(service, 5);
  const [first, second] = shop.phones as [Phone, Phone];
  for (const phone of shop.phones) phone.clockAheadMs = 0;
  await signIn(second, shop.owner);
  const db = await first.app.getDatabase();
  article = (await db.first<ArticleRow>('SELECT * FROM articles'))!;
  userId = (await db.first<{ id: string }>('SELECT owner_user_id AS id FROM businesses'))!.id;
  await first.app.updateArticle(article.id, { sellingPrice: 100 }, userId);
  quote = await first.app.createQuote({
    businessId: shop.businessId,
    createdByUserId: userId,
    items: [{ article: { ...article, selling_price: 100 }, quantity: 1 }],
  });
  await exchange(shop.phones);
});

async function exchange(phones: Phone[]): Promise<void> {
  for (let round = 0; round < 3; round++) {
    for (const { app } of phones) {
      await app.runSyncCycle(app.httpTransport);
      await app.pullForUser(shop.businessId, userId);
    }
  }
}

type Deed = ({ app }: Phone) => Promise<unknown>;

const reprice =
  (sellingPrice: number): Deed =>
  ({ app }) =>
    app.updateArticle(article.id, { sellingPrice }, userId);

const change =
  (changes: { type: 'REMOVE' } | { type: 'REVISE'; quantity: number; discount: number }): Deed =>
  ({ app }) =>
    app.applyQuoteLineChanges(quote.quote.id, userId, [{ ...changes, lineId: quote.lines[0]!.id }]);

const revise = (quantity: number) => change({ type: 'REVISE', quantity, discount: 0 });

describe.each([
  ['first', false],
  ['last', true],
])('whoever worked first syncs %s', (_order, isReversed) => {
  test.each([
    ['both re-price', reprice(200), reprice(300), '1 × 300', 300],
    ['one changes the quantity, then the other re-prices', revise(5), reprice(200), '5 × 200', 1000],
    ['one removes the line, then the other re-prices', change({ type: 'REMOVE' }), reprice(200), '', 0],
    ['both change the quantity', revise(5), revise(7), '7 × 100', 700],
  ])('%s: the line counts once, and the same everywhere', async (_name, first, second, lines, total) => {
    const phones = isReversed ? shop.phones.toReversed() : shop.phones;
    await first(shop.phones[0]!);
    await nextMoment();
    await second(shop.phones[1]!);
    await exchange(phones);
    await phones[0]!.app.refreshQuoteLivePrices(quote.quote.id, userId);
    await exchange(phones);
    for (const { app } of phones) {
      const { updated, detail } = await app.refreshQuoteLivePrices(quote.quote.id, userId);
      expect(updated).toBe(false);
      expect(detail.lines.map((line) => `${line.quantity} × ${line.unit_price}`).join()).toBe(lines);
      expect(detail.quote.total_amount).toBe(total);
    }
  });
});

/** What the neighbours' wholesaler sells. */
function supplierOf(good: string) {
  const wholesaler = 'Grossiste Akossombo';
  return {
    supplierBusinessId: neighbourId(wholesaler),
    supplierBusinessName: wholesaler,
    supplierArticleId: neighbourId(wholesaler, good),
  };
}

test('the first supplier sets the price on every phone, in whatever order the suppliers arrive', async () => {
  const [first, second] = shop.phones as [Phone, Phone];
  const suppliers = [supplierOf('Riz parfumé 25 kg'), supplierOf('Huile végétale 5 L')];
  const { quote: written } = await first.app.createQuote({
    businessId: shop.businessId,
    createdByUserId: userId,
    items: [{ type: 'RESOURCE', resourceName: 'Vivres', unitPrice: 1, quantity: 1, suppliers }],
  });
  await first.app.refreshQuoteLivePrices(written.id, userId);
  await first.app.runSyncCycle(first.app.httpTransport);
  const backwards = (text: string) => {
    const reply = JSON.parse(text);
    reply.entities?.ARTICLE_SUPPLIER_LINK?.reverse();
    return JSON.stringify(reply);
  };
  service.fail({ path: '/sync/pull', rewrite: backwards });
  await second.app.pullForUser(shop.businessId, userId);
  service.recover();
  const { updated, detail } = await second.app.refreshQuoteLivePrices(written.id, userId);
  expect({ updated, price: detail.lines[0]!.unit_price }).toEqual({ updated: false, price: 15_500 });
});

test.each([
  ['first', false],
  ['last', true],
])(
  'another supplier stays when the other phone re-prices the line; whoever chose it syncs %s',
  async (_, isReversed) => {
    const [first, second] = shop.phones as [Phone, Phone];
    const [rice, oil] = [supplierOf('Riz parfumé 25 kg'), supplierOf('Huile végétale 5 L')];
    const { quote: written, lines } = await first.app.createQuote({
      businessId: shop.businessId,
      createdByUserId: userId,
      items: [{ type: 'RESOURCE', resourceName: 'Vivres', unitPrice: 1, quantity: 2, suppliers: [rice] }],
    });
    await exchange(shop.phones);
    await first.app.editQuote(written.id, userId, {
      header: {},
      lines: [],
      suppliers: [{ lineId: lines[0]!.id, removed: [rice], added: [oil] }],
    });
    await nextMoment();
    expect((await second.app.refreshQuoteLivePrices(written.id, userId)).detail.quote.total_amount).toBe(
      31_000,
    );
    await exchange(isReversed ? shop.phones.toReversed() : shop.phones);
    for (const { app } of shop.phones) {
      const { detail } = await app.refreshQuoteLivePrices(written.id, userId);
      expect(detail.lines.map((line) => `${line.quantity} × ${line.unit_price}`)).toEqual(['2 × 6200']);
      const links = await (await app.getDatabase()).all<{ supplier_article_id: string }>(
        `SELECT supplier_article_id FROM article_supplier_links WHERE quote_item_id = ? AND status = 'ACTIVE'`,
        [detail.lines[0]!.id],
      );
      expect(links).toEqual([{ supplier_article_id: oil.supplierArticleId }]);
      await exchange(shop.phones);
    }
  },
);

test('a quote that is sold while a phone changes the price stays as it was sold', async () => {
  changeRecord(service.db, 'QUOTE', quote.quote.id, { lifecycle_status: 'LOCKED' });
  await reprice(200)(shop.phones[0]!);
  await exchange(shop.phones);
  for (const { app } of shop.phones) {
    const sold = (await app.getQuoteDetail(quote.quote.id))!;
    expect(sold.lines).toMatchObject([{ quantity: 1, unit_price: 100 }]);
    expect(sold.quote).toMatchObject({ lifecycle_status: 'LOCKED', total_amount: 100 });
  }
});

test('a line that leaves in the moment in which the quote is sold stays nowhere', async () => {
  const [first] = shop.phones as [Phone];
  await revise(5)(first);
  const { httpTransport } = first.app;
  await first.app.runSyncCycle({
    push: (entry) => {
      if (entry.entity_type === 'QUOTE') {
        changeRecord(service.db, 'QUOTE', quote.quote.id, { lifecycle_status: 'LOCKED' });
      }
      return httpTransport.push(entry);
    },
  });
  await exchange(shop.phones);
  for (const { app } of shop.phones) {
    const sold = (await app.getQuoteDetail(quote.quote.id))!;
    expect(sold.lines).toMatchObject([{ quantity: 1, unit_price: 100 }]);
    expect(sold.quote).toMatchObject({ lifecycle_status: 'LOCKED', total_amount: 100 });
    await app.refreshSyncStatus();
    expect(app.getSyncStatus()).toMatchObject({ pending: 0, blocked: 0 });
  }
});

test('a quote opened while half its lines were there has its whole total once the others come', async () => {
  const [first, second] = shop.phones as [Phone, Phone];
  const written = await first.app.createQuote({
    businessId: shop.businessId,
    createdByUserId: userId,
    items: [1, 2, 3].map((quantity) => ({ article: { ...article, selling_price: 100 }, quantity })),
  });
  const { httpTransport } = first.app;
  let linesSent = 0;
  await first.app.runSyncCycle({
    push: async (entry) =>
      entry.entity_type === 'QUOTE_ITEM' && linesSent++ > 0
        ? { success: false, errorMessage: 'Connexion impossible.' }
        : httpTransport.push(entry),
  });
  await second.app.pullForUser(shop.businessId, userId);
  expect((await second.app.getQuoteDetail(written.quote.id))!.lines).toHaveLength(1);
  await exchange(shop.phones);
  for (const { app } of shop.phones) {
    const listed = await app.getQuotesByBusiness(shop.businessId);
    expect(listed.find(({ id }) => id === written.quote.id)!.total_amount).toBe(600);
  }
});
