/*
 * Checks the quote services end to end: each test builds a quote through `createQuote`, changes it
 * through the services, and reads back lines, totals, supplier links or the sync queue. Where a
 * state would come from another phone or an earlier time, the test writes it with raw SQL, because
 * the services refuse or never produce it. Supplier offers come from a spy on the discovery
 * module. The database is emptied and a new shop made before each test, so counters, queue
 * contents and updates without a WHERE concern that test's rows alone.
 */
import * as discovery from '@/api/discovery';
import type { Database } from '@/db/connection';
import { reversalId } from '@/db/ids';
import type { QuoteItemRow } from '@/db/rows';
import { createArticle, getArticleById, updateArticle } from '@/services/catalogue/articles';
import { getSupplierLinksForQuoteItem } from '@/services/catalogue/supplierLinks';
import { settleQuoteLines } from '@/sync/quoteLines';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { linkQuoteToArticle, setQuoteVisibility, unlinkQuoteArticle } from './quoteLinks';
import { refreshQuoteLivePrices } from './quotePrices';
import {
  applyQuoteLineChanges,
  createQuote,
  duplicateQuote,
  editQuote,
  getActiveQuoteLines,
  getQuoteDetail,
  updateQuote,
} from './quotes';

/**
 * Filled again before each test, so helpers must read them when called, not when the file loads.
 * The services open the database themselves; raw statements on `db` work because both reach the
 * same one.
 */
let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

const article = (name: string, sellingPrice: number, articleType: 'PRODUCT' | 'SERVICE' = 'PRODUCT') =>
  createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType,
    name,
    sellingPrice,
  });

const supplier = { supplierBusinessId: 'wholesaler', supplierArticleId: 'cement' };

/**
 * Makes one line of quantity 1 per price, in the order given. Called without prices it hands over
 * an empty list, which `createQuote` must refuse.
 */
async function quoteOf(...prices: number[]) {
  const items = [];
  for (const price of prices) items.push({ article: await article(`à ${price}`, price), quantity: 1 });
  return createQuote({ businessId: shop.businessId, createdByUserId: shop.userId, items });
}

/**
 * Shows quantity before unit price, so a line of three at 100 reads `3 × 100`. Line order is kept,
 * which lets the tests check it as well.
 */
const amounts = (lines: { unit_price: number; quantity: number }[]) =>
  lines.map((line) => `${line.quantity} × ${line.unit_price}`);

// Each row holds the supplier's price, its currency and the total expected afterwards. The line
// starts at 4500, so that total means the offer was ignored: zero, null and negative prices don't
// count, nor does 7 in EUR. A numeric string does count, and a missing currency is taken like XAF.
test.each([
  [5000, undefined, 5000],
  ['5000', undefined, 5000],
  [0, undefined, 4500],
  [null, undefined, 4500],
  [-5, undefined, 4500],
  [5000, 'XAF', 5000],
  [7, 'EUR', 4500],
])('a supplier that asks %j %s leaves an open quote at %d', async (sellingPrice, currency, expected) => {
  // The casts let strings and null past the declared type, so the refresh meets values the type
  // alone would rule out.
  const offer = { found: true, sellingPrice: sellingPrice as number, currency, availability: null };
  const reply = { success: true, data: offer as discovery.SupplierArticleOffer };
  const asked = jest.spyOn(discovery, 'getSupplierArticleOffer').mockResolvedValue(reply);
  const cement = { type: 'RESOURCE' as const, resourceName: 'Ciment', unitPrice: 4500, quantity: 1 };
  const { quote } = await createQuote({
    ...{ businessId: shop.businessId, createdByUserId: shop.userId },
    items: [{ ...cement, suppliers: [supplier] }],
  });
  const { detail } = await refreshQuoteLivePrices(quote.id, shop.userId);
  // With one unit and no discount, the total equals the unit price the refresh left on the line.
  expect(detail.quote.total_amount).toBe(expected);
  asked.mockRestore();
});

