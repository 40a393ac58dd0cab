/*
 * Pins down how polled replies are merged with the list on screen, where a day heading appears,
 * what a search finds and how its hits are cut out of a text. The functions are pure, so each case
 * passes its input and compares the result. Where `toBe` is used on lists and records, it is
 * identity that counts: an unchanged reply must give back the same objects, or they would be drawn
 * again.
 */
import { aMessage } from '../../../../tests/support/messages';
import { cutAtOccurrences, dayAbove, findMatches, takeNews, withSent } from './messages';

describe('what a poll brings', () => {
  const shown = takeNews(null, [aMessage('1'), aMessage('2', { order_data: [] })]);

  test('without news, the list stays the same one', () => {
    expect(takeNews(shown, [aMessage('1'), aMessage('2', { order_data: [] })])).toBe(shown);
  });

  test('a message listed twice stands at its first place with its last content', () => {
    // A Map keeps the place of a key's first insertion while a later value replaces the earlier
    // one, so 1, 2, 1 (read) comes out as 1 (read), 2.
    const received = [aMessage('1'), aMessage('2', { order_data: [] }), aMessage('1', { is_read: true })];
    const next = takeNews(shown, received);
    expect(next.map(({ id, is_read }) => [id, is_read])).toEqual([
      ['1', true],
      ['2', false],
    ]);
    expect(next[1]).toBe(shown[1]);
  });

  test('a message sent here is there once', () => {
    const sent = withSent(shown, aMessage('3'));
    expect(withSent(sent, aMessage('3'))).toBe(sent);
    expect(takeNews(sent, [...shown, aMessage('3')])).toBe(sent);
  });
});

test.each([
  ['the first one', '2026-03-05T10:00:00Z', undefined, '5 mars 2026'],
  ['the same day', '2026-03-05T10:00:00Z', '2026-03-05T08:00:00Z', null],
  ['today', '2026-03-07T11:00:00Z', '2026-03-05T10:00:00Z', "Aujourd'hui"],
  ['yesterday', '2026-03-06T11:00:00Z', '2026-03-05T10:00:00Z', 'Hier'],
  ['no time', 'bientôt', undefined, null],
])('the day above a message: %s', (_case, sentAt, before, day) => {
  // The clock is passed in, so the labels don't depend on the day of the run.
  const now = new Date('2026-03-07T12:00:00Z').getTime();
  const above = before === undefined ? undefined : aMessage('0', { sent_at: before });
  expect(dayAbove(aMessage('1', { sent_at: sentAt }), above, now)).toBe(day);
});

test('a search finds whole and part words in any case, but not without their accents', () => {
  // The ids are the positions in the list: "été", trimmed and in lower case, is in 0 and within
  // "pété" in 2, but not in the unaccented 1.
  const messages = ['Été', 'ete', 'Le PÉTÉ', ''].map((content, at) => aMessage(`${at}`, { content }));
  expect(findMatches(messages, ' été ')).toEqual(['0', '2']);
  expect(findMatches(messages, '  ')).toEqual([]);
});

test.each([
  ['Riz, riz et RIZ', 'riz', '[Riz], [riz] et [RIZ]'],
  ['aaa', 'aa', '[aa]a'],
  ['Le riz', 'riz ', 'Le riz'],
  ['Le riz', '', 'Le riz'],
  ['', 'riz', ''],
])('"%s" searched for "%s" is marked as %s', (text, query, marked) => {
  // After a hit the search goes on behind it, so "aaa" has one "aa" at 0 and a plain "a" left. The
  // query isn't trimmed here, unlike in `findMatches`: "riz " finds nothing in "Le riz".
  const parts = cutAtOccurrences(text, query);
  expect(parts.map((part) => (part.isMarked ? `[${part.text}]` : part.text)).join('')).toBe(marked);
});
