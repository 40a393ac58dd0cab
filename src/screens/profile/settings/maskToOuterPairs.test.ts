import { maskToOuterPairs } from './maskToOuterPairs';

test.each([
  [null, ''],
  ['+229 61 23 45 67', '61 •• •• 67'],
  ['+33 6 12 34 56 78', '33 •• •• •• •• 8'],
  ['22912345', '22 •• •• 45'],
  ['123', '123'],
  ['12345', '12 •• 5'],
])('%s is shown as %s', (phone, shown) => {
  expect(maskToOuterPairs(phone)).toBe(shown);
});
