import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useRef, useState } from 'react';
import { getBoutiqueBySlug, getRecommendationCart, type PublicBoutiqueArticle } from '@/api/shop';
import type { BoutiqueParams } from '@/navigation/params/shop';
import { isSameData } from '@/services/sameData';
import {
  addPromotion,
  addToCart,
  type CartLine,
  recommendedCart,
  updateQuantity,
} from '@/services/shop/cart';
import { getBoutiqueCache, setBoutiqueCache } from './shopCache';

/** What the link that opened the shop asks for. */
type Wish = Pick<BoutiqueParams, 'promoArticleId' | 'promoPrice' | 'openDetailArticleId' | 'recToken'>;

/**
 * The shop as it was last read, with the buyer's cart and the article that they look at. It is read again whenever the
 * screen comes into view. What the buyer does meanwhile counts more than what the link that opened the shop asks for.
 */
export function useShop({ slug, promoArticleId, promoPrice, openDetailArticleId, recToken }: BoutiqueParams) {
  const [shop, setShop] = useState(() => getBoutiqueCache(slug));
  const [loading, setLoading] = useState(shop === null);
  const [notFound, setNotFound] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [cart, setCart] = useState<CartLine[]>([]);
  const [recommendedCartMode, setRecommendedCartMode] = useState(false);
  const [detailArticle, setDetailArticle] = useState<PublicBoutiqueArticle | null>(null);
  /** The article for which the buyer has come is no longer sold. */
  const [isWishGone, setWishGone] = useState(false);

  /** How often the buyer has changed the cart, and opened or closed an article. */
  const moves = useRef({ cart: 0, detail: 0 });
  /** How many loads have begun; the last one whose answer is shown; whether any was good. */
  const loads = useRef({ begun: 0, shown: 0, hadShop: false });

  const changeCart = (change: (cart: CartLine[]) => CartLine[]) => {
    moves.current.cart += 1;
    setWishGone(false);
    setCart(change);
  };
  const showArticle = (article: PublicBoutiqueArticle | null) => {
    moves.current.detail += 1;
    setWishGone(false);
    setDetailArticle(article);
  };

  const load = async ({ promoArticleId, promoPrice, openDetailArticleId, recToken }: Wish) => {
    loads.current.begun += 1;
    const turn = loads.current.begun;
    const before = { ...moves.current };
    const [answer, recommendation] = await Promise.all([
      getBoutiqueBySlug(slug),
      recToken ? getRecommendationCart(recToken) : null,
    ]);
    if (turn < loads.current.shown) return;
    loads.current.shown = turn;
    setLoading(false);
    if (!answer.data) {
      if (answer.notFound) setNotFound(true);
      return setError(answer.errorMessage ?? null);
    }

    const fresh = answer.data;
    const { articles } = fresh;
    setBoutiqueCache(slug, fresh);
    // Whoever only comes back finds the same shop, of which nothing needs to be drawn again.
    setShop((shown) => (shown && isSameData(shown, fresh) ? shown : fresh));
    setNotFound(false);
    setError(null);

    const mayFillCart = !loads.current.hadShop || moves.current.cart === before.cart;
    loads.current.hadShop = true;
    const find = (id: string | undefined) => articles.find((article) => article.id === id);
    const wishes = [promoArticleId, openDetailArticleId].filter(Boolean);
    setWishGone(wishes.some((id) => !find(id)));
    const promoted = find(promoArticleId);
    if (mayFillCart && promoted && Number.isFinite(promoPrice)) {
      setCart((lines) => addPromotion(lines, promoted, promoPrice!));
    }
    const recommended = recommendedCart(articles, recommendation?.items ?? []);
    // Of a link whose goods are gone, the buyer's own cart is left.
    if (mayFillCart && recommendation?.success && recommended.length > 0) {
      setRecommendedCartMode(true);
      setCart(recommended);
    }
    const wanted = find(openDetailArticleId);
    if (wanted && moves.current.detail === before.detail) setDetailArticle((open) => open ?? wanted);
  };

  // Held here and not by an effect event, with which nothing in this hook would stay the same between two renders.
  const latestLoad = useRef(load);
  useEffect(() => {
    latestLoad.current = load;
  });
  useFocusEffect(
    useCallback(() => {
      void latestLoad.current({ promoArticleId, promoPrice, openDetailArticleId, recToken });
    }, [promoArticleId, promoPrice, openDetailArticleId, recToken]),
  );

  return {
    business: shop?.business ?? null,
    articles: shop?.articles ?? NO_ARTICLES,
    loading,
    notFound,
    error,
    retry: () => {
      setLoading(true);
      setError(null);
      void load({ promoArticleId, promoPrice, openDetailArticleId, recToken });
    },
    cart,
    recommendedCartMode,
    addToCart: (article: PublicBoutiqueArticle) => changeCart((lines) => addToCart(lines, article)),
    updateQuantity: (articleId: string, quantity: number) =>
      changeCart((lines) => updateQuantity(lines, articleId, quantity)),
    emptyCart: () => changeCart(() => []),
    detailArticle,
    openArticle: showArticle,
    closeArticle: () => showArticle(null),
    isWishGone,
  };
}

const NO_ARTICLES: readonly PublicBoutiqueArticle[] = [];

export type Shop = ReturnType<typeof useShop>;
