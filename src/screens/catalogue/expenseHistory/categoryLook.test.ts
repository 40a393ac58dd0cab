import { icons } from '@/ui/icons';
import { iconForCategory, toneForCategory } from './categoryLook';

test.each([
  ['d', 'orange', icons.box],
  ['b', 'red', icons.bolt],
  ['ab', 'blue', icons.truck],
  // Without the limit to 32 bits, the last digits of so long a number would be lost.
  ['b6f0c1de-5a77-4d02-9b5e-3d1f0a9c7e24', 'green', icons.cash],
  [null, 'amber', icons.alert],
])('category %s is %s', (id, tone, icon) => {
  expect([toneForCategory(id), iconForCategory(id)]).toEqual([tone, icon]);
});
