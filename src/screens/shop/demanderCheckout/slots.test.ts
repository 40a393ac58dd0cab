import { slotsOf } from './slots';

test('past hours are offered for another day, not for today', () => {
  jest.useFakeTimers({ now: new Date(2027, 0, 20, 18, 10) });
  expect(slotsOf(new Date(2027, 0, 20))).toEqual(['18:30', '19:00', '19:30', '20:00', '20:30', '21:00']);
  expect(slotsOf(new Date(2027, 0, 21))).toHaveLength(29);
  expect(slotsOf(null)).toHaveLength(29);
  jest.useRealTimers();
});
