/*
 * Checks that a radius is halved for the blur and divided by three, at least 2, for the elevation.
 */
import { clair, eco } from './palettes';
import { shadowStyle } from './shadow';

test.each([
  [16, 8, 5],
  [3, 1.5, 2],
  [30, 15, 10],
])('a shadow of radius %i blurs by %d and rises by %i', (radius, shadowRadius, elevation) => {
  const spec = { color: '#14231E', opacity: 0.1, radius, y: 2 };
  expect(shadowStyle(clair, spec)).toMatchObject({ shadowRadius, elevation });
  expect(shadowStyle(eco, spec)).toEqual({});
});
