import { useDeferredValue, useEffect, useState } from 'react';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useNextScreen } from '@/navigation/useNextScreen';
import { getArticlesForSale } from '@/services/catalogue/articles';
import { rehearseSale } from '@/services/sales/sales';
import { keepPlaces } from '@/ui/keepOrder';
import { showAnswer } from '@/ui/showAnswer';
import { useAfterPull } from '@/ui/useAfterPull';
import {
  addToSale,
  type CartArticle,
  cartTotal,
  hasOwnChoices,
  searchArticles,
  setQuantity,
  startCart,
  withoutEmptyLines,
} from './cart';
import { getArticlesAhead, isWholeCatalogue, readFirstArticles } from './firstArticles';

const loadNext = () => require('@/screens/sales/payment/PaymentScreen');

interface Catalogue {
  articles: readonly CartArticle[];
  /** Not before all is read: what isn't found yet, the trader would create a second time. */
  isWhole: boolean;
}

/** Known ones stay where they stand: a finger may be on its way to one. */
const showing =
  (articles: CartArticle[], isWhole = true) =>
  (shown: Catalogue): Catalogue => ({ articles: keepPlaces(articles, shown.articles), isWhole });

/** The articles on sale, newest first: in a full shop the first ones stand while the others are still read. */
function useCatalogue(businessId: string) {
  const [ahead] = useState(() => getArticlesAhead(businessId));
  const [catalogue, setCatalogue] = useState<Catalogue>({ articles: ahead?.articles ?? [], isWhole: false });
  useEffect(() => {
    // Those that were ready are read once more: a pull that still runs may have changed a price since.
    let drop = showAnswer(
      ahead?.reading ?? readFirstArticles(businessId),
      (first) => {
        const isWhole = isWholeCatalogue(first);
        setCatalogue(showing(first, isWhole));
        if (isWhole) return;
        drop = showAnswer(getArticlesForSale(businessId), (all) => setCatalogue(showing(all)));
      },
      () => setCatalogue((shown) => ({ ...shown, isWhole: true })),
    );
    return () => drop();
  }, [businessId, ahead]);
  useAfterPull(async () => {
    const articles = await getArticlesForSale(businessId);
    setCatalogue(showing(articles));
  });
  const addArticle = (article: CartArticle) =>
    setCatalogue(({ articles, isWhole }) => ({ articles: [...articles, article], isWhole }));
  return { ...catalogue, addArticle };
}

/** Makes the phone ready to record the sale, while the trader looks for what is sold. */
function useRehearsal(businessId: string, userId: string, article: CartArticle | undefined): void {
  useEffect(() => {
    if (!article) return;
    const encaissements = [{ amount: article.selling_price, method: 'CASH' as const }];
    const items = [{ article, quantity: 1 }];
    rehearseSale({ businessId, createdByUserId: userId, items, encaissements }).catch(() => {});
  }, [businessId, userId, article]);
}

/** The cart of a sale, and the way to it: searching the catalogue or creating an article on the spot. */
export function useVente() {
  const navigation = useNavigation();
  const params = useParams<'Vente'>();
  const { userId, businessId, sourceMessageId, paidOnline } = params;
  const [opened] = useState(() => startCart(params));
  const [cart, setCart] = useState(opened);
  const { articles, isWhole, addArticle } = useCatalogue(businessId);
  useRehearsal(businessId, userId, isWhole ? articles[0] : undefined);
  useNextScreen(loadNext, isWhole);
  const [mode, setMode] = useState<'cart' | 'search' | 'create'>('cart');
  const [query, setQuery] = useState('');
  // The letter stands first, what it finds is drawn after it.
  const searched = useDeferredValue(query);

  const leaveMode = () => {
    setMode('cart');
    setQuery('');
  };
  useBackKey(mode === 'cart' ? null : leaveMode);

  const add = (article: CartArticle, quantity?: number) => {
    setCart((lines) => addToSale(lines, article, quantity, opened));
    setMode('cart');
  };

  const sold = withoutEmptyLines(cart);
  const found = searchArticles(articles, searched);
  return {
    mode,
    openSearch: () => setMode('search'),
    openCreation: () => setMode('create'),
    goBack: mode === 'cart' ? navigation.goBack : leaveMode,
    query,
    setQuery,
    catalogueIsEmpty: isWhole && articles.length === 0,
    found,
    foundNothing: isWhole && searched.trim() !== '' && found.length === 0,
    cart,
    hasOwnChoices: hasOwnChoices(cart, opened),
    total: cartTotal(cart),
    add,
    addCreated: (article: CartArticle, quantity: number) => {
      addArticle(article);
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
        paidOnline,
      }),
  };
}

export type Vente = ReturnType<typeof useVente>;
