/*
 * Checks the hours at which the greeting changes and the cutting of titles.
 */
import { greetingAt, splitTitle } from './greeting';

test.each([
  [4, 'Evening'],
  [5, 'Morning'],
  [11, 'Morning'],
  [12, 'Afternoon'],
  [17, 'Afternoon'],
  [18, 'Evening'],
])('at %i o’clock it is %s', (hour, time) => {
  expect(greetingAt(hour)).toBe(`accueil.greeting${time}`);
});

// The skin tone stays with its emoji, and a single word gets no accent.
test.each([
  ['Bonne vente 🙏🏿', { title: 'Bonne ', accent: 'vente', suffix: '🙏🏿' }],
  ['Good sales today 🙏', { title: 'Good sales ', accent: 'today', suffix: '🙏' }],
  ['Bravo', { title: 'Bravo', suffix: undefined }],
])('cuts "%s"', (text, parts) => {
  expect(splitTitle(text)).toEqual(parts);
});
