import { reversalId } from '@/db/ids';
import type { ArticleRow, QuoteItemRow, QuoteRow } from '@/db/rows';
import { roundToCents } from '@/services/sales/saleMoney';

// A line of a quote is never changed: each change adds a row that supersedes the one before. These rules say which
// rows count, alike on every phone.

export const lineTotal = ({
  unit_price,
  quantity,
  discount,
}: Pick<QuoteItemRow, 'unit_price' | 'quantity' | 'discount'>): number =>
  roundToCents(Math.max(unit_price * quantity - discount, 0));

export type QuoteTotals = Pick<QuoteRow, 'subtotal' | 'discount_total' | 'total_amount'>;

export function totalsOf(lines: Pick<QuoteItemRow, 'unit_price' | 'quantity' | 'discount'>[]): QuoteTotals {
  const subtotal = roundToCents(lines.reduce((sum, line) => sum + line.unit_price * line.quantity, 0));
  const discount_total = roundToCents(lines.reduce((sum, line) => sum + line.discount, 0));
  return { subtotal, discount_total, total_amount: roundToCents(Math.max(subtotal - discount_total, 0)) };
}

export const sameTotals = (one: QuoteTotals, other: QuoteTotals): boolean =>
  roundToCents(one.subtotal) === roundToCents(other.subtotal) &&
  roundToCents(one.discount_total) === roundToCents(other.discount_total) &&
  roundToCents(one.total_amount) === roundToCents(other.total_amount);

interface CommonInput {
  quantity: number;
  /** An amount. */
  discount?: number;
}

/** A line to be: one of the business's own articles, or something that suppliers of the network have. */
export type QuoteItemInput = CommonInput &
  (
    | {
        article: Pick<ArticleRow, 'id' | 'name' | 'article_type' | 'selling_price'>;
        unitPrice?: number;
      }
    | { type: 'RESOURCE'; resourceName: string; unitPrice: number }
  );

/** The first row of a line, but for its id, its quote and its time. */
export function firstRow(input: QuoteItemInput) {
  const described =
    'article' in input
      ? {
          article_id: input.article.id,
          article_name: input.article.name,
          article_type: input.article.article_type,
          unit_price: input.unitPrice ?? input.article.selling_price,
        }
      : {
          article_id: null,
          article_name: input.resourceName,
          article_type: 'RESOURCE' as const,
          unit_price: input.unitPrice,
        };
  const row = { ...described, quantity: input.quantity, discount: input.discount ?? 0 };
  return { ...row, line_total: lineTotal(row), supersedes_item_id: null, is_cancelled: 0 };
}

/** The rows that count, in the order given. */
export function activeLines(rows: QuoteItemRow[]): QuoteItemRow[] {
  const superseded = new Set(rows.map((row) => row.supersedes_item_id));
  return rows.filter((row) => !row.is_cancelled && !superseded.has(row.id));
}

/** Where a line begins: null when that row isn't on the phone. */
function rootOf(row: QuoteItemRow, byId: Map<string, QuoteItemRow>): QuoteItemRow | null {
  let first: QuoteItemRow | undefined = row;
  while (first?.supersedes_item_id) first = byId.get(first.supersedes_item_id);
  return first ?? null;
}

/** The row that counts of the line to which the given row belongs, however often it was changed since. */
export function currentRow(rows: QuoteItemRow[], rowId: string): QuoteItemRow | undefined {
  const byId = new Map(rows.map((row) => [row.id, row]));
  const named = byId.get(rowId);
  const root = named && rootOf(named, byId);
  if (!root) return undefined;
  return activeLines(rows).find((row) => rootOf(row, byId) === root);
}

/** A row that was added only to take another one out of the quote. */
const isClosing = (row: QuoteItemRow): boolean =>
  row.is_cancelled === 1 && row.supersedes_item_id !== null && row.id === reversalId(row.supersedes_item_id);

/**
 * What a row has changed, by how much it counts against others: what is sold, then from whom it comes, which leaves all
 * values as they were, then a new price, which nobody has chosen.
 */
function weightOf(row: QuoteItemRow, before: QuoteItemRow): number {
  if (row.is_cancelled || row.quantity !== before.quantity || row.discount !== before.discount) return 2;
  return row.unit_price === before.unit_price ? 1 : 0;
}

const isNewer = (row: QuoteItemRow, than: QuoteItemRow): boolean =>
  row.created_at === than.created_at ? row.id > than.id : row.created_at > than.created_at;

/**
 * Two phones that change or re-price a line apart each supersede the same row. Of the rows that then count, all but one
 * are surplus. What a person has changed stays before what was only re-priced, and the newest before older ones; what
 * was built on a change outweighs its time, as clocks differ.
 */
export function findSurplusLines(rows: QuoteItemRow[]): QuoteItemRow[] {
  const known = rows.filter((row) => !isClosing(row));
  const byId = new Map(known.map((row) => [row.id, row]));
  const successors = new Map<string | null, QuoteItemRow[]>();
  for (const row of known) {
    successors.set(row.supersedes_item_id, [...(successors.get(row.supersedes_item_id) ?? []), row]);
  }
  const descendantsOf = (row: QuoteItemRow): QuoteItemRow[] =>
    (successors.get(row.id) ?? []).flatMap((next) => [next, ...descendantsOf(next)]);
  const weigh = (row: QuoteItemRow): number => weightOf(row, byId.get(row.supersedes_item_id!)!);
  const strongest = (candidates: QuoteItemRow[]): QuoteItemRow | undefined =>
    candidates.reduce<QuoteItemRow | undefined>((best, row) => {
      const difference = best ? weigh(row) - weigh(best) : 1;
      return difference > 0 || (difference === 0 && isNewer(row, best!)) ? row : best;
    }, undefined);

  const surplus: QuoteItemRow[] = [];
  for (const root of known.filter((row) => row.supersedes_item_id === null)) {
    const line = descendantsOf(root);
    if (line.every((row) => successors.get(row.supersedes_item_id)!.length === 1)) continue;
    let kept = root;
    for (let next: QuoteItemRow | undefined = root; next; next = strongest(descendantsOf(kept))) kept = next;
    surplus.push(...activeLines(rows).filter((row) => row !== kept && line.includes(row)));
  }
  return surplus;
}