test.each([
  { name: 'older than the line leaves its price', days: -1, expected: 4500 },
  { name: 'newer than the line sets its price', days: 1, expected: 5000 },
])('a supplier that can only be read from the copy on the phone: one $name', async ({ days, expected }) => {
  // The line is created moments later, so a full day either way puts the copy clearly before or
  // after it, however slowly the test runs.
  const cachedAt = new Date(Date.now() + days * 24 * 60 * 60_000).toISOString();
  const data = { found: true, sellingPrice: 5000, availability: null } as discovery.SupplierArticleOffer;
  // `offline` with `cachedAt` marks the answer as a stored copy. Its age then decides whether 5000
  // may replace 4500, whereas a live answer needs no such comparison.
  const asked = jest
    .spyOn(discovery, 'getSupplierArticleOffer')
    .mockResolvedValue({ success: true, offline: true, cachedAt, data });
  const { quote } = await createQuote({
    ...{ businessId: shop.businessId, createdByUserId: shop.userId },
    items: [
      { type: 'RESOURCE', resourceName: 'Ciment', unitPrice: 4500, quantity: 1, suppliers: [supplier] },
    ],
  });
  const { detail } = await refreshQuoteLivePrices(quote.id, shop.userId);
  expect(detail.quote.total_amount).toBe(expected);
  asked.mockRestore();
});

test('discounts count in full in the total, whatever their lines have left', async () => {
  const { quote, lines } = await createQuote({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    items: [
      { article: await article('Riz', 100), quantity: 1, discount: 150 },
      { type: 'RESOURCE', resourceName: 'Ciment', unitPrice: 100, quantity: 2, suppliers: [supplier] },
    ],
  });
  // Rice at 100 with a discount of 150 stops at 0 instead of going to -50; cement is 2 × 100 =
  // 200.
  expect(lines.map((line) => line.line_total)).toEqual([0, 200]);
  // The total is 300 - 150 = 150, not the 200 that the line totals add up to. Summing `line_total`
  // would lose the 50 of discount that the rice line couldn't absorb.
  expect(quote).toMatchObject({ subtotal: 300, discount_total: 150, total_amount: 150 });
  // The counter stands at 1 because this is the first quote in an emptied database.
  expect(quote.quote_number).toMatch(/^D-\d{4}-[\dA-F]{4}-000001$/);
  expect(await getSupplierLinksForQuoteItem(lines[1]!.id)).toHaveLength(1);
  await expect(quoteOf()).rejects.toThrow('Un devis doit contenir au moins une prestation.');
});

test('each change adds a row, keeps the price and takes the suppliers along', async () => {
  const { quote, lines } = await createQuote({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    items: [
      {
        type: 'RESOURCE',
        resourceName: 'Ciment',
        unitPrice: 100,
        quantity: 2,
        suppliers: [supplier, supplier],
      },
      { article: await article('Riz', 500), quantity: 1 },
    ],
  });
  const [cement, rice] = lines;
  // Clears what creating the quote queued, so that whatever is found below comes from the next
  // change alone.
  await db.run('DELETE FROM sync_queue');
  // Quantity and discount equal what the line already has, so no successor row is written, and
  // totals that still match cause no update of the quote either.
  await applyQuoteLineChanges(quote.id, shop.userId, [
    { type: 'REVISE', lineId: cement!.id, quantity: 2, discount: 0 },
  ]);
  expect(await db.all(`SELECT id FROM sync_queue WHERE entity_type <> 'AUDIT_LOG'`)).toEqual([]);

  const after = await applyQuoteLineChanges(quote.id, shop.userId, [
    { type: 'REVISE', lineId: cement!.id, quantity: 3, discount: 10 },
    { type: 'REMOVE', lineId: rice!.id },
  ]);
  // Cement gives 3 × 100 - 10 = 290, and the removed rice adds nothing.
  expect(after.quote.total_amount).toBe(290);
  expect(amounts(after.lines)).toEqual(['3 × 100']);
  // The links follow the line to its new row and are no longer found on the old one. The same
  // supplier was given twice, and both links arrive.
  expect(await getSupplierLinksForQuoteItem(cement!.id)).toEqual([]);
  expect(await getSupplierLinksForQuoteItem(after.lines[0]!.id)).toHaveLength(2);
});

test('an edit finds the line that got a new price and a discount since the form was opened', async () => {
  const { quote, lines } = await quoteOf(1000, 50);
  const lineId = lines[0]!.id;
  await updateArticle(lines[0]!.article_id!, { sellingPrice: 1200 }, shop.userId);
  // The new price is a new row, written later than the line of 50, so the re-priced line now comes
  // second.
  expect(amounts(await getActiveQuoteLines(quote.id))).toEqual(['1 × 50', '1 × 1200']);
  // `lineId` still names the first row, which has been superseded by now. The change must reach
  // the newest row of that chain, or it would bring back the price of 1000.
  await applyQuoteLineChanges(quote.id, shop.userId, [{ type: 'REVISE', lineId, discount: 150 }]);

  const edited = await editQuote(quote.id, shop.userId, {
    header: { customerName: 'Awa' },
    lines: [{ type: 'REVISE', lineId, quantity: 2 }],
    suppliers: [],
  });
  // The edit gives only a quantity, so the price of 1200 and the discount of 150 stay: 2 × 1200 -
  // 150 + 50 = 2300.
  expect(amounts(edited.lines)).toEqual(['1 × 50', '2 × 1200']);
  expect(edited.quote).toMatchObject({ customer_name: 'Awa', total_amount: 2300 });
});

