import { useEffect, useState } from 'react';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { getArticlesForSale } from '@/services/catalogue/articles';
import { showAnswer } from '@/ui/showAnswer';
import {
  addToCart,
  type CartArticle,
  cartTotal,
  searchArticles,
  setQuantity,
  startCart,
  withoutEmptyLines,
} from './cart';

/** The cart of a sale, and the way to it: searching the catalogue or creating an article on the spot. */
export function useVente() {
  const navigation = useNavigation();
  const params = useParams<'Vente'>();
  const { userId, businessId, sourceMessageId } = params;
  const [cart, setCart] = useState(() => startCart(params));
  const [catalogue, setCatalogue] = useState<CartArticle[] | null>(null);
  const [mode, setMode] = useState<'cart' | 'search' | 'create'>('cart');
  const [query, setQuery] = useState('');

  useEffect(
    () => showAnswer(getArticlesForSale(businessId), setCatalogue, () => setCatalogue([])),
    [businessId],
  );

  const leaveMode = () => {
    setMode('cart');
    setQuery('');
  };
  useBackKey(mode === 'cart' ? null : leaveMode);

  const add = (article: CartArticle, quantity?: number) => {
    setCart((lines) => addToCart(lines, article, quantity));
    setMode('cart');
  };

  const sold = withoutEmptyLines(cart);
  const found = searchArticles(catalogue ?? [], query);
  return {
    mode,
    openSearch: () => setMode('search'),
    openCreation: () => setMode('create'),
    goBack: mode === 'cart' ? navigation.goBack : leaveMode,
    query,
    setQuery,
    catalogueIsEmpty: catalogue?.length === 0,
    found,
    /** Not said before the catalogue is read: the trader would create the article a second time. */
    foundNothing: catalogue !== null && query.trim() !== '' && found.length === 0,
    cart,
    total: cartTotal(cart),
    add,
    addCreated: (article: CartArticle, quantity: number) => {
      setCatalogue((articles) => [...(articles ?? []), article]);
      add(article, quantity);
    },
    changeQuantity: (position: number, quantity: number) =>
      setCart((lines) => withoutEmptyLines(setQuantity(lines, position, quantity))),
    typeQuantity: (position: number, quantity: number) =>
      setCart((lines) => setQuantity(lines, position, quantity)),
    canValidate: sold.length > 0,
    validate: () =>
      navigation.navigate('Payment', {
        userId,
        businessId,
        items: [...sold],
        totalAmount: cartTotal(cart),
        sourceMessageId,
      }),
  };
}

export type Vente = ReturnType<typeof useVente>;
