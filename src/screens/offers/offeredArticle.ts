import type { Article } from '@/services/catalogue/articles';
import { roundToCents } from '@/services/sales/saleMoney';
import { readNumber } from '@/ui/readNumber';
import { readAmount } from '@/ui/typedAmounts';

// The rules by which an article joins a promotion or special sale.

/** How its price is typed: less by so many percent, less by an amount, or as it will be. */
export type DiscountKind = 'PERCENT' | 'AMOUNT' | 'NEW_PRICE';

export interface OfferEntry {
  article: Article;
  price: number;
  /** null: no limit. */
  quantity: number | null;
  quantityLabel: string;
}

/** The price in the offer, or null as long as none can be read. */
export function offerPrice(usual: number, kind: DiscountKind, typed: string): number | null {
  const value = kind === 'PERCENT' ? readNumber(typed) : readAmount(typed);
  if (value === null || value < 0) return null;
  if (kind === 'NEW_PRICE') return value;
  const price = roundToCents(kind === 'PERCENT' ? usual * (1 - value / 100) : usual - value);
  // Who types the new price while another way is chosen must not give the article away.
  return price > 0 ? price : null;
}

/** Whether the discount is as large as the price: then it is none, and something else was meant. */
export const leavesNothing = (usual: number, kind: DiscountKind, typed: string): boolean =>
  kind !== 'NEW_PRICE' && Boolean(readNumber(typed)) && offerPrice(usual, kind, typed) === null;

/** How many are offered: the stock of a product that is followed, else what was typed. */
export function offeredQuantity(stock: number | 'untracked' | null, typed: string | null): number | null {
  if (typeof stock === 'number') return Math.max(0, stock);
  const whole = Math.trunc(readNumber(typed ?? '') ?? 0);
  return whole > 0 ? whole : null;
}

/** An article that is added again replaces its entry. */
export const withEntry = (entries: readonly OfferEntry[], added: OfferEntry): OfferEntry[] =>
  entries.some(({ article }) => article.id === added.article.id)
    ? entries.map((entry) => (entry.article.id === added.article.id ? added : entry))
    : [...entries, added];
