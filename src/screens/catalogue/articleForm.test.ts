import { articleFromForm, canSaveArticle, emptyArticleForm, offeredUnit } from './articleForm';

test.each([
  [{ name: 'Riz', price: '1,5' }, true],
  [{ name: 'Riz', price: '0' }, false],
  [{ name: 'Riz', price: '-5' }, false],
  [{ name: 'Riz', price: 'cher' }, false],
  [{ name: '  ', price: '100' }, false],
])('%j can be saved: %j', (typed, answer) => {
  expect(canSaveArticle(typed)).toBe(answer);
});

test('a product keeps its colours, a service what it asks for', () => {
  const typed = {
    ...emptyArticleForm,
    name: ' Robe ',
    price: '8 000,5',
    description: ' ',
    colors: ['Rouge', 'Bleu'],
    requests: ['requiresGps'] as const,
  };
  expect(articleFromForm(typed)).toEqual({
    articleType: 'PRODUCT',
    name: 'Robe',
    sellingPrice: 8000.5,
    unitOfMeasure: 'UNIT',
    description: null,
    availableColors: 'Rouge, Bleu',
    availableSizes: null,
  });
  expect(articleFromForm({ ...typed, type: 'SERVICE' })).toEqual({
    articleType: 'SERVICE',
    name: 'Robe',
    sellingPrice: 8000.5,
    unitOfMeasure: 'UNIT',
    description: null,
    requiresGps: true,
  });
});

test('what is typed as a new unit, colour or size and not added yet is saved too', () => {
  const typed = { typedUnit: ' Rouleau ', typedColors: 'Rouge, Vert', typedSizes: ' ' };
  expect(articleFromForm({ ...emptyArticleForm, colors: ['Rouge'], ...typed })).toMatchObject({
    unitOfMeasure: 'Rouleau',
    availableColors: 'Rouge, Vert',
    availableSizes: null,
  });
});

test('a unit outside the choices gives way to the first one', () => {
  expect(offeredUnit('Kg', ['Unité', 'Kg'])).toBe('Kg');
  expect(offeredUnit('UNIT', ['Unité', 'Kg'])).toBe('Unité');
  expect(offeredUnit('UNIT', [])).toBe('');
});
