import { createShop, emptyDatabase } from '../../tests/support/database';
import { updateRow } from './writeRow';

test.each([
  ['2026-12-31T23:59:59.999Z', '2026-06-01T00:00:00.000Z', '2027-01-01T00:00:00.000Z'],
  ['2026-12-31T23:59:59.999Z', '2027-06-01T00:00:00.000Z', '2027-06-01T00:00:00.000Z'],
  ['2026-12-31 23:59:59', '2026-06-01T00:00:00.000Z', '2026-12-31T23:59:59.001Z'],
])('a row of %s changed at %s by the phone’s clock is of %s', async (stored, now, expected) => {
  const db = await emptyDatabase();
  const { businessId } = await createShop();
  await db.run('UPDATE businesses SET updated_at = ?', [stored]);
  await updateRow(db, 'businesses', businessId, { city: 'Lomé', updated_at: now });
  expect(await db.first('SELECT city, updated_at FROM businesses')).toEqual({
    city: 'Lomé',
    updated_at: expected,
  });
});
