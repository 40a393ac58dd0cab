import type { PublicBoutiqueArticle } from '@/api/shop';
import { matches } from '@/services/search';

export interface ShopCategory {
  id: string;
  name: string;
}

/** The categories that have articles, in the order in which they first occur. */
export function listCategories(articles: readonly PublicBoutiqueArticle[]): ShopCategory[] {
  const names = new Map<string, string>();
  for (const { category_id: id, category_name: name } of articles) if (id) names.set(id, name ?? '');
  return [...names].map(([id, name]) => ({ id, name }));
}

export const findArticles = (
  articles: readonly PublicBoutiqueArticle[],
  searchText: string,
  categoryId: string | null,
): PublicBoutiqueArticle[] =>
  articles.filter(
    ({ name, category_id }) => (!categoryId || category_id === categoryId) && matches(name, searchText),
  );
