/*
 * Runs `checkTerms` through a table of typed terms and stored services, expecting either the
 * changes to write or the key of an error text. Here the startup deposit is part of the service
 * itself.
 */
import type { Article } from '@/services/catalogue/articles';
import { checkTerms } from './checkTerms';

const service = (stored: Partial<Article>) =>
  ({
    cancellation_refund_percentage: null,
    cancellation_delay_hours: null,
    service_duration_minutes: null,
    reservation_price: null,
    deposit_startup_enabled: 0,
    ...stored,
  }) as Article;
/**
 * No price is stored here, so the case that only touches the delay has to add one (900); otherwise
 * it would end in 'article.reservationPriceRequired'.
 */
const known = service({
  cancellation_refund_percentage: 50,
  cancellation_delay_hours: 12,
  service_duration_minutes: 45,
});
const untouched = { price: undefined, refund: undefined, delay: undefined, minutes: undefined };

// In the startup case the stored 45 minutes round to 0 days, are raised to 1 and come out as 1440,
// while 100 and 24 replace the stored 50 and 12.
test.each([
  ["blanks don't make it smaller", { price: '12 500' }, known, { ...untouched, price: 12_500 }],
  [
    'only what was touched',
    { delay: 6 },
    service({ ...known, reservation_price: 900 }),
    { ...untouched, delay: 6 },
  ],
  [
    'the usual duration the first time',
    { price: '500', refund: 80, delay: 24 },
    service({}),
    { price: 500, refund: 80, delay: 24, minutes: 30 },
  ],
  [
    'whole days with a startup deposit',
    { price: '500' },
    service({ ...known, deposit_startup_enabled: 1 }),
    { price: 500, refund: 100, delay: 24, minutes: 1440 },
  ],
  ['no price yet', { refund: 80, delay: 6 }, service({}), 'article.reservationPriceRequired'],
  ['no price', { price: ' ' }, known, 'article.reservationPriceRequired'],
  ['no number', { price: 'cher' }, known, 'article.reservationPriceInvalid'],
  ['no conditions yet', { price: '500', refund: 80 }, service({}), 'article.cancellationRulesRequired'],
])('%s', (_, typed, article, expected) => {
  expect(checkTerms(typed, article)).toEqual(expected);
});
