import type { DepositCountry } from '@/api/wallet';
import { numberToSend } from './deposit';

test.each<[string, DepositCountry, string]>([
  ['01 97 00 00 00', 'BJ', '0197000000'],
  [' 90 00 00 00', 'TG', '+22890000000'],
  ['+229 01 97 00 00 00', 'TG', '+2290197000000'],
])('"%s" in %s is sent as %s', (typed, country, sent) => {
  expect(numberToSend(typed, country)).toBe(sent);
});
