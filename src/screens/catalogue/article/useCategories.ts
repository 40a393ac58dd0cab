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
      const category = await createArticleCategory(businessId, name);
      setCategories((known) => [...known, category]);
      return category;
    },
    rename: async (id: string, name: string) => {
      await renameArticleCategory(businessId, id, name);
      await reload();
    },
  };
}
