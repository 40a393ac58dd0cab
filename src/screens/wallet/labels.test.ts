/*
 * Pins down how the wallet writes amounts, days and networks, and how it reads typed francs,
 * mostly as tables of input and expected result.
 */
import { dayLabel, formatFrancs, networkLabel, readFrancs } from './labels';

test.each([
  [undefined, '0 F'],
  [0.004, '0 F'],
  [12.5, '12,50 F'],
  [999.999, '1 000 F'],
  ['1500000', '1 500 000 F'],
])('%p is written %s', (amount, text) => {
  expect(formatFrancs(amount)).toBe(text);
});

test.each([
  ['2026-03-05T23:50:00', '2026-03-05T00:10:00', "Aujourd'hui", 'Today'],
  ['2026-03-04T23:50:00', '2026-03-05T00:10:00', 'Hier', 'Yesterday'],
  ['2025-03-05T12:00:00', '2026-03-05T12:00:00', '5 mars', '5 March'],
])('%s seen at %s', (moment, now, french, english) => {
  // A fixed present moment keeps the results independent of the day of the run. The second row is
  // only twenty minutes old yet counts as yesterday, since calendar days are compared, not elapsed
  // hours.
  const seenAt = new Date(now).getTime();
  expect(dayLabel(moment, false, seenAt)).toBe(french);
  expect(dayLabel(moment, true, seenAt)).toBe(english);
});

test.each([
  ['10 000', 10_000],
  ['1000,50', 1000],
  ['2.500', 2500],
  ['-500', 0],
  ['F', 0],
])('"%s" is %d whole francs', (typed, francs) => {
  expect(readFrancs(typed)).toBe(francs);
});

test('a network without a name of its own keeps its code', () => {
  expect([undefined, 'MOOV', 'CELTIIS'].map(networkLabel)).toEqual(['MTN MoMo', 'Moov Money', 'CELTIIS']);
});
