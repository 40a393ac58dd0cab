/*
 * Pins down which typed texts `readNumber` takes as a number and which give null.
 */
import { readNumber } from './readNumber';

test.each([
  ['1500', 1500],
  ['1 500', 1500],
  ['1 500,50', 1500.5],
  ['1,5', 1.5],
  ['12,5,3', 12.5],
  ['12 kg', 12],
  ['-3', -3],
  ['', null],
  ['  ', null],
  ['kg', null],
  ['Infinity', null],
])('%j reads as %j', (text, number) => {
  expect(readNumber(text)).toBe(number);
});
