import { useEffect, useRef, useState } from 'react';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { getArticlesByBusiness } from '@/services/articles';
import {
  addToCart,
  type CartArticle,
  cartTotal,
  makeSearchable,
  type SearchableArticle,
  searchArticles,
  setQuantity,
  startCart,
} from './cart';

/** How far apart the two halves of a double tap can be, in milliseconds. */
const DOUBLE_TAP = 300;

/** The cart of a sale, and the way to it: searching the catalogue or creating an article on the spot. */
export function useVente() {
  const navigation = useNavigation();
  const params = useParams<'Vente'>();
  const { userId, businessId, sourceMessageId } = params;
  const [cart, setCart] = useState(() => startCart(params));
  const [catalogue, setCatalogue] = useState<SearchableArticle[] | null>(null);
  const [mode, setMode] = useState<'cart' | 'search' | 'create'>('cart');
  const [query, setQuery] = useState('');

  useEffect(() => {
    let outdated = false;
    const show = (articles: CartArticle[]) => {
      if (!outdated) setCatalogue(makeSearchable(articles));
    };
    getArticlesByBusiness(businessId).then(show, () => show([]));
    return () => {
      outdated = true;
    };
  }, [businessId]);

  const leaveMode = () => {
    setMode('cart');
    setQuery('');
  };
  useBackKey(mode === 'cart' ? null : leaveMode);

  /** When the cart last took the place of the articles. */
  const cartShownAt = useRef(0);

  const add = (article: CartArticle, quantity?: number) => {
    setCart((lines) => addToCart(lines, article, quantity));
    setMode('cart');
    cartShownAt.current = Date.now();
  };

  /** The second half of a double tap on an article falls on the cart: it must not take another line's goods away. */
  const changeQuantity = (position: number, quantity: number) => {
    if (Date.now() - cartShownAt.current < DOUBLE_TAP) return;
    setCart((lines) => setQuantity(lines, position, quantity));
  };

  return {
    mode,
    openSearch: () => setMode('search'),
    openCreation: () => setMode('create'),
    goBack: mode === 'cart' ? navigation.goBack : leaveMode,
    query,
    setQuery,
    catalogueIsEmpty: catalogue?.length === 0,
    found: searchArticles(catalogue ?? [], query),
    cart,
    total: cartTotal(cart),
    add,
    addCreated: (article: CartArticle, quantity: number) => {
      setCatalogue((articles) => [...(articles ?? []), ...makeSearchable([article])]);
      add(article, quantity);
    },
    changeQuantity,
    validate: () =>
      navigation.navigate('Payment', {
        userId,
        businessId,
        items: [...cart],
        totalAmount: cartTotal(cart),
        sourceMessageId,
      }),
  };
}

export type Vente = ReturnType<typeof useVente>;
