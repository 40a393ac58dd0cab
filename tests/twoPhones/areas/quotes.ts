import { reversalId } from '@/db/ids';
import type { ArticleRow, AuditLogRow, QuoteItemRow, QuoteRow } from '@/db/rows';
import { activeLines, sameTotals, totalsOf } from '@/services/quotes/quoteLines';
import type { QuoteDetail } from '@/services/quotes/quotes';
import { serviceTime } from '../../../local-service/clock';
import { neighbourId } from '../../../local-service/network/neighbourhood';
import { changeRecord, listRecords } from '../../../local-service/records';
import { type Area, type Deed, read } from '../area';
import { changedApart } from '../ownColumns';
import { type Records, rowsIn } from '../serverRecords';

/** With how many lines each quote was written. */
const writtenWith = new Map<string, number>();
const noteWritten = ({ quote, lines }: QuoteDetail) => writtenWith.set(quote.id, lines.length);

const write: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const articles = (await read<ArticleRow>(actor, 'articles')).slice(0, 3);
  if (articles.length === 0) return;
  noteWritten(
    await app.createQuote({
      businessId,
      createdByUserId: userId,
      items: articles.map((article) => ({ article, quantity: 1 + random.upTo(3) })),
    }),
  );
};

const SELLER = 'Grossiste Akossombo';
const GOODS = ['Riz parfumé 25 kg', 'Huile végétale 5 L', 'Sucre en poudre 50 kg'];

/** Something that the customer needs and suppliers have: whose price counts is the same everywhere. */
const addResource: Deed = async (actor, random) => {
  const { app, userId } = actor;
  const quote = random.pick((await read<QuoteRow>(actor, 'quotes')).slice(0, 3));
  // Nobody adds to a quote of which no line has come yet: it would be sold as that alone.
  if (!quote || (await app.getActiveQuoteLines(quote.id)).length === 0) return;
  const suppliers = GOODS.slice(random.upTo(GOODS.length)).map((good) => ({
    supplierBusinessId: neighbourId(SELLER),
    supplierBusinessName: SELLER,
    supplierArticleId: neighbourId(SELLER, good),
  }));
  const item = { type: 'RESOURCE', resourceName: 'Vivres', unitPrice: 1, quantity: 2 } as const;
  await app.applyQuoteLineChanges(quote.id, userId, [{ type: 'ADD', item, suppliers }]);
};

const copy: Deed = async (actor, random) => {
  const quote = random.pick((await read<QuoteRow>(actor, 'quotes')).slice(0, 3));
  if (quote) noteWritten(await actor.app.duplicateQuote(quote.id, actor.userId));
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
        ...(random.chance(0.5) ? { quantity: 1 + random.upTo(9) } : { discount: 5 * random.upTo(2) }),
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

const HEADER = {
  comment: 'comment',
  terms: 'terms',
  valid_until: 'validUntil',
} as const;

const headed = changedApart({
  type: 'QUOTE',
  list: (actor) => read(actor, 'quotes'),
  isFinal: (quote) => quote.lifecycle_status === 'LOCKED',
  columns: Object.fromEntries(
    Object.entries(HEADER).map(([column, field]) => [
      column,
      ({ app, userId }, quote: QuoteRow, value) =>
        app.editQuote(quote.id, userId, { header: { [field]: value }, lines: [], suppliers: [] }),
    ]),
  ),
});

/** Few quotes and services, so that two phones want the same service. */
const link: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const quote = random.pick((await read<QuoteRow>(actor, 'quotes')).slice(0, 4));
  if (quote?.linked_article_id && random.chance(0.5)) {
    if (random.chance(0.5)) await app.unlinkQuoteArticle(quote.id, userId);
    else await app.setQuoteVisibility(quote.id, userId, random.pick(['PRIVATE', 'PUBLISHED'] as const)!);
    return;
  }
  const services = await read<ArticleRow>(actor, 'articles', `article_type = 'SERVICE'`);
  const service = random.pick(services.slice(0, 2));
  if (!quote || !service) return;
  await app.linkQuoteToArticle(quote.id, service.id, userId);
  if (random.chance(0.5)) await app.setArticleDepositStartupEnabled(service.id, businessId, true);
};