test('an edit keeps what it leaves alone, and a copy says the same', async () => {
  const { quote } = await createQuote({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    items: [{ article: await article('Riz', 100), quantity: 1 }],
    customerName: 'Awa',
    customerPhone: '+22890112233',
    terms: 'Paiement à la livraison',
  });
  const header = { comment: 'Livraison samedi' };
  // Only the comment is given; `editQuote` lays it over the header as stored, so name, phone and
  // terms must survive.
  const edited = await editQuote(quote.id, shop.userId, { header, lines: [], suppliers: [] });
  const copy = await duplicateQuote(quote.id, shop.userId);
  const said = {
    customer_name: 'Awa',
    customer_phone: '+22890112233',
    terms: 'Paiement à la livraison',
    ...header,
  };
  expect([edited.quote, copy.quote]).toMatchObject([said, said]);
});

test('a frozen quote keeps its prices and refuses changes', async () => {
  const { quote, lines } = await quoteOf(1000);
  await db.run(`UPDATE quotes SET lifecycle_status = 'LOCKED'`);
  await updateArticle(lines[0]!.article_id!, { sellingPrice: 1200 }, shop.userId);
  // The article now sells at 1200, yet neither its update nor a refresh may touch the lines of a
  // locked quote.
  expect((await refreshQuoteLivePrices(quote.id, shop.userId)).updated).toBe(false);
  expect(amounts(await getActiveQuoteLines(quote.id))).toEqual(['1 × 1000']);
  const refusal = 'Un devis figé ne peut plus être modifié.';
  // Even an empty header is refused, because the state is checked before anything is written.
  await expect(updateQuote(quote.id, shop.userId, {})).rejects.toThrow(refusal);
  await expect(
    applyQuoteLineChanges(quote.id, shop.userId, [{ type: 'REMOVE', lineId: lines[0]!.id }]),
  ).rejects.toThrow(refusal);
  // The copy takes its prices from the quote's lines, so it totals 1000 although the article now
  // costs 1200.
  expect((await duplicateQuote(quote.id, shop.userId)).quote.total_amount).toBe(1000);
  // Of another phone, which didn't know yet.
  await db.run(
    `INSERT INTO quote_items SELECT 'late', quote_id, article_id, article_name, article_type, 5, unit_price,
    discount, 5000, created_at, NULL, 0 FROM quote_items WHERE id = ?`,
    [lines[0]!.id],
  );
  // The late row is active and worth 5 × 1000, which would bring the total to 6000. `writeTotals`
  // returns a locked quote untouched, so 1000 stands.
  expect((await getQuoteDetail(quote.id))!.quote.total_amount).toBe(1000);
});

test('stale totals are put right once, but not while the lines are still on their way', async () => {
  const { quote } = await quoteOf(0.1, 0.2);
  await db.run('UPDATE quotes SET total_amount = 7');
  await db.run('DELETE FROM sync_queue');
  // In floating point 0.1 + 0.2 gives 0.30000000000000004, so an exact 0.3 also shows that totals
  // are rounded.
  expect((await getQuoteDetail(quote.id))!.quote.total_amount).toBe(0.3);
  const { count } = (await db.first<{ count: number }>('SELECT count(*) AS count FROM sync_queue'))!;
  await getQuoteDetail(quote.id);
  // The first read queued its correction; the second finds matching totals and must add nothing,
  // or each opening of a quote would cause more sync traffic.
  expect(await db.all('SELECT id FROM sync_queue')).toHaveLength(count);
  await db.run('DELETE FROM quote_items');
  // Without a single row the lines count as not yet arrived, so the total stays at 0.3 instead of
  // dropping to 0.
  expect((await getQuoteDetail(quote.id))!.quote.total_amount).toBe(0.3);
});

