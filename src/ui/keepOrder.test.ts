import { keepOrder } from './keepOrder';

const rows = (text: string) => [...text].map((letter) => ({ id: letter.toLowerCase(), value: letter }));
const text = (list: { value: string }[]) => list.map(({ value }) => value).join('');

test.each([
  ['abc', 'CBA', 'ABC', 'known rows keep their order and take their new values'],
  ['abc', 'XCAB', 'XABC', 'a new row comes to its own place'],
  ['abc', 'CXA', 'AXC', 'a row that is gone leaves no gap'],
  ['', 'BA', 'BA', 'nothing was shown'],
  ['ab', 'AAB', 'AAB', 'rows without an id of their own stay as they were read'],
])('%s, then %s: %s', (shown, next, expected) => {
  expect(text(keepOrder(rows(next), rows(shown)))).toBe(expected);
  expect(text(keepOrder({ sales: rows(next) }, { sales: rows(shown) }).sales)).toBe(expected);
});
