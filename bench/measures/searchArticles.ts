import { searchArticles } from '@/screens/sales/vente/cart';
import { getArticlesByBusiness } from '@/services/catalogue/articles';
import type { MakeMeasure } from '../run';

/** A seller types this, and the list follows at each letter. */
const TYPED = 'article 42';

const measure: MakeMeasure = async ({ bare, businessId }) => {
  const articles = await getArticlesByBusiness(businessId);
  const search = bare.prepare(
    `SELECT id, name, selling_price FROM articles
     WHERE business_id = ? AND status = 'ACTIVE' AND name LIKE ? ORDER BY created_at DESC`,
  );
  const prefixes = Array.from(TYPED, (_, index) => TYPED.slice(0, index + 1));
  return {
    name: `Type "${TYPED}" to search ${articles.length} articles`,
    app: async () => prefixes.map((text) => searchArticles(articles, text)),
    bare: () => prefixes.map((text) => search.all(businessId, `%${text}%`)),
  };
};

export default measure;
