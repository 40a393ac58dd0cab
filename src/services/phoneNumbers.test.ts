import { allBusinessPhones, formatPhoneWithCountryCode, parseExtraPhones } from './phoneNumbers';

test.each([
  ['12345678', '+2290112345678'],
  ['0112345678', '+2290112345678'],
  ['01 12 34 56 78', '+2290112345678'],
  ['22912345678', '+2290112345678'],
  ['0022912345678', '+2290112345678'],
  [' +33 1 23 45 67 89 ', '+33 1 23 45 67 89'],
  ['12345', '+2290112345'],
  ['011234567890', '+229011234567890'],
  ['  ', ''],
  [null, ''],
])('%j is written %j', (stored, written) => {
  expect(formatPhoneWithCountryCode(stored)).toBe(written);
});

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
