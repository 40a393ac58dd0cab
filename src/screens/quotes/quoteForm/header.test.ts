/*
 * Checks which header fields are sent for an edited quote: the stored row is turned into form
 * fields, a few are overwritten, and the result is compared with the row.
 */
import type { QuoteRow } from '@/db/rows';
import { changedHeader, fieldsOf, type HeaderFields } from './header';

const opened = {
  ...{ customer_id: 'awa', customer_name: 'Awa', customer_phone: '+22890112233' },
  ...{ valid_until: null, comment: 'Livré', terms: null },
} as QuoteRow;

// Blank terms count as null, which is what is stored, so nothing is sent for them.
test.each<[string, Partial<HeaderFields>, object]>([
  ['nothing', { terms: ' ' }, {}],
  ['a comment that is emptied', { comment: '' }, { comment: null }],
  [
    'the number of the customer, who goes along',
    { customerPhone: '+1' },
    { customerId: 'awa', customerName: 'Awa', customerPhone: '+1' },
  ],
])('a form that changes %s', (_, changes, sent) => {
  expect(changedHeader(opened, { ...fieldsOf(opened), ...changes })).toEqual(sent);
});
