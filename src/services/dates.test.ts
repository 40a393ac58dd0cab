import { formatDateTime, formatFullDay, formatMonthOfYear, formatRecent, noonOf } from './dates';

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

test.each([
  ['in Benin', '2027-03-11T23:00:00.000Z', '2027-03-12T22:59:59.999Z'],
  ['in Togo', '2027-03-12T00:00:00.000Z', '2027-03-12T23:59:59.999Z'],
  ['in Cape Verde', '2027-03-12T01:00:00.000Z', '2027-03-13T00:59:59.999Z'],
])('a day that was chosen %s is that day for who reads it elsewhere', (_, start, end) => {
  for (const timeZone of ['Africa/Porto-Novo', 'Africa/Lome', 'Atlantic/Cape_Verde']) {
    const day = new Intl.DateTimeFormat('fr-FR', { timeZone });
    expect([start, end].map((stored) => day.format(new Date(noonOf(stored))))).toEqual(
      Array(2).fill('12/03/2027'),
    );
  }
});

test.each(['2027-03-11T23:00:00.001Z', '2027-03-11T23:15:00.000Z', '2027-03-11T14:00:00.000Z', 'bientôt'])(
  '%s is no chosen day and stays',
  (moment) => {
    expect(noonOf(moment)).toBe(moment);
  },
);
