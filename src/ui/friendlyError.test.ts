import { friendlyError, NETWORK_ERROR_MESSAGE } from './friendlyError';

test.each([
  [new TypeError('Network request failed'), NETWORK_ERROR_MESSAGE],
  [new Error('connect ECONNREFUSED 127.0.0.1'), NETWORK_ERROR_MESSAGE],
  [new Error('Vente introuvable.'), 'Vente introuvable.'],
  [new Error(), ''],
  ['The request timed out', NETWORK_ERROR_MESSAGE],
])('%p is told as %p', (error, text) => {
  expect(friendlyError(error)).toBe(text);
});
