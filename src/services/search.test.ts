import { matches } from './search';

test.each([
  ['Pâte à pain', 'PATE A', true],
  ['Pate', 'pâte', true],
  ['Éponge', '  eponge ', true],
  ['Savon', '  ', true],
  ['Riz', 'rizière', false],
])('%s is found by "%s": %s', (text, query, found) => {
  expect(matches(text, query)).toBe(found);
});
