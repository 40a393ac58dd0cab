import type { Article } from '@/services/catalogue/articles';

interface Search {
  /** As typed. */
  text: string;
  /** Null for all of them. */
  categoryId: string | null;
}

/** What the home screen lists: the most sold articles, or all of them once something is searched for. */
export function shownArticles(all: Article[], mostSold: Article[], { text, categoryId }: Search): Article[] {
  const query = text.trim().toLowerCase();
  return (query ? all : mostSold).filter(
    (article) =>
      article.name.toLowerCase().includes(query) && (!categoryId || article.category_id === categoryId),
  );
}
