import { Linking } from 'react-native';
import { openDialler } from './dialler';

test.each([
  // Typed as at home, where a 0 comes first.
  ['+233 024 123 45 67', 'tel:+233241234567'],
  ['+23408031234567', 'tel:+2348031234567'],
  ['+2250708091011', 'tel:+2250708091011'],
  ['+2290190112233', 'tel:+2290190112233'],
  // From before numbers of Benin had ten digits, and a country.
  ['+22990112233', 'tel:+2290190112233'],
  ['90 11 22 33', 'tel:+2290190112233'],
])('%s is called as %s', async (stored, address) => {
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  await openDialler(stored);
  expect(open).toHaveBeenLastCalledWith(address);
});
