import { isSameUnit } from './units';

test.each([
  ['UNIT', 'Unité', true],
  ['BAG', ' sac', true],
  ['Liter', 'LITER', true],
  ['Sac de 25 kg', 'sac de 25 Kg', true],
  ['Sac de 25 kg', 'Sac', false],
  ['BAG', 'KG', false],
  // In English the one reads "Packet", the other "Pack".
  ['PACK', 'LOT', false],
])('%s and %s are read as the same unit: %s', (one, other, same) => {
  expect(isSameUnit(one, other)).toBe(same);
});
