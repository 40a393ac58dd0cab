/*
 * Checks the French wording of journal entries, from the raw entry to the texts a user reads. Each
 * case gives a partial entry, `shown` completes it, runs it through the description and flattens
 * the result into a list of strings. The import is renamed because `describe` is also a global of
 * the test runner.
 */
import type { BalanceJournalEntry } from '@/api/wallet';
import { translate } from '@/i18n/translate';
import { describe as describeEntry } from './journal';

/**
 * Month 0 is January, and the parts are local time: the cases expect "5 janv, 14:03".
 */
const at = new Date(2026, 0, 5, 14, 3).toISOString();
/**
 * Three days earlier, for the payout that was tried more than once.
 */
const firstAt = new Date(2026, 0, 2, 9, 0).toISOString();

/** Title, line under it, amount, pill, what it was made of, note; spaces of any kind as plain ones. */
const shown = (entry: Partial<BalanceJournalEntry> & Pick<BalanceJournalEntry, 'kind'>) => {
  // The entry is spread last, so a case can replace the defaults, as the one with an unreadable
  // `at` does. Without an `amount` it counts as 0.
  const row = describeEntry({ id: 'a', filter: 'in', amount: 0, at, ...entry }, (key, params) =>
    translate('fr', key, params),
  );
  const details = row.rows.map(({ label, value }) => `${label} : ${value}`);
  const texts = [row.title, row.sub, row.amount, row.pill?.text, ...details, row.note];
  // Only undefined texts are dropped; an empty line under the title stays as ''. French number
  // formatting separates thousands with special spaces, which `\s` also matches, so "10 000,00"
  // can be typed with a plain one.
  return texts.filter((text) => text !== undefined).map((text) => text.replace(/\s/g, ' '));
};

// The spreads merely group fields and lines. In the first case 100 of 300 is 33,33 %, the rest
// 66,67 %, and 200 less 20 gives 180; its 24 hours left against a delay of 24 pin down that the
// limit itself is still in time. Where needs were bought, 10 000 − 6000 − 0 leaves 4000 spent. `as
// never` lets a kind outside the type through, to reach the fallback.
test.each<[string, Parameters<typeof shown>[0], string[]]>([
  [
    'a deposit of which a third went back',
    {
      ...{ kind: 'RESERVATION', trigger: 'CLIENT_CANCEL', subject: 'Kofi', gross: 300, clientAmount: 100 },
      ...{
        businessGross: 200,
        sorimoCommission: 20,
        sorimoRate: 0.1,
        amount: 180,
        hoursLeft: 24,
        delayHours: 24,
      },
    },
    [
      ...['Réservation annulée par le client', 'Kofi · 5 janv, 14:03', '+180', 'Acompte retenu : 300,00'],
      ...['Remboursé au client (33,33 %) : −100,00', 'Part du commerce (66,67 %) : 200,00'],
      ...['Commission SORIMO (10 % de 200,00) : −20,00', 'Crédité au solde : 180,00'],
      'Annulation plus de 24 h avant le rendez-vous.',
    ],
  ],
  [
    'money from the wallet, at a time that can’t be read',
    { kind: 'WALLET_TRANSFER_IN', amount: 500, at: 'hier' },
    ['Virement de mon porte-monnaie', '', '+500'],
  ],
  [
    'a deposit out of which the service’s needs were bought, and the rest went back',
    {
      ...{ kind: 'RESERVATION', trigger: 'CLIENT_CANCEL', gross: 10_000 },
      ...{ clientAmount: 6000, businessGross: 0 },
    },
    [
      ...['Réservation annulée par le client', '5 janv, 14:03', '0', 'Acompte retenu : 10 000,00'],
      ...['Remboursé au client (60 %) : −6 000,00', 'Dépensé chez vos fournisseurs : −4 000,00'],
      ...['Commission SORIMO : 0,00', 'Crédité au solde : 0,00'],
    ],
  ],
  [
    'a deposit of which each had a part',
    {
      ...{ kind: 'RESERVATION', trigger: 'CLIENT_CANCEL', gross: 10_000, amount: 4750 },
      ...{ clientAmount: 2000, businessGross: 5000, sorimoCommission: 250 },
    },
    [
      ...['Réservation annulée par le client', '5 janv, 14:03', '+4 750', 'Acompte retenu : 10 000,00'],
      ...['Remboursé au client (20 %) : −2 000,00', 'Dépensé chez vos fournisseurs : −3 000,00'],
      ...['Part du commerce (50 %) : 5 000,00', 'Commission SORIMO : −250,00', 'Crédité au solde : 4 750,00'],
    ],
  ],
  [
    'a deposit that went back whole',
    { kind: 'RESERVATION', trigger: 'BUSINESS_CANCEL', gross: 5000, clientAmount: 5000 },
    [
      ...['Réservation annulée par le commerce', '5 janv, 14:03', '0', 'Remboursement intégral'],
      ...['Acompte retenu : 5 000,00', 'Remboursé au client (100 %) : −5 000,00', 'Commission SORIMO : 0,00'],
      ...[
        'Crédité au solde : 0,00',
        'Annulation par le commerce : remboursement intégral, quel que soit le délai.',
      ],
    ],
  ],
  [
    'a sale',
    { kind: 'ONLINE_SALE', gross: 1000, sorimoCommission: 50, amount: 950 },
    [
      ...['Vente en ligne', '5 janv, 14:03', '+950', 'Montant de la vente : 1 000,00'],
      ...['Commission SORIMO : −50,00', 'Crédité au solde : 950,00'],
    ],
  ],
  [
    'payouts that failed on several days',
    { kind: 'PAYOUT_FAILED', attempts: 3, firstAt, amount: 12.5 },
    [
      ...['Reversement échoué', '3 tentatives · du 2 janv au 5 janv', '12,5', 'Argent conservé au solde'],
      "Le reversement n'a pas abouti. L'argent reste dans le solde.",
    ],
  ],
  [
    'change that went into the wallet of a customer',
    { kind: 'CHANGE_PAID', amount: 475, subject: 'Kofi' },
    ['Monnaie versée à un client', 'Kofi · 5 janv, 14:03', '−475'],
  ],
  [
    'a kind that the app does not know',
    { kind: 'TAX' as never, amount: 5 },
    ['Autre écriture', '5 janv, 14:03', '5'],
  ],
])('%s', (_, entry, texts) => {
  // Compares the whole list, so a missing, extra or misplaced row fails too. Icons and colour
  // kinds aren't part of it.
  expect(shown(entry)).toEqual(texts);
});
