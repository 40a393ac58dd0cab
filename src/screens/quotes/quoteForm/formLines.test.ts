/*
 * Checks the functions that add, count, price and compare the lines of a quote form, without a
 * screen or a database. Lines are built by hand from one article, and offers go in as a plain map,
 * so each expected amount can be worked out from the numbers in the test. The last test sets
 * stored lines against form lines, the way a save does.
 */
import type { QuoteLine } from '@/services/quotes/quotes';
import {
  addArticle,
  addResources,
  countedLines,
  discountShare,
  lineChanges,
  lineTotalOf,
  type Offers,
  type QuoteFormLine,
  setQuantity,
  supplierChanges,
  typeQuantity,
} from './formLines';

const rice = { id: 'rice', name: 'Riz', article_type: 'PRODUCT' as const, selling_price: 1000 };
/**
 * With no offers at hand a line falls back on the selling price of its article.
 */
const none: Offers = new Map();
/**
 * Unless a test says otherwise this is 3 × 1000 = 3000 before discount, the amount behind the
 * totals and shares below.
 */
const line = (fields: Partial<QuoteFormLine> = {}): QuoteFormLine => ({
  uiKey: 'rice',
  article: rice,
  quantity: 3,
  discount: '',
  ...fields,
});
const supplier = (supplierArticleId: string) => ({
  supplierBusinessId: 'b',
  supplierBusinessName: 'B',
  supplierArticleId,
  supplierArticleLabel: '',
});

test('an article tapped twice is one line; a line of which nothing is left goes', () => {
  const twice = addArticle(addArticle([], rice), rice);
  expect(twice).toMatchObject([{ uiKey: 'rice', quantity: 2 }]);
  expect(setQuantity(twice, 'rice', 0)).toEqual([]);
  // Typing zero keeps the line in the form, while setQuantity above drops it at once; countedLines
  // is what leaves it out.
  const emptied = typeQuantity(twice, 'rice', 0);
  expect([emptied.length, countedLines(emptied)]).toEqual([1, []]);
});

test.each([
  ['500', 2500, '16,67%'],
  ['12,5', 2987.5, '0,42%'],
  ['12 500', 0, '416,67%'],
  ['abc', 3000, null],
  ['-5', 3000, null],
])('a discount of %s leaves %d', (discount, total, share) => {
  // A discount of 500 gives 500 / 3000 = 16,67%. One of 12 500 is larger than the line: the total
  // stops at 0, but the share still tells 416,67%.
  expect([lineTotalOf(line({ discount }), none), discountShare(line({ discount }), none)]).toEqual([
    total,
    share,
  ]);
});

test('the first supplier that answers sets the price of a resource', () => {
  const [cement] = addResources(
    [],
    [{ resourceName: 'Ciment', quantity: 2, unitPrice: 100, suppliers: [supplier('s1'), supplier('s2')] }],
    () => 'key',
  );
  // Only the head of the supplier list is looked up, so an offer for s2 alone leaves 2 × 100 =
  // 200. An offer for s1 replaces the 100: 2 × 120 = 240.
  expect(lineTotalOf(cement!, new Map([['s2', { price: 50 }]]))).toBe(200);
  expect(lineTotalOf(cement!, new Map([['s1', { price: 120 }]]))).toBe(240);
});

test('only what differs is changed in the stored quote', () => {
  const stored = [
    { id: 'same', quantity: 3, discount: 10 },
    { id: 'changed', quantity: 1, discount: 10 },
    { id: 'gone', quantity: 1, discount: 0 },
  ] as QuoteLine[];
  const form = [
    line({ lineId: 'same', discount: '10' }),
    line({ lineId: 'changed', discount: '10', suppliers: [supplier('new'), supplier('kept')] }),
    line({ quantity: 1 }),
  ];
  // Changes to stored lines come first, in stored order, and additions last. The discount typed as
  // '10' equals the stored 10, so the revision names the quantity alone.
  const [revised, ...others] = lineChanges(stored, form, none);
  expect(revised).toEqual({ type: 'REVISE', lineId: 'changed', quantity: 3 });
  expect(others).toMatchObject([
    { type: 'REMOVE', lineId: 'gone' },
    { type: 'ADD', item: { quantity: 1 } },
  ]);
  // The supplier found on both sides is in neither list, and the form line without a lineId yields
  // no entry.
  const before = new Map([['changed', [supplier('kept'), supplier('old')]]]);
  expect(supplierChanges(before, form)).toMatchObject([
    {
      lineId: 'changed',
      removed: [{ supplierArticleId: 'old' }],
      added: [{ supplierArticleId: 'new' }],
    },
  ]);
});
