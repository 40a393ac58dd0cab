/*
 * Checks the sentence that describeSync gives for a sync status, in French and in English.
 */
import { describeSync } from './SyncStatusBanner';

// The last three rows fix the order of the cases: a needed sign-in wins over being offline while
// work is pending, and goes unmentioned when nothing is.
test.each([
  [{ pending: 0, offline: false }, null, null],
  [{ pending: 1, offline: false }, 'Envoi de 1 opération…', 'Sending 1 operation…'],
  [
    { pending: 3, offline: true },
    "Hors connexion · 3 opérations en attente d'envoi",
    'Offline · 3 operations waiting to be sent',
  ],
  [
    { pending: 0, offline: true },
    'Hors connexion · votre travail est enregistré sur ce téléphone',
    'Offline · your work is saved on this phone',
  ],
  [
    { pending: 3, offline: false, needsSignIn: 'signedOut' as const },
    "Enregistré sur ce téléphone · connectez-vous pour l'envoyer",
    'Saved on this phone · sign in to send it',
  ],
  [
    { pending: 1, offline: true, needsSignIn: 'expired' as const },
    'Session expirée · reconnectez-vous pour envoyer votre travail',
    'Session expired · sign in again to send your work',
  ],
  [{ pending: 0, offline: false, needsSignIn: 'expired' as const }, null, null],
])('%j', (status, fr, en) => {
  // Compared as a pair, so one failure shows both languages.
  expect([describeSync(status, 'fr'), describeSync(status, 'en')]).toEqual([fr, en]);
});
