import { rateLabelOf, rateText, readRate, roundedPercent } from './rate';

test.each([
  ['12,5', 0.125],
  ['0.1', 0.001],
  ['5 %', 0.05],
  ['7', 0.07],
  ['0', null],
  ['-1', null],
  ['abc', null],
])('"%s" is read as %p', (typed, rate) => {
  expect(readRate(typed)).toBe(rate);
});

test.each([
  [0.07, '7', '7 %', 7],
  [0.125, '12.5', '12,5 %', 12.5],
  ['0.001', '0.1', '0,1 %', 0.1],
  [0.00145, '0.145', '0,1 %', 0.1],
  [0.0015, '0.15', '0,2 %', 0.2],
])('%p is edited as %s and shown as %s', (rate, text, label, percent) => {
  expect([rateText(rate), rateLabelOf(rate), roundedPercent(rate)]).toEqual([text, label, percent]);
});
