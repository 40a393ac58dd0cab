import { frontAfterSwipe, handSlot, offsetFromFront } from './supplierHandSlots';

test.each([
  [0, { x: -1, y: -14, rotate: -1, scale: 1.07, z: 100, opacity: 1 }],
  [1, { x: 78, y: 18, rotate: 11, scale: 0.93, z: 99, opacity: 0.92 }],
  [-2, { x: -94, y: 25, rotate: -15, scale: 0.87, z: 98, opacity: 0.78 }],
  [5, { x: 142, y: 46, rotate: 26, scale: 0.78, z: 95, opacity: 0.45 }],
])('the card %i away from the front', (offset, slot) => {
  const found = handSlot(offset);
  for (const [part, value] of Object.entries(slot)) expect(found[part as 'x']).toBeCloseTo(value);
});

test('cards lie on the side that is nearer to the front', () => {
  const offsets = (front: number, count: number) =>
    Array.from({ length: count }, (_, index) => offsetFromFront(index, front, count));
  expect(offsets(0, 4)).toEqual([0, 1, 2, -1]);
  expect(offsets(4, 5)).toEqual([1, 2, -2, -1, 0]);
  expect(offsets(0, 1)).toEqual([0]);
});

test.each([
  [-36, 4, 5, 0],
  [36, 0, 5, 4],
  [36, 4, 5, 3],
  [-35, 0, 5, null],
  [-200, 0, 1, null],
])('a swipe of %i from card %i of %i', (dx, front, count, next) => {
  expect(frontAfterSwipe(dx, front, count)).toBe(next);
});
