/*
 * Checks where a business without coordinates searches from, with the phone's position mocked.
 */
import { findPosition } from '@/platform/position';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { getBusinessPlace } from './businessPlace';

jest.mock('@/platform/position', () => ({ findPosition: jest.fn() }));

test('a shop without a place searches around the phone, and waits only once for one that is lost', async () => {
  await emptyDatabase();
  const { businessId } = await createShop();
  const point = { latitude: 6.2, longitude: 1.16 };
  const search = jest.mocked(findPosition).mockResolvedValueOnce({ outcome: 'found', point });
  expect(await getBusinessPlace(businessId)).toEqual(point);
  search.mockResolvedValue({ outcome: 'missing' });
  // Three rounds, one for each letter. The first asks the phone and notes the failure; the next
  // two fall within `LOST_MS` and skip it, which makes two calls with the one above.
  for (const _ of 'riz') expect(await getBusinessPlace(businessId)).toEqual({ latitude: 0, longitude: 0 });
  expect(search).toHaveBeenCalledTimes(2);
});
