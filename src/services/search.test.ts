/*
 * Checks the text search, which disregards case, accents and outer blanks, and the phone search,
 * which compares digits across the spellings of a number. A blank query finds any text but no
 * phone number.
 */
import { matches, matchesPhone } from './search';

test.each([
  ['Pâte à pain', 'PATE A', true],
  ['Pate', 'pâte', true],
  ['Éponge', '  eponge ', true],
  ['Savon', '  ', true],
  ['Riz', 'rizière', false],
])('%s is found by "%s": %s', (text, query, found) => {
  expect(matches(text, query)).toBe(found);
});

// The digits have to be adjacent: 22890112233 holds 90 and 12, yet not 9012.
test.each([
  ['+2290190112233', '01 90 11', true],
  ['+22890112233', '+228 90', true],
  ['97 11 22 33', '9711', true],
  ['+22990112233', '01 90 11', true],
  ['+233244112233', '024 41', true],
  ['+22890112233', '90 12', false],
  ['+22890112233', 'Ama 2', false],
  ['+22890112233', ' ', false],
  [null, '90', false],
])('the number %s is found by "%s": %s', (phone, query, found) => {
  expect(matchesPhone(phone, query)).toBe(found);
});
