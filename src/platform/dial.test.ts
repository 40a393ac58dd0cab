import { toDialAddress } from './dial';

test.each([
  ['+228 90 11-22.33', 'tel:+22890112233'],
  ['90 11 22 33', 'tel:90112233'],
  ['*21*+22890112233#', 'tel:2122890112233'],
])('%s is dialled as %s', (phoneNumber, address) => {
  expect(toDialAddress(phoneNumber)).toBe(address);
});
