import type { CartLine, VenteParams } from '@/navigation/params/sales';
import { roundQuantity } from '@/services/catalogue/stockLedger';
import { roundToCents, sumOf } from '@/services/sales/saleMoney';
import { isSameData } from '@/services/sameData';
import { matches } from '@/services/search';
import { readNumber } from '@/ui/readNumber';

export type { CartLine } from '@/navigation/params/sales';

/** What the sale needs to know of an article. */
export type CartArticle = CartLine['article'];

/** Lines in the order in which they were added. An order can name an article twice: lines go by their position. */
export type Cart = readonly CartLine[];

export function startCart({
  prefillArticle,
  prefillCartLines,
}: Pick<VenteParams, 'prefillArticle' | 'prefillCartLines'>): Cart {
  if (prefillCartLines?.length) return prefillCartLines;
  return prefillArticle ? [{ article: prefillArticle, quantity: 1 }] : [];
}

/** What was ordered keeps its agreed price, also when it was taken out of the cart in between. */
export function addToSale(cart: Cart, article: CartArticle, quantity = 1, ordered: Cart = []): Cart {
  const isOfArticle = (line: CartLine) => line.article.id === article.id;
  const position = cart.findIndex(isOfArticle);
  if (position < 0) return [...cart, { article, quantity, unitPrice: ordered.find(isOfArticle)?.unitPrice }];
  return setQuantity(cart, position, cart[position]!.quantity + quantity);
}

export const setQuantity = (cart: Cart, position: number, quantity: number): Cart =>
  cart.map((line, index) => (index === position ? { ...line, quantity: roundQuantity(quantity) } : line));

/** A line of nothing leaves the cart, but not while its quantity is being typed: "12" is emptied to become "5". */
export const withoutEmptyLines = (cart: Cart): Cart => cart.filter((line) => line.quantity > 0);

/** Whether the cart holds something that wasn't there when the sale was `opened`. */
export const hasOwnChoices = (cart: Cart, opened: Cart): boolean => {
  const choices = (lines: Cart) => lines.map(({ article, quantity }) => [article.id, quantity]);
  const sold = withoutEmptyLines(cart);
  return sold.length > 0 && !isSameData(choices(sold), choices(opened));
};

/** The whole number typed as a quantity; nothing, or less, counts as 0. */
export const readQuantity = (text: string): number => Math.max(Math.trunc(readNumber(text) ?? 0), 0);

/** The agreed price, or today's. */
export const unitPriceOf = ({ article, unitPrice = article.selling_price }: CartLine): number => unitPrice;

export const lineTotal = (line: CartLine): number => unitPriceOf(line) * line.quantity;

export const cartTotal = (cart: Cart): number => roundToCents(sumOf(cart.map(lineTotal)));

/** The articles whose name contains the text, in catalogue order. */
export const searchArticles = (articles: readonly CartArticle[], text: string): CartArticle[] =>
  articles.filter(({ name }) => matches(name, text));
