/*
 * Checks how addPage and groupByDay build up the history: appending after a cursor, keeping or
 * dropping entries on failure, and merging neighbouring entries of one day. Each step feeds the
 * state returned by the one before, as the screen does.
 */
import type { WalletEntry } from '@/api/wallet';
import { addPage, emptyHistory, groupByDay } from './history';

const entry = (id: string, date = '2026-03-05T12:00:00') => ({ id, date }) as WalletEntry;
const ids = ({ entries }: { entries: WalletEntry[] }) => entries.map(({ id }) => id).join('');

test('a further page follows the first one, and a failed one changes nothing', () => {
  const first = addPage(emptyHistory('all'), null, { entries: [entry('a')], nextBefore: 'a' });
  const failed = addPage(first, 'a', null);
  expect(failed).toMatchObject({ nextBefore: 'a', failed: true, busy: false });
  expect(ids(failed)).toBe('a');
  const second = addPage(failed, 'a', { entries: [entry('b')] });
  expect(second).toMatchObject({ nextBefore: null, failed: false });
  expect(ids(second)).toBe('ab');
});

test('when the first page of another filter fails, nothing of the old filter stays under it', () => {
  const all = addPage(emptyHistory('all'), null, { entries: [entry('a')], nextBefore: 'a' });
  // Recreates the state during a switch: filter is already "in" while entriesOf is still "all".
  // That mismatch is what makes addPage drop the old entries and their cursor.
  expect(addPage({ ...all, filter: 'in', busy: true }, null, null)).toMatchObject({
    entries: [],
    nextBefore: null,
    failed: true,
  });
});

test('a day goes on across pages', () => {
  const days = groupByDay([entry('a'), entry('b'), entry('c', '2026-03-04T12:00:00')], false);
  expect(days.map((day) => [day.label, ids(day)])).toEqual([
    ['5 mars', 'ab'],
    ['4 mars', 'c'],
  ]);
});
