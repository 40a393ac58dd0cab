import { currencyLabel, findCurrencies } from './CurrencySheet';

const codes = (search: string) => findCurrencies(search).map(({ code }) => code);

test('the popular currencies come first, then all others by code', () => {
  const first = ['USD', 'EUR', 'XOF', 'XAF', 'GBP', 'NGN', 'GHS', 'CAD', 'MAD', 'AED', 'AFN', 'ALL'];
  expect(codes('  ').slice(0, 12)).toEqual(first);
  expect(codes('')).toHaveLength(155);
});

test('a search finds codes and names, in the order of the list', () => {
  expect(codes('franc')).toEqual(['XOF', 'XAF', 'BIF', 'CDF', 'CHF', 'DJF', 'GNF', 'KMF', 'RWF', 'XPF']);
  expect(codes(' xof ')).toEqual(['XOF']);
  expect(codes('americain')).toEqual([]);
});

test('a code that is no longer listed names itself', () => {
  expect(currencyLabel('XOF', 'fr')).toBe('XOF — Franc CFA (Afrique de l’Ouest)');
  expect(currencyLabel('ZZZ', 'en')).toBe('ZZZ');
});
