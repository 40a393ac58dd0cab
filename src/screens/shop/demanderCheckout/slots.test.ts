import { isPast, isTaken, NOW, timesOf } from './slots';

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

test('past hours are offered for another day, not for today; now is today alone', () => {
  jest.useFakeTimers({ now: new Date(2027, 2, 12, 18, 10) });
  expect(timesOf(today)).toEqual([NOW, '18:30', '19:00', '19:30', '20:00', '20:30', '21:00']);
  expect(timesOf(new Date(2027, 2, 13))).toHaveLength(29);
  expect(timesOf(null)).toHaveLength(30);
  jest.useRealTimers();
});

test.each([
  ['08:59', true],
  ['09:00', false],
  ['10:00', false],
  ['10:01', true],
])('an hour from %s on, between two bookings: taken %s', (slot, taken) => {
  const blockedRanges = [{ start: '08:00', end: '09:00' }];
  const occupiedRanges = [{ start: '11:00', end: '12:00' }];
  expect(isTaken(slot, 60, { blockedRanges, occupiedRanges })).toBe(taken);
});
