/*
 * Checks where the crop lands and how large it comes out, for a square and for a 4:3 shape.
 */
import { cropInside, type PictureShape } from './pictureCrop';

const square: PictureShape = { aspect: [1, 1], maxWidth: 1024 };
const wide: PictureShape = { aspect: [4, 3], maxWidth: 1200 };

// Each row gives the picture, the part as x, y, width and height, and the final size. For 601 ×
// 800, 199 rows are spare, and half of them, 99.5, is rounded down to 99.
test.each([
  ['a wide photo', square, [4000, 3000], [500, 0, 3000, 3000], [1024, 1024]],
  ['a small one stays small', square, [601, 800], [0, 99, 601, 601], [601, 601]],
  ['a good phone’s photo', wide, [4000, 3000], [0, 0, 4000, 3000], [1200, 900]],
  ['an upright photo', wide, [3000, 4000], [0, 875, 3000, 2250], [1200, 900]],
])('%s', (_, shape, [width, height], [x, y, partWidth, partHeight], [toWidth, toHeight]) => {
  expect(cropInside({ width: width!, height: height! }, shape)).toEqual({
    part: { x, y, width: partWidth, height: partHeight },
    size: { width: toWidth, height: toHeight },
  });
});
