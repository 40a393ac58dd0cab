import { useEffect, useState } from 'react';
import {
  type ArticleCategory,
  createArticleCategory,
  getArticleCategories,
  renameArticleCategory,
} from '@/services/catalogue/articleCategories';

/** The business's categories. A new one and a new name are stored at once. */
export function useCategories(businessId: string) {
  const [categories, setCategories] = useState<ArticleCategory[]>([]);
  const reload = async () => setCategories(await getArticleCategories(businessId));
  useEffect(() => {
    reload().catch(() => {});
  }, [businessId]);
  return {
    categories,
    create: async (name: string): Promise<ArticleCategory> => {
      // Typed again, after an article could not be filed under it: it is there already.
      const known = categories.find((category) => category.name === name);
      if (known) return known;
      const category = await createArticleCategory(businessId, name);
      setCategories((others) => [...others, category]);
      return category;
    },
    rename: async (id: string, name: string) => {
      await renameArticleCategory(businessId, id, name);
      await reload();
    },
  };
}
