/*
 * Checks that dial codes are found after outer spaces, and that unlisted codes, missing plus signs
 * and empty input give null.
 */
import { callingCodeFromPhoneNumber } from './countries';

test.each([
  ['+22997000000', '+229'],
  ['  +22997000000', '+229'],
  ['+2012345678', '+20'],
  ['+14155550100', '+1'],
  ['+23012345678', null],
  ['97000000', null],
  ['0022997000000', null],
  ['', null],
  [null, null],
])('%p begins with %p', (phoneNumber, dialCode) => {
  expect(callingCodeFromPhoneNumber(phoneNumber)).toBe(dialCode);
});
