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

test('a product saved untouched keeps its values', () => {
  expect(changesOf(editOf(stored), { type: 'PRODUCT', tracked: true })).toEqual({
    name: 'Robe',
    sellingPrice: 1500.5,
    description: null,
    unitOfMeasure: 'UNIT',
    lowStockThreshold: 3,
    availableColors: 'Rouge, Bleu',
    availableSizes: '',
    categoryId: 'c',
  });
});

test('what the form hides is not written', () => {
  const typed = { ...editOf(stored), threshold: '9', asksPosition: true };
  expect(changesOf(typed, { type: 'PRODUCT', tracked: false })).not.toHaveProperty('lowStockThreshold');
  const service = changesOf(typed, { type: 'SERVICE', tracked: false });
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
  expect(canSaveEdit({ ...editOf(stored), ...typed }, tracked)).toBe(answer);
});
