/*
 * Checks the search against the stored neighbourhood, as seen from the demo shop. The tests share
 * one database, and one of them closes the online shop of "Chez Maman Riz" for good, so a test
 * that needs it open must run before that one.
 */
import { openServiceDatabase } from '../database';
import { FAMILIES } from '../families';
import { changeRecord, createRecordTable } from '../records';
import { addNeighbourhood, DEMO_PLACE, neighbourId } from './neighbourhood';
import { type Search, search } from './search';

// At noon everybody is open.
jest.useFakeTimers({ now: new Date('2026-03-04T12:00:00Z') });

const db = openServiceDatabase();
createRecordTable(db);
// Tables come before the neighbourhood, whose accounts and records go into them.
for (const { createTables } of FAMILIES) createTables?.(db);
addNeighbourhood(db);

/**
 * Keeps the names only, the recommendation first. If nothing is found, the list is [undefined],
 * not empty.
 */
const find = (query: string, more: Partial<Search> = {}) =>
  search(db, { ...DEMO_PLACE, query, ...more }).results.map(({ need, result }) => [
    need,
    [result.recommendation, ...result.alternatives].map((candidate) => candidate?.businessName),
  ]);

test('each need in a few words finds who has it nearby', () => {
  // The scores are about 14.7, 14.6 and 11.7: the first two are certified, which weighs more than
  // the shorter way to the third.
  expect(find('du riz, un plombier')).toEqual([
    ['du riz', ['Grossiste Akossombo', 'Maquis La Terrasse', 'Chez Maman Riz']],
    ['un plombier', ['Plomberie Express']],
  ]);
});

// Tsévié is some 40 km away, beyond the usual 10 but within 50. Kara is farther, yet its number
// starts with +228, unlike that of the phone shop in Cotonou.
test.each([
  ['tomates', {}, undefined],
  ['tomates', { radiusKm: 50 }, 'Marché frais de Tsévié'],
  ['karite', { radiusKm: 50 }, undefined],
  ['karite', { scope: 'COUNTRY', callingCode: '+228' }, 'Karité du Nord'],
  ['iphone', { scope: 'COUNTRY', callingCode: '+228' }, undefined],
  ['iphone', { scope: 'WHOLE_NETWORK' }, 'Ganhi Téléphones'],
] as const)('%s within %j: %s', (query, scope, name) => {
  expect(find(query, scope)).toEqual([[query, [name]]]);
});

test('a mistyped word gets a better one, in the whole of what was typed', () => {
  const [found] = search(db, { ...DEMO_PLACE, query: 'du foufu, un plombier' }).results;
  // "foufu" is one letter away from "Foufou"; the plumber stays in the corrected text.
  expect(found?.result).toMatchObject({ recommendation: null, didYouMean: 'du Foufou, un plombier' });
});

test('who closes the online shop is found by name alone', () => {
  changeRecord(db, 'BUSINESS', neighbourId('Chez Maman Riz'), { boutique_active: 0 });
  const [found] = search(db, { ...DEMO_PLACE, query: 'maman riz' }).results;
  expect(found?.result.recommendation).toMatchObject({ boutiqueSlug: null, matchedArticleId: null });
  expect(find('haricot')).toEqual([['haricot', [undefined]]]);
});

test.each([
  ['one long word', 'x'.repeat(100_000)],
  ['blanks', `riz${' '.repeat(100_000)}x`],
  ['thousands of needs', 'fo,'.repeat(33_000)],
])('%s as long as a request is cut, and holds nobody up', (_, query) => {
  const { results } = search(db, { ...DEMO_PLACE, query, scope: 'WHOLE_NETWORK' });
  // join puts a comma back between needs: 167 times "fo" with 166 commas is exactly 500.
  expect(results.map(({ need }) => need).join().length).toBeLessThanOrEqual(500);
});
