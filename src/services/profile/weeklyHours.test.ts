/*
 * Checks how the four stored columns of opening hours become one week, and how an edited week is
 * written back. Columns go through resolveWeeklyHours, whose result the opening check and the
 * editor's starting week build on. Several tests feed what was written into the reader again, so
 * both directions have to agree on what counts as a time.
 */
import {
  findOpening,
  type HoursColumns,
  hasCardHours,
  hoursColumnsFromWeek,
  resolveWeeklyHours,
  seedEditorWeek,
  shortTime,
  todayDayIndex,
  withShownTimes,
} from './weeklyHours';

/**
 * Cuts a resolved week down to its mode and open days, in the order of the week.
 */
const openCodes = (...columns: Parameters<typeof resolveWeeklyHours>) => {
  const { mode, days } = resolveWeeklyHours(...columns);
  return [mode, days.filter((day) => day.open).map((day) => day.code)];
};
const monday = (day: object) => JSON.stringify({ MON: day });

// An object in the first column wins even when empty, and its days open only with a strict true
// and two valid times. Anything else falls back to the older columns. There the list is split at
// commas without trimming, so " TUE" matches no day, and "lundi" still makes a week, with every
// day closed.
test.each([
  ['{}', null, 'PER_DAY', []],
  [monday({ open: true, start: '7:05', end: '19:00' }), null, 'PER_DAY', ['MON']],
  [monday({ open: 1, start: '08:00', end: '19:00' }), null, 'PER_DAY', []],
  [monday({ open: true, start: '08:00', end: '24:00' }), null, 'PER_DAY', []],
  [monday({ open: true, start: '8h00', end: '19:00' }), null, 'PER_DAY', []],
  [monday({ open: true, start: '08:00' }), null, 'PER_DAY', []],
  ['{"mon":{"open":true,"start":"08:00","end":"19:00"}}', null, 'PER_DAY', []],
  ['[]', 'MON', 'PER_DAY', ['MON']],
  ['null', 'MON,,TUE', 'PER_DAY', ['MON', 'TUE']],
  ['not JSON', 'MON, TUE', 'PER_DAY', ['MON']],
  [null, 'lundi', 'PER_DAY', []],
  [null, null, 'SINGLE', []],
])('hours %s with the open days %s are %s: %s', (weekly, days, mode, open) => {
  expect(openCodes(weekly, '08:00', '18:00', days)).toEqual([mode, open]);
});

test('days without both times have none; the editor gives them the usual ones', () => {
  expect(openCodes(null, '09:00', '  ', 'MON,FRI')).toEqual(['DAYS_ONLY', ['MON', 'FRI']]);
  expect(hasCardHours(null, '09:00', null, 'MON,FRI')).toBe(false);
  expect(openCodes(null, null, null, null)).toEqual(['NONE', []]);
  // The resolved days carry no times here, so 09:00 comes from the opening column and 19:00 from
  // the editor's default.
  const week = seedEditorWeek(null, '09:00', null, 'MON,FRI');
  expect(week.FRI).toEqual({ open: true, start: '09:00', end: '19:00' });
  expect(week.TUE.open).toBe(false);
});

test('a week writes the older columns too', () => {
  const week = seedEditorWeek(null, null, null, null);
  const written = hoursColumnsFromWeek({
    ...week,
    MON: { open: true, start: '09:00', end: '17:00' },
    SAT: { open: true, start: '07:30', end: '20:00' },
  });
  // The earliest start and the latest end may come from different days. They are sorted as text,
  // which works because the hours have two digits.
  expect(written).toMatchObject({ openingTime: '07:30', closingTime: '20:00', openDays: 'MON,SAT' });
  expect(openCodes(written.weeklyHours, null, null, null)).toEqual(['PER_DAY', ['MON', 'SAT']]);
  expect(hoursColumnsFromWeek(week)).toMatchObject({ openingTime: null, closingTime: null, openDays: null });
});

test('an open day stays open when it ends at midnight or held an old text', () => {
  const week = seedEditorWeek(null, null, null, null);
  const shown = withShownTimes({
    ...week,
    MON: { open: true, start: '8h00', end: '20:00' },
    TUE: { open: true, start: '10:00', end: '23:59' },
  });
  // "8h00" can't be read as a time, so the start becomes the usual 480 minutes, 08:00, while the
  // valid end is kept.
  expect(shown.MON).toEqual({ open: true, start: '08:00', end: '20:00' });
  expect(openCodes(hoursColumnsFromWeek(shown).weeklyHours, null, null, null)[1]).toEqual(['MON', 'TUE']);
});

// The end is exclusive. With 19:00 to 08:00, 20:00 is minute 1200, past the start but not below
// 480, so the business counts as closed. Texts such as "8h00" give NaN, which fails both
// comparisons.
test.each([
  ['a range, at its start', [null, '08:00', '19:00', null], 8, 0, true],
  ['a range, at its end', [null, '08:00', '19:00', null], 19, 0, false],
  ['another day', [null, '08:00', '19:00', 'MON'], 12, 0, false],
  ['a day that ends before it starts', [null, '19:00', '08:00', 'SUN'], 20, 0, false],
  ['what is no time', [null, '8h00', '19h00', 'SUN'], 12, 0, false],
] as [string, HoursColumns, number, number, boolean][])(
  'open now: %s',
  (_, columns, hour, minute, expected) => {
    // Months count from 0, so this is 20 December 2026, a Sunday, which has index 6 in a week that
    // begins on Monday.
    const sunday = new Date(2026, 11, 20, hour, minute);
    expect(todayDayIndex(sunday)).toBe(6);
    expect(findOpening(resolveWeeklyHours(...columns), sunday).isOpen).toBe(expected);
  },
);

// Only one leading zero goes, so 00:45 keeps its hour as 0h45.
test('times are written short', () => {
  expect(['08:00', '08:30', '12:00', '00:45', null].map(shortTime)).toEqual([
    '8h',
    '8h30',
    '12h',
    '0h45',
    '',
  ]);
});
