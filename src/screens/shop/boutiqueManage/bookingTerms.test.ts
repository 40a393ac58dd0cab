/*
 * Runs `checkTerms` through a table of cases: typed terms, a stored service and a startup flag go
 * in, and either the values to store or the key of an error text comes out.
 */
import type { Article } from '@/services/catalogue/articles';
import { checkTerms } from './bookingTerms';

/**
 * Begins with the three terms unset, so a case names only what its service has stored.
 */
const service = (stored: Partial<Article>) =>
  ({
    cancellation_refund_percentage: null,
    cancellation_delay_hours: null,
    service_duration_minutes: null,
    ...stored,
  }) as Article;
const known = service({
  cancellation_refund_percentage: 50,
  cancellation_delay_hours: 12,
  service_duration_minutes: 45,
});
/**
 * `toEqual` takes an undefined property and a missing one as equal; a term that did get a number
 * would still fail the case.
 */
const untouched = { refund: undefined, delay: undefined, minutes: undefined };

test.each([
  ["blanks don't make it smaller", { price: '12 500' }, known, false, { price: 12_500, ...untouched }],
  ['only what was touched', { price: '0', delay: 6 }, known, false, { price: 0, ...untouched, delay: 6 }],
  [
    'the usual duration the first time',
    { price: '500', refund: 80, delay: 24 },
    service({}),
    false,
    { price: 500, refund: 80, delay: 24, minutes: 30 },
  ],
  [
    'whole days with a startup deposit',
    { price: '500' },
    known,
    true,
    { price: 500, refund: 100, delay: 24, minutes: 1440 },
  ],
  ['no price', { price: ' ' }, known, false, 'article.reservationPriceRequired'],
  ['no number', { price: 'cher' }, known, false, 'article.reservationPriceInvalid'],
  [
    'no conditions yet',
    { price: '500', refund: 80 },
    service({}),
    false,
    'article.cancellationRulesRequired',
  ],
])('%s', (_, typed, article, startup, expected) => {
  expect(checkTerms(typed, article, startup)).toEqual(expected);
});
