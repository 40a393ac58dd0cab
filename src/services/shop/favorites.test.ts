/*
 * Toggles marks, then reads them back from the tables or through the other two functions. Both
 * tests use the owner 'awa', so `emptyDatabase` runs before each.
 */
import { getDatabase } from '@/db/connection';
import { emptyDatabase } from '../../../tests/support/database';
import { getFavoriteIds, isFavorited, toggleFavorite } from './favorites';

beforeEach(emptyDatabase);

test('a mark that comes and goes stays one row, each time queued under its owner', async () => {
  const states = [];
  for (let tap = 0; tap < 3; tap++) states.push(await toggleFavorite('awa', 'USER', 'ARTICLE', 'rice'));
  expect(states).toEqual([true, false, true]);
  const db = await getDatabase();
  expect(await db.all('SELECT owner_id, status FROM favorites')).toEqual([
    { owner_id: 'awa', status: 'ACTIVE' },
  ]);
  // DISTINCT folds the entries of all taps into one row per owner: this checks whose they are, not
  // how many.
  const queued = await db.all(`SELECT DISTINCT business_id FROM sync_queue WHERE entity_type = 'FAVORITE'`);
  expect(queued).toEqual([{ business_id: 'awa' }]);
});

test('two quick taps cancel each other, and each owner has marks of their own', async () => {
  const tap = () => toggleFavorite('awa', 'USER', 'BUSINESS', 'shop');
  // Neither tap waits for the other. The second returns false only if its transaction finds the
  // row that the first has added.
  expect(await Promise.all([tap(), tap()])).toEqual([true, false]);
  await toggleFavorite('kofi', 'USER', 'BUSINESS', 'shop');
  expect(await isFavorited('awa', 'USER', 'BUSINESS', 'shop')).toBe(false);
  expect([...(await getFavoriteIds('kofi', 'USER'))]).toEqual(['shop']);
});
