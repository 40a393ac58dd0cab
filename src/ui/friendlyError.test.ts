import { friendlyError } from './friendlyError';

const NO_CONNECTION = 'Connexion impossible. Vérifiez votre accès Internet et réessayez.';
const NO_ROOM = 'Le téléphone est plein. Libérez de la place, puis réessayez.';

test.each([
  [new TypeError('Network request failed'), NO_CONNECTION],
  [new Error('connect ECONNREFUSED 127.0.0.1'), NO_CONNECTION],
  [new Error('Vente introuvable.'), 'Vente introuvable.'],
  [new Error('Session expirée, reconnectez-vous.'), 'Session expirée, reconnectez-vous.'],
  [new Error(), ''],
  ['The request timed out', NO_CONNECTION],
  [new Error('database or disk is full'), NO_ROOM],
  [new Error('QuotaExceededError: No space available for this operation'), NO_ROOM],
  [
    new Error('Error code 10: disk I/O error'),
    expect.stringMatching(/^Le téléphone n'arrive pas .* de la place/),
  ],
])('%p is told as %p', (error, text) => {
  expect(friendlyError(error)).toEqual(text);
});
