/*
 * Fixes how phone numbers are spelled, checked for length, stored and printed, above all for
 * Benin, where 01 now precedes the older eight digits. Each table feeds literal strings to the
 * functions and compares whole results, so the order of spellings and of printed numbers counts
 * too. The tests share no state, and a new case needs only a new row.
 */
import {
  allBusinessPhones,
  formatPhoneWithCountryCode,
  inTodaysForm,
  isLongEnough,
  parseExtraPhones,
  spellingsOf,
} from './phoneNumbers';

// For +22901901122, taking off 01 leaves six digits where Benin needs eight, so no second spelling
// is offered.
test.each([
  ['+22990112233', '+2290190112233'],
  ['+2290190112233', '+22990112233'],
  ['+233241234567', '+2330241234567'],
  ['+23408031234567', '+2348031234567'],
  ['+231770123456', '+2310770123456'],
  ['+330612345678', '+33612345678'],
  // Unfinished, in today's form.
  ['+22901901122'],
  // Here the 0 belongs to the number.
  ['+2250708091011'],
  ['+22890112233'],
  ['0190112233'],
])('%s is also written %s', (given, ...others) => {
  expect(spellingsOf(given)).toEqual([given, ...others]);
});

test('new numbers take one form, whatever stands between their digits', () => {
  const typed = ['+229 90 11 22 33', '+2290190112233', '+233 (0)24 123 45 67', '+2250708091011'];
  const today = ['+2290190112233', '+2290190112233', '+233241234567', '+2250708091011'];
  expect(typed.map(inTodaysForm)).toEqual(today);
  // The text as typed comes last, after the forms without blanks, so that rows stored with blanks
  // are found too.
  expect(spellingsOf(typed[0]!)).toEqual(['+22990112233', today[0], typed[0]]);
});

// Seven digits after the code suffice for +220 and +238 alone: +2289011223 has seven and fails.
test.each([
  ['+2203012345', true],
  ['+2389912345', true],
  ['+220301234', false],
  ['+2289011223', false],
  ['+22890112233', true],
])('%s has enough digits: %s', (number, isWhole) => {
  expect(isLongEnough(number)).toBe(isWhole);
});

// 22912345678 has eleven digits but names Benin itself, so its last eight are kept and 01 is put
// before them.
test.each([
  ['12345678', '+2290112345678'],
  ['0112345678', '+2290112345678'],
  ['01 12 34 56 78', '+2290112345678'],
  ['22912345678', '+2290112345678'],
  ['0022912345678', '+2290112345678'],
  // Of a neighbour, without the "+": the last eight digits alone are somebody's in Benin.
  ['00228 90 11 22 33', '+22890112233'],
  ['(+228) 90 11 22 33', '+22890112233'],
  ['2250708091011', '+2250708091011'],
  [' +33 1 23 45 67 89 ', '+33 1 23 45 67 89'],
  ['12345', '+2290112345'],
  ['011234567890', '+229011234567890'],
  ['  ', ''],
  [null, ''],
])('%j is written %j', (stored, written) => {
  expect(formatPhoneWithCountryCode(stored)).toBe(written);
});

// In the second row the extra number prints just like the main one, so it appears once. In the
// third, the blank and the 5 are dropped.
test.each([
  ['12345678', null, '+229 01 12 34 56 78'],
  ['+2290112345678', '["01 12 34 56 78", "+33 6 12"]', '+229 01 12 34 56 78 / +33 6 12'],
  [null, '["", 5, "90112233"]', '+229 01 90 11 22 33'],
  [null, null, null],
])('the line of %j with %j is %j', (main, extra, line) => {
  expect(allBusinessPhones(main, extra)).toBe(line);
});

test.each([
  ['{"a":1}', []],
  ['not json', []],
  ['["1","2","3","4"]', ['1', '2', '3']],
])('of %j the numbers %j are kept', (json, kept) => {
  expect(parseExtraPhones(json)).toEqual(kept);
});
