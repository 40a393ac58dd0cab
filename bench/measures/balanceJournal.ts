/*
 * Sets the way from a reply's text to the first described rows against parsing that text alone.
 * The reply is built once, outside the measured work, and both sides parse the same string, so the
 * difference is what filtering and describing cost.
 */
import type { BalanceJournal, BalanceJournalEntry } from '@/api/wallet';
import { translate } from '@/i18n/translate';
import { describe } from '@/screens/wallet/businessBalance/journal';
import type { MakeMeasure } from '../run';

const ENTRIES = 5_000;
/** As many as a phone shows before anybody scrolls. */
const FIRST_ROWS = 10;

const measure: MakeMeasure = () => {
  // The amount is the gross less the commission of 50: entry 0 has 1,000 and 950.
  const entry = (index: number): BalanceJournalEntry => ({
    id: `entry-${index}`,
    kind: 'ONLINE_SALE',
    filter: 'in',
    amount: 950 + index,
    gross: 1000 + index,
    subject: 'Koffi Adjovi',
    sorimoCommission: 50,
    sorimoRate: 0.05,
    at: new Date(1_770_000_000_000 + index * 60_000).toISOString(),
  });
  const escrow = { count: 0, total: 0, usableCount: 0, usableTotal: 0 };
  const reply = JSON.stringify({
    escrow,
    entries: Array.from({ length: ENTRIES }, (_, index) => entry(index)),
  });
  return {
    name: 'First rows of 5,000 entries, against parsing',
    app: async () => {
      const { entries } = JSON.parse(reply) as BalanceJournal;
      // Cutting the list before describing keeps the costly part at ten rows, however many entries
      // there are.
      return entries
        .filter(({ filter }) => filter === 'in')
        .slice(0, FIRST_ROWS)
        .map((one) => describe(one, (key, params) => translate('fr', key, params)));
    },
    bare: () => JSON.parse(reply),
  };
};

export default measure;