test('a service stands with one open quote; without it, no deposit', async () => {
  const service = await article('Mariage', 50_000, 'SERVICE');
  const [first, second] = [await quoteOf(1), await quoteOf(2)];
  // A quote can be published only once it is linked to an article.
  await expect(setQuoteVisibility(first.quote.id, shop.userId, 'PUBLISHED')).rejects.toThrow(/relié/);
  await linkQuoteToArticle(first.quote.id, service.id, shop.userId);
  await setQuoteVisibility(first.quote.id, shop.userId, 'PUBLISHED');
  await expect(linkQuoteToArticle(second.quote.id, service.id, shop.userId)).rejects.toThrow(
    `Ce service est deja relie au devis ${first.quote.quote_number}. Deliez-le d'abord`,
  );
  // Set directly so that unlinking has something to undo: it must clear the link, make the quote
  // private and switch the service's deposit off together.
  await db.run('UPDATE articles SET deposit_startup_enabled = 1 WHERE id = ?', [service.id]);
  await unlinkQuoteArticle(first.quote.id, shop.userId);
  expect((await getQuoteDetail(first.quote.id))!.quote).toMatchObject({
    linked_article_id: null,
    visibility: 'PRIVATE',
  });
  expect((await getArticleById(service.id))!.deposit_startup_enabled).toBe(0);
});

describe('a line that two phones changed apart', () => {
  /** Rows as two phones write them: who supersedes whom, when, with which quantity and price. */
  const rows = (
    ...written: [id: string, after: string | null, second: number, quantity: number, more?: object][]
  ) =>
    written.map(([id, after, second, quantity, more]) => ({
      id,
      supersedes_item_id: after,
      created_at: `2026-01-01T00:00:0${second}.000Z`,
      quantity,
      ...more,
    }));

  // Each case gives the rows written and the id that must remain, or an empty string if the line
  // ends. `r` stands for the original row of 1 × 100. Time decides only between changes of equal
  // rank: in the second case `a` wins although `b` is newer. References outrank clocks: `c`
  // follows `a` and is kept, although its time is earlier than that of the row it replaces.
  test.each([
    ['a person before a new price', rows(['a', 'r', 1, 5], ['b', 'r', 2, 1]), 'a'],
    [
      'other suppliers before a new price',
      rows(['a', 'r', 1, 1], ['b', 'r', 2, 1, { unit_price: 200 }]),
      'a',
    ],
    ['another quantity before other suppliers', rows(['a', 'r', 1, 5], ['b', 'r', 2, 1]), 'a'],
    ['the newest of two people', rows(['a', 'r', 1, 5], ['b', 'r', 2, 6]), 'b'],
    [
      'the newest of two prices',
      rows(['a', 'r', 3, 1, { unit_price: 200 }], ['b', 'r', 2, 1, { unit_price: 300 }]),
      'a',
    ],
    [
      'what was built on a change before its time',
      rows(['a', 'r', 3, 5], ['b', 'r', 2, 6], ['c', 'a', 1, 5]),
      'c',
    ],
    ['a removal ends the line', rows(['a', 'r', 2, 1, { is_cancelled: 1 }], ['b', 'r', 1, 6]), ''],
  ])('%s', async (_, changes, kept) => {
    const { quote, lines } = await quoteOf(100);
    const root = lines[0]!.id;
    for (const change of changes) {
      // Starts from the real first line, so fields a case doesn't name, such as the quote and
      // article, stay valid. The flag is set back to a number because the services return it as
      // `false`.
      const row: QuoteItemRow = { ...lines[0]!, is_cancelled: 0, ...change };
      if (row.supersedes_item_id === 'r') row.supersedes_item_id = root;
      const names = Object.keys(row);
      await db.run(
        `INSERT INTO quote_items (${names.join(', ')}) VALUES (${names.map(() => '?').join(', ')})`,
        Object.values(row),
      );
    }
    // The second pass meets the rows written by the first and must change nothing, as settling can
    // run again on the same quote.
    for (let pull = 0; pull < 2; pull++)
      await db.transaction((tx) => settleQuoteLines(tx, [{ quote_id: quote.id }]));
    // Joining the ids also proves that no second branch is still active; no lines at all give the
    // empty string.
    expect((await getActiveQuoteLines(quote.id)).map(({ id }) => id).join()).toBe(kept);
    const closed = await db.all<QuoteItemRow>('SELECT * FROM quote_items WHERE is_cancelled = 1');
    // A row that closes a losing branch takes its id from the row it closes, so phones that settle
    // the same conflict apart arrive at the same id. `a` is left out because in the last case it
    // is the removal written by the test itself.
    for (const row of closed.filter(({ id }) => id !== 'a'))
      expect(row.id).toBe(reversalId(row.supersedes_item_id!));
  });
});
