import { whatsappLink } from './socialLinks';

test.each([
  ['+229 01 97 00 11 22', 'bj', '2290197001122'],
  ['00228 90-11-22-33', 'bj', '22890112233'],
  ['97 00 11 22', 'BJ', '2290197001122'],
  ['01 97 00 11 22', null, '2290197001122'],
  ['229 01 97 00 11 22', 'bj', '2290197001122'],
  ['90 11 22 33', 'tg', '22890112233'],
  ['07 07 12 34 56', 'ci', '2250707123456'],
  ['07 12 34 56', 'bf', '22607123456'],
  ['0803 123 4567', 'ng', '2348031234567'],
])('%s, typed by a business of %s, is the link to %s', (typed, country_code, number) => {
  expect(whatsappLink(typed, { country_code, phone_number: null })).toBe(`https://wa.me/${number}`);
});

test('without a country the business has that of its own number; an address stays as it was typed', () => {
  const business = { country_code: null, phone_number: '+22890000000' };
  expect(whatsappLink('90112233', business)).toBe('https://wa.me/22890112233');
  expect(whatsappLink(' wa.me/22890112233 ', business)).toBe('wa.me/22890112233');
});
