import type { ArticleRow } from '@/db/rows';
import { canSaveEdit, changesOf, editOf } from './articleEdit';

const stored = {
  name: 'Robe',
  selling_price: 1500.5,
  description: null,
  low_stock_threshold: 3,
  unit_of_measure: 'UNIT',
  requires_gps: 0,
  available_colors: 'Rouge ,Bleu',
  available_sizes: null,
  category_id: 'c',
} as ArticleRow;

const opened = editOf(stored, 'fr');

test('only what was touched is written', () => {
  const product = { type: 'PRODUCT', tracked: true } as const;
  expect(changesOf({ ...opened, price: '1500,5 F' }, opened, product)).toEqual({});
  const typed = { price: '1.600', threshold: '2,5', colors: ['Bleu'], typedColors: 'Vert' };
  expect(changesOf({ ...opened, ...typed }, opened, product)).toEqual({
    availableColors: { added: ['Vert'], removed: ['Rouge'] },
    sellingPrice: 1600,
    lowStockThreshold: 2.5,
  });
});

test('what the form hides is not written', () => {
  const typed = { ...opened, threshold: '9', asksPosition: true };
  expect(changesOf(typed, opened, { type: 'PRODUCT', tracked: false })).not.toHaveProperty(
    'lowStockThreshold',
  );
  const service = changesOf(typed, opened, { type: 'SERVICE', tracked: false });
  expect(service).toMatchObject({ requiresGps: true });
  expect(service).not.toHaveProperty('availableColors');
});

test.each([
  [{ threshold: '' }, true, false],
  [{ threshold: 'peu' }, true, false],
  [{ threshold: '-1' }, true, false],
  [{ threshold: '2,5' }, true, true],
  [{ threshold: '' }, false, true],
  [{ price: '0' }, false, false],
  [{ name: ' ' }, false, false],
])('%j, under stock control: %j, can be saved: %j', (typed, tracked, answer) => {
  expect(canSaveEdit({ ...opened, ...typed }, tracked)).toBe(answer);
});
