import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { getArticlesForSale } from '@/services/catalogue/articles';
import { showAnswer } from '@/ui/showAnswer';
import { usePulls } from '@/ui/useAfterPull';
import type { CartArticle } from './cart';

/** More than a screen shows. */
const FIRST_READ = 30;

export const getFirstArticles = (businessId: string): Promise<CartArticle[]> =>
  getArticlesForSale(businessId, FIRST_READ);

export const isWholeCatalogue = (first: readonly CartArticle[]): boolean => first.length < FIRST_READ;

let ready: { businessId: string; articles: readonly CartArticle[] } | null = null;

/** What a sale that opens now shows at once; null when no screen has made it ready. */
export const getReadyArticles = (businessId: string): readonly CartArticle[] | null =>
  ready?.businessId === businessId ? ready.articles : null;

/** For a screen that leads to a sale: the articles stand there as soon as it opens. They count while this screen is in view. */
export function useReadyArticles(businessId: string): void {
  const pulls = usePulls();
  useFocusEffect(
    useCallback(() => {
      const drop = showAnswer(getFirstArticles(businessId), (articles) => {
        ready = { businessId, articles };
      });
      return () => {
        drop();
        ready = null;
      };
    }, [businessId, pulls]),
  );
}
