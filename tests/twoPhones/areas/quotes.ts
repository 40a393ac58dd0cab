import type { ArticleRow, QuoteItemRow, QuoteRow } from '@/db/rows';
import { activeLines, sameTotals, totalsOf } from '@/services/quotes/quoteLines';
import { type Area, type Deed, read } from '../area';
import { type Records, rowsIn } from '../serverRecords';

export const loadQuotes = () => ({
  ...(require('@/services/quotes/quotes') as typeof import('@/services/quotes/quotes')),
  ...(require('@/services/quotes/quotePrices') as typeof import('@/services/quotes/quotePrices')),
});

const write: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const articles = (await read<ArticleRow>(actor, 'articles')).slice(0, 3);
  if (articles.length === 0) return;
  await app.createQuote({
    businessId,
    createdByUserId: userId,
    items: articles.map((article) => ({ article, quantity: 1 + random.upTo(3) })),
  });
};

/** Few quotes, so that two phones work on the same one. */
const edit: Deed = async (actor, random) => {
  const { app, userId } = actor;
  const quote = random.pick((await read<QuoteRow>(actor, 'quotes')).slice(0, 3));
  const line = quote && random.pick(await app.getActiveQuoteLines(quote.id));
  if (!line) return;
  const change = random.chance(0.2)
    ? ({ type: 'REMOVE', lineId: line.id } as const)
    : ({
        type: 'REVISE',
        lineId: line.id,
        quantity: 1 + random.upTo(9),
        discount: 5 * random.upTo(2),
      } as const);
  await app.applyQuoteLineChanges(quote.id, userId, [change]);
};

const reprice: Deed = async (actor, random) => {
  const quote = random.pick((await read<QuoteRow>(actor, 'quotes')).slice(0, 3));
  if (quote) await actor.app.refreshQuoteLivePrices(quote.id, actor.userId);
};

/** Opening a quote puts right what phones that worked apart have left in its total. */
const openEach: Deed = async (actor) => {
  for (const quote of await read<QuoteRow>(actor, 'quotes')) {
    await actor.app.refreshQuoteLivePrices(quote.id, actor.userId);
  }
};

/** Each line counts once, or not at all, and the total is that of the lines. */
function findFaults(server: Records): string[] {
  const rows = rowsIn<QuoteItemRow>(server, 'QUOTE_ITEM');
  return rowsIn<QuoteRow>(server, 'QUOTE').flatMap((quote) => {
    const ofQuote = rows.filter((row) => row.quote_id === quote.id);
    const byId = new Map(ofQuote.map((row) => [row.id, row]));
    const first = (row: QuoteItemRow): QuoteItemRow =>
      row.supersedes_item_id ? first(byId.get(row.supersedes_item_id)!) : row;
    const lines = activeLines(ofQuote);
    return [
      ...(new Set(lines.map(first)).size === lines.length ? [] : [`quote ${quote.id} has a line twice`]),
      ...(sameTotals(quote, totalsOf(lines)) ? [] : [`quote ${quote.id} has a wrong total`]),
    ];
  });
}

export const quotes: Area = {
  findFaults,
  lastDeed: openEach,
  numbers: { QUOTE: 'quote_number' },
  shownBy: { QUOTE: 'TRANSACTIONS_VOIR_TOUTES' },
  deeds: {
    'write a quote': [1, write],
    'edit a quote': [3, edit],
    'bring a quote to today': [1, reprice],
  },
};
