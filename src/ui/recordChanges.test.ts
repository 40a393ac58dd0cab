/*
 * Checks which differences `computeChanges` reports, and with what words.
 */
import { computeChanges } from './recordChanges';

test('tells each visible difference in words', () => {
  const entry = {
    previous_data: { name: 'Riz', selling_price: 500, unit: null, article_status: 'ACTIVE', color: 'Bleu' },
    new_data: { name: 'Riz', selling_price: 600, unit: 'KG', article_status: 'ARCHIVED', updated_at: 'x' },
  };
  // `article_status` and `updated_at` are hidden, and `color` is missing from the new data, so
  // neither gives a row. `unit` has no label and shows its own name.
  expect(computeChanges(entry, { selling_price: 'Prix' })).toEqual([
    { label: 'Prix', before: '500', after: '600' },
    { label: 'unit', before: '(vide)', after: 'KG' },
  ]);
  expect(computeChanges(entry, {}, ['unit', 'selling_price'])).toEqual([]);
  expect(computeChanges({ previous_data: null, new_data: entry.new_data })).toEqual([]);
});

test('an empty field that was missing before has not changed', () => {
  expect(computeChanges({ previous_data: {}, new_data: { unit: null } })).toEqual([]);
});
