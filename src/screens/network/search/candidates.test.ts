/*
 * Checks filtering, sorting and flattening on one small answer with two needs, in which `closed`
 * fits both. `ids` reduces an answer to one list of ids per need, recommendation first, so each
 * expectation shows order and promotion together.
 */
import type { SearchCandidate } from '@/api/discovery';
import { filterMultiNeedResult, flattenResult, type SearchFilters, sortMultiNeedResult } from './candidates';

const candidate = (businessId: string, fields: Partial<SearchCandidate> = {}): SearchCandidate => ({
  businessId,
  businessName: businessId,
  boutiqueSlug: null,
  distanceKm: 1,
  averageRating: 4.5,
  reviewCount: 3,
  seniorityDays: 1,
  finalScore: 1,
  reasons: [],
  ...fields,
});

/**
 * These three differ only in what the filters and orders look at; all have the same rating of 4.5.
 */
const closed = candidate('closed', { isOpenNow: false, businessType: 'Restaurant', distanceKm: 0.5 });
const soldOut = candidate('sold out', { stockQuantity: 0, reviewCount: 12 });
const unknown = candidate('unknown', { isOpenNow: null, distanceKm: 3 });
const answer = {
  results: [
    { need: 'riz', result: { recommendation: closed, alternatives: [soldOut, unknown] } },
    { need: 'sel', result: { recommendation: null, alternatives: [closed] } },
  ],
};
const NONE: SearchFilters = { openNowOnly: false, inStockOnly: false, businessType: null };
const ids = ({ results }: typeof answer | ReturnType<typeof filterMultiNeedResult>) =>
  results.map(({ result }) => [result.recommendation, ...result.alternatives].map((one) => one?.businessId));

// Unknown hours or stock pass. `[undefined]` is a need that has lost all its candidates: it stays,
// with null as its recommendation.
test.each([
  [{ openNowOnly: true }, [['sold out', 'unknown'], [undefined]]],
  [{ inStockOnly: true }, [['closed', 'unknown'], ['closed']]],
  [{ businessType: 'Restaurant' }, [['closed'], ['closed']]],
])('%j leaves %j', (filters, left) => {
  expect(ids(filterMultiNeedResult(answer, { ...NONE, ...filters }))).toEqual(left);
});

test('the first in the chosen order is recommended', () => {
  // With equal ratings the number of reviews decides, 12 before 3. The other two tie there as well
  // and keep their order, as sorting is stable.
  expect(ids(sortMultiNeedResult(answer, 'RATING'))[0]).toEqual(['sold out', 'closed', 'unknown']);
  expect(ids(sortMultiNeedResult(answer, 'DISTANCE'))[0]).toEqual(['closed', 'sold out', 'unknown']);
});

test('a figure may be a text; who has none is last', () => {
  // Compared as texts, '10' would come before '2.5'. The one without a distance starts as the
  // recommendation and has to give that up.
  const [text, none, far] = ['2.5', null, 10].map((distanceKm) =>
    candidate(String(distanceKm), { distanceKm } as Partial<SearchCandidate>),
  ) as [SearchCandidate, SearchCandidate, SearchCandidate];
  const found = { results: [{ need: '', result: { recommendation: none, alternatives: [far, text] } }] };
  expect(ids(sortMultiNeedResult(found, 'DISTANCE'))).toEqual([['2.5', '10', 'null']]);
});

test('a business that fits two needs is listed once, the one that searches never', () => {
  expect(flattenResult(answer, 'unknown').map(({ businessId }) => businessId)).toEqual([
    'closed',
    'sold out',
  ]);
});
