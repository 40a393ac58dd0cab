import type { Article } from '@/services/catalogue/articles';
import { matches } from '@/services/search';

interface Search {
  /** As typed. */
  text: string;
  /** Null for all of them. */
  categoryId: string | null;
}

/** What the home screen lists: the most sold articles, or all of them once something is searched for. */
export function shownArticles(all: Article[], mostSold: Article[], { text, categoryId }: Search): Article[] {
  return (text.trim() ? all : mostSold).filter(
    (article) => matches(article.name, text) && (!categoryId || article.category_id === categoryId),
  );
}
