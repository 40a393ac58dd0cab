import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { getArticlesForSale } from '@/services/catalogue/articles';
import { usePulls } from '@/ui/useAfterPull';
import type { CartArticle } from './cart';

/** More than a screen shows. */
const FIRST_READ = 30;

/** What a sale shows first, asked for before it opens. */
interface FirstArticles {
  businessId: string;
  /** Until they are read. */
  reading: Promise<CartArticle[]> | null;
  articles: CartArticle[];
}

let ahead: FirstArticles | null = null;

export const readFirstArticles = (businessId: string): Promise<CartArticle[]> =>
  getArticlesForSale(businessId, FIRST_READ);

export const isWholeCatalogue = (first: readonly CartArticle[]): boolean => first.length < FIRST_READ;

/** For a way to the home screen, from where most people sell: the phone reads while that screen is drawn. */
export function readArticlesAhead(businessId: string): void {
  const reading = readFirstArticles(businessId);
  const asked: FirstArticles = { businessId, reading, articles: [] };
  ahead = asked;
  const end = (read: FirstArticles | null) => {
    if (ahead === asked) ahead = read;
  };
  reading.then(
    (articles) => end({ businessId, reading: null, articles }),
    () => end(null),
  );
}

export const getArticlesAhead = (businessId: string): FirstArticles | null =>
  ahead?.businessId === businessId ? ahead : null;

/** Keeps them ready, at the prices of the moment, while a screen that leads to a sale is in view. */
export function useArticlesAhead(businessId: string): void {
  const pulls = usePulls();
  useFocusEffect(
    useCallback(() => {
      if (!getArticlesAhead(businessId)) readArticlesAhead(businessId);
      return () => {
        ahead = null;
      };
    }, [businessId, pulls]),
  );
}
