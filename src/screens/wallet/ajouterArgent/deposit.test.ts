import type { DepositCountry } from '@/api/wallet';
import { countryOf, numberToSend } from './deposit';

test.each<[string, DepositCountry, string, DepositCountry]>([
  ['01 97 00 00 00', 'BJ', '0197000000', 'BJ'],
  ['+229 01 97 00 00 00', 'BJ', '+2290197000000', 'BJ'],
  [' 90 00 00 00', 'TG', '+22890000000', 'TG'],
  ['228 90 00 00 00', 'TG', '+22890000000', 'TG'],
  ['00228 90 00 00 00', 'BJ', '+22890000000', 'TG'],
  ['+229 01 97 00 00 00', 'TG', '+2290197000000', 'BJ'],
  // Deposits don't come from Senegal: the service says so.
  ['+221 77 000 00 00', 'CI', '+221770000000', 'CI'],
  // Not typed to its end.
  ['+228 90 00 0', 'BJ', '+22890000', 'BJ'],
])('"%s" in %s is sent as %s, from %s', (typed, chosen, sent, from) => {
  expect([numberToSend(typed, chosen), countryOf(typed, chosen)]).toEqual([sent, from]);
});
