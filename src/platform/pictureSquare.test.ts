/*
 * Checks the middle square and its scaled side: 800 − 601 leaves 199, whose half is rounded down
 * to 99, and 601 is not enlarged to 1024.
 */
import { squareInside } from './pictureSquare';

test.each([
  { width: 4000, height: 3000, square: { side: 3000, size: 1024, x: 500, y: 0 } },
  { width: 601, height: 800, square: { side: 601, size: 601, x: 0, y: 99 } },
])('the square of a picture of $width × $height', ({ square, ...picture }) => {
  expect(squareInside(picture)).toEqual(square);
});
