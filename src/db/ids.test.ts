/*
 * Pins `idFor` to one literal result, so that a change to how it derives ids shows.
 */
import { idFor } from './ids';

test('the id for given texts is the same on every phone, whatever its version of the app', () => {
  expect(idFor('SALE_PAYMENT', 'a', 'bc')).toBe('491d67e9-ed72-5da3-a14c-ca60079b854c');
  // Run together, both would give the same text; the JSON array keeps the borders between texts.
  expect(idFor('SALE_PAYMENT', 'ab', 'c')).not.toBe(idFor('SALE_PAYMENT', 'a', 'bc'));
});
