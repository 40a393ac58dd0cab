import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { dismissPasswordPrompt } from '@/api/sessionStorage';
import { useNavigation } from '@/navigation/useNavigation';
import { useNextScreen } from '@/navigation/useNextScreen';
import { useArticlesAhead } from '@/screens/sales/vente/firstArticles';
import { roleAllows } from '@/services/accounts/rolePermissions';
import { useSession } from '@/services/accounts/session';
import { getArticleCategories } from '@/services/catalogue/articleCategories';
import {
  type Article,
  getArticlesByBusiness,
  getFrequentlySoldArticles,
  getListedArticle,
} from '@/services/catalogue/articles';
import { keepPlaces } from '@/ui/keepOrder';
import { showAnswer } from '@/ui/showAnswer';
import { useAfterPull, usePulls } from '@/ui/useAfterPull';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useReturnToApp } from '@/ui/useReturnToApp';
import { headKey, loadHead } from './head';
import { shownArticles } from './shownArticles';

const loadNext = () => require('@/screens/sales/vente/VenteScreen');

async function loadArticles(businessId: string) {
  const [mostSold, categories] = await Promise.all([
    getFrequentlySoldArticles(businessId),
    getArticleCategories(businessId),
  ]);
  return { mostSold, categories };
}

/** Every article, read only for a search: a full catalogue keeps a cheap phone busy for a second. */
function useAllArticles(businessId: string, needed: boolean): Article[] | null {
  const [all, setAll] = useState<Article[] | null>(null);
  const pulls = usePulls();
  useFocusEffect(
    useCallback(() => {
      // The next search begins with the newest again.
      if (!needed) setAll(null);
      else {
        return showAnswer(getArticlesByBusiness(businessId), (articles) =>
          setAll((shown) => keepPlaces(articles, shown ?? [])),
        );
      }
    }, [businessId, needed, pulls]),
  );
  return all;
}

/** A sale changes what is sold most, and the screen hears of it while it is in view: the places change once it is left. */
function useSteadyPlaces(mostSold: Article[]): Article[] {
  const [places, setPlaces] = useState<readonly Article[] | null>(null);
  useFocusEffect(useCallback(() => () => setPlaces(null), []));
  if (!places && mostSold.length > 0) setPlaces(mostSold);
  return keepPlaces(mostSold, places ?? []);
}

export function useAccueil() {
  const { businessId, userId, role } = useSession();
  const navigation = useNavigation();
  const head = useCachedLoad(headKey(businessId), () => loadHead(businessId, userId));
  // Before the others, which take longer: the first customer of the day may be waiting.
  useArticlesAhead(businessId);
  useNextScreen(loadNext, head.data !== undefined);
  const articles = useCachedLoad(`accueilArticles:${businessId}`, () => loadArticles(businessId));
  useAfterPull(() => Promise.all([head.reload(), articles.reload()]));
  // The greeting is that of the hour.
  useReturnToApp(head.reload);
  const [query, setQuery] = useState('');
  const [searchOpen, setSearchOpen] = useState(false);
  const [categoryId, setCategoryId] = useState<string | null>(null);
  const [passwordSettled, setPasswordSettled] = useState(false);

  const canSell = roleAllows(role, 'MAKE_SALE');
  const sell = async (tapped?: Article) => {
    if (!canSell) return;
    // Somebody may have changed its price since it was read.
    const prefillArticle = tapped && ((await getListedArticle(tapped.id).catch(() => null)) ?? tapped);
    navigation.navigate('Vente', { userId, businessId, ...(prefillArticle && { prefillArticle }) });
  };

  const { categories = [] } = articles.data ?? {};
  const mostSold = useSteadyPlaces(articles.data?.mostSold ?? []);
  const searching = searchOpen || query !== '';
  // Not when the typing ends: the page would move away under the press that ends it.
  useFocusEffect(useCallback(() => () => setSearchOpen(false), []));
  const all = useAllArticles(businessId, searching);
  const shown = shownArticles(all ?? mostSold, mostSold, { text: query, categoryId });
  return {
    head: head.data,
    reloadHead: head.reload,
    businessId,
    userId,
    canSell,
    sell,
    openBusinesses: () =>
      navigation.navigate('BusinessProfile', { businessId, userId, initialMode: 'SWITCHER' }),
    search: {
      searching,
      open: () => setSearchOpen(true),
      query,
      setQuery,
      foundNothing: all !== null && query.trim() !== '' && shown.length === 0,
      categories,
      categoryId,
      setCategoryId,
    },
    shown,
    passwordCardShown: !!head.data?.wantsPassword && !passwordSettled,
    // Read again, or the card would show for a moment the next time and pull the page up under a finger.
    settlePassword: () => {
      setPasswordSettled(true);
      void head.reload();
    },
    postponePassword: () => {
      setPasswordSettled(true);
      void dismissPasswordPrompt(userId).then(head.reload);
    },
  };
}
