import { formatDateTime, formatFullDay, formatMonthOfYear, formatRecent } from './dates';

const now = new Date(2026, 0, 12, 0, 5).getTime();

test.each([
  [new Date(2026, 0, 12, 0, 1), '00:01', '00:01'],
  [new Date(2026, 0, 12, 14, 5), '14:05', '14:05'],
  [new Date(2026, 0, 11, 23, 50), 'Hier', 'Yesterday'],
  [new Date(2026, 0, 6, 9), 'mar.', 'Tue'],
  [new Date(2026, 0, 5, 23), '5 janv.', '5 Jan'],
])('%s', (date, fr, en) => {
  expect(formatRecent(date.getTime(), 'fr', now)).toBe(fr);
  expect(formatRecent(date.getTime(), 'en', now)).toBe(en);
});

test.each([formatRecent, formatDateTime, formatMonthOfYear, formatFullDay])(
  'what is no time is not written',
  (write) => {
    for (const none of ['bientôt', '', Number.NaN, null as never]) expect(write(none, 'fr')).toBe('');
  },
);
