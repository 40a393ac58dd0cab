import { isPast } from './slots';

const today = new Date(2027, 2, 12);
const yesterday = new Date(2027, 2, 11);

test.each([
  ['an hour later today', today, '10:30', false],
  ['the hour that begins now', today, '10:00', true],
  ['a later hour of yesterday', yesterday, '18:00', true],
  ['today without an hour', today, null, false],
  ['yesterday without an hour', yesterday, null, true],
])('at ten, %s', (_, day, slot, past) => {
  expect(isPast(day, slot, new Date(2027, 2, 12, 10))).toBe(past);
});
