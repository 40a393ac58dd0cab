import { createShop, emptyDatabase } from '../../tests/support/database';
import { updateRow } from './writeRow';

/** When a row counts as changed that was last changed at one time, and is now changed at another by this phone's clock. */
async function change(stored: string, now: string): Promise<string> {
  const db = await emptyDatabase();
  const { businessId } = await createShop();
  await db.run('UPDATE businesses SET updated_at = ?', [stored]);
  await updateRow(db, 'businesses', businessId, { city: 'Lomé', updated_at: now });
  const row = await db.first<Record<'city' | 'updated_at', string>>(
    'SELECT city, updated_at FROM businesses',
  );
  expect(row?.city).toBe('Lomé');
  return row!.updated_at;
}

test('a change counts from now', async () => {
  const now = '2027-06-01T00:00:00.000Z';
  expect(await change('2026-12-31T23:59:59.999Z', now)).toBe(now);
});

test.each([
  ['2026-12-31T23:59:59.999Z', '2027-01-01T00:00:00.000Z', '2027-01-01T00:00:00.998Z'],
  ['2026-12-31 23:59:59', '2026-12-31T23:59:59.001Z', '2026-12-31T23:59:59.999Z'],
])('a phone whose clock is behind changes a row of %s just after that', async (stored, earliest, latest) => {
  const changed = await change(stored, '2026-06-01T00:00:00.000Z');
  expect(changed >= earliest && changed <= latest).toBe(true);
});

test.each(['zzzz', '9999-12-31T23:59:59.999Z', '2099-12-31T23:59:59.999Z', '2026-99-99'])(
  'a row that was changed at %s can be changed again',
  async (stored) => {
    const now = '2026-06-01T00:00:00.000Z';
    expect(await change(stored, now)).toBe(now);
  },
);

test('two phones whose clocks are behind do not give their changes the same time', async () => {
  const changes = new Set<string>();
  for (let phone = 0; phone < 5; phone++) {
    changes.add(await change('2026-12-31T23:59:59.999Z', '2026-06-01T00:00:00.000Z'));
  }
  expect(changes.size).toBeGreaterThan(1);
});
