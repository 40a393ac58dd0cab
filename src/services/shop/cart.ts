import type { OrderLine } from '@/api/orders';
import type { PublicBoutiqueArticle, RecommendationCart } from '@/api/shop';
import type { BoughtLine } from './purchaseBooks';

/** The unit price is fixed when a line is made: it stands in the `selling_price` of its copy of the article. */
export interface CartLine {
  article: PublicBoutiqueArticle;
  quantity: number;
}

/** What the seller is sent, at the prices that the buyer has seen. */
export const orderLines = (cart: readonly CartLine[]): OrderLine[] =>
  cart.map(({ article, quantity }) => ({
    articleId: article.id,
    quantity,
    unitPrice: article.selling_price,
  }));

/** What goes into the books of a business that buys. */
export const boughtLines = (cart: readonly CartLine[]): BoughtLine[] =>
  cart.map(({ article, quantity }) => ({
    articleId: article.id,
    name: article.name,
    quantity,
    unitLabel: article.unit_of_measure,
    unitPrice: article.selling_price,
  }));

/** The price in a promotion, or null without one: what is no number, such as an empty text, is none. */
export function promoPriceOf({ promoPrice }: Pick<PublicBoutiqueArticle, 'promoPrice'>): number | null {
  const price = Number.parseFloat(promoPrice ?? '');
  return price === Number(promoPrice) ? price : null;
}

/** What an article costs now. */
export const priceOf = (article: PublicBoutiqueArticle): number =>
  promoPriceOf(article) ?? article.selling_price;

const lineAt = (article: PublicBoutiqueArticle, price: number, quantity = 1): CartLine => ({
  article: article.selling_price === price ? article : { ...article, selling_price: price },
  quantity,
});

/** One more unit. An article that is in the cart already keeps the price at which it came. */
export function addToCart(cart: readonly CartLine[], article: PublicBoutiqueArticle): CartLine[] {
  if (article.outOfStock === true) return [...cart];
  const quantity = cartQuantityFor(cart, article.id);
  return quantity > 0
    ? updateQuantity(cart, article.id, quantity + 1)
    : [...cart, lineAt(article, priceOf(article))];
}

/**
 * An article on offer joins the cart at the offer's price, unless it is there already. The shop may have lowered its own
 * price since; only a special sale may cost more.
 */
export function addPromotion(
  cart: readonly CartLine[],
  article: PublicBoutiqueArticle,
  offered: number,
): CartLine[] {
  if (cartQuantityFor(cart, article.id) > 0) return [...cart];
  const price =
    article.promoType === 'SPECIAL_SALE' ? offered : Math.min(offered, Number(article.selling_price));
  return [...cart, lineAt(article, price)];
}

/** A line without a quantity above 0 leaves the cart. */
export const updateQuantity = (cart: readonly CartLine[], articleId: string, quantity: number): CartLine[] =>
  cart
    .map((line) => (line.article.id === articleId ? { ...line, quantity } : line))
    .filter((line) => line.quantity > 0);

export const removeLine = (cart: readonly CartLine[], articleId: string): CartLine[] =>
  cart.filter((line) => line.article.id !== articleId);

export const cartQuantityFor = (cart: readonly CartLine[], articleId: string): number =>
  cart.find((line) => line.article.id === articleId)?.quantity ?? 0;

export const getCartCount = (cart: readonly CartLine[]): number =>
  cart.reduce((sum, { quantity }) => sum + quantity, 0);

export const lineTotal = ({ article, quantity }: CartLine): number => article.selling_price * quantity;

export const getCartTotal = (cart: readonly CartLine[]): number =>
  cart.reduce((sum, line) => sum + lineTotal(line), 0);

/** Somebody else's cart, at the prices of their link; what the shop no longer has is left out. */
export function recommendedCart(
  articles: readonly PublicBoutiqueArticle[],
  items: NonNullable<RecommendationCart['items']>,
): CartLine[] {
  const byId = new Map(articles.map((article) => [article.id, article]));
  return items.flatMap(({ articleId, unitPrice, quantity }) => {
    const article = byId.get(articleId);
    return article && quantity > 0 && Number.isFinite(quantity) ? [lineAt(article, unitPrice, quantity)] : [];
  });
}

/** Goods are ordered, services are asked for: each has a checkout of its own. */
export const splitCart = (cart: readonly CartLine[]) => ({
  productLines: cart.filter(({ article }) => article.article_type === 'PRODUCT'),
  serviceLines: cart.filter(({ article }) => article.article_type === 'SERVICE'),
});