/** What quotes were sold as. */
const sold = new Map<string, { quote: QuoteRow; lines: QuoteItemRow[] }>();

/** The service makes a sale of a quote that is whole there, and freezes it. */
const sellOne: Area['happens'] = (db, businessId, random) => {
  // With its clock set back, phones that were off would never hear of it.
  if (db.prepare('SELECT 1 FROM records WHERE received_at > ?').get(serviceTime())) return;
  const quote = random.pick(
    listRecords(db, 'QUOTE', businessId)
      .slice(0, 6)
      .filter((row) => row.lifecycle_status === 'OPEN'),
  );
  if (!quote) return;
  const rows = listRecords(db, 'QUOTE_ITEM', businessId).filter((row) => row.quote_id === quote.id);
  // Somebody may have brought the total in line with the lines that have come.
  const first = rows.filter((row) => row.created_at === quote.created_at);
  if (first.length !== writtenWith.get(quote.id)) return;
  const lines = activeLines(rows);
  const names = new Set(lines.map((line) => line.article_id));
  if (lines.length === 0 || names.size < lines.length || !sameTotals(quote, totalsOf(lines))) return;
  changeRecord(db, 'QUOTE', quote.id, { lifecycle_status: 'LOCKED' });
  sold.set(quote.id, { quote, lines });
};

/** A line that was written while somebody else sold the quote, with its suppliers. */
function wasDropped(type: string, id: string, server: Records): boolean {
  if (type !== 'QUOTE_ITEM' && type !== 'ARTICLE_SUPPLIER_LINK') return false;
  // What closes a line that came twice is written by the phones themselves.
  const written = rowsIn<AuditLogRow>(server, 'AUDIT_LOG').find((entry) =>
    [id, reversalId(id)].includes(entry.entity_id),
  );
  const { quote_id, quoteItemId, quote_item_id = quoteItemId } = JSON.parse(written?.new_data ?? '{}');
  return quote_item_id ? wasDropped('QUOTE_ITEM', quote_item_id, server) : sold.has(quote_id);
}

/** Whatever was changed meanwhile, a sold quote is what was sold. */
function findChangedSales(server: Records): string[] {
  const textOf = (quote: QuoteRow, lines: QuoteItemRow[]) =>
    JSON.stringify([
      quote.total_amount,
      ...Object.keys(HEADER).map((column) => quote[column as keyof typeof HEADER]),
      ...lines.map(({ id }) => id).sort(),
    ]);
  return rowsIn<QuoteRow>(server, 'QUOTE').flatMap((quote) => {
    const before = sold.get(quote.id);
    if (!before) return [];
    const lines = rowsIn<QuoteItemRow>(server, 'QUOTE_ITEM').filter((row) => row.quote_id === quote.id);
    const [then, now] = [textOf(before.quote, before.lines), textOf(quote, activeLines(lines))];
    return then === now ? [] : [`quote ${quote.id} was sold as ${then}, and is ${now}`];
  });
}

/** Each line counts once, or not at all, and the total is that of the lines. */
function findFaults(server: Records): string[] {
  const rows = rowsIn<QuoteItemRow>(server, 'QUOTE_ITEM');
  const faults = rowsIn<QuoteRow>(server, 'QUOTE').flatMap((quote) => {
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
  return [...faults, ...findChangedSales(server), ...headed.findFaults(server)];
}

export const quotes: Area = {
  findFaults,
  happens: sellOne,
  wasDropped,
  lastDeed: openEach,
  numbers: { QUOTE: 'quote_number' },
  shownBy: { QUOTE: 'TRANSACTIONS_VOIR_TOUTES' },
  deeds: {
    'write a quote': [1, write],
    'edit a quote': [3, edit],
    'add a resource to a quote': [1, addResource],
    'copy a quote': [1, copy],
    'head a quote': [2, headed.change],
    'bring a quote to today': [1, reprice],
    'link a quote to a service': [2, link],
  },
};
