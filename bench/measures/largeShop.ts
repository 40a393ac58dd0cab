import type { PublicBoutique, PublicBoutiqueArticle } from '@/api/shop';
import { getDatabase } from '@/db/connection';
import { findArticles, listCategories } from '@/screens/shop/boutique/shelves';
import { getFavoriteIds, toggleFavorite } from '@/services/shop/favorites';
import type { MakeMeasure } from '../run';

const ARTICLES = 5_000;

/** From the reply of a shop of 5,000 articles to what its first view shows: little more than reading the JSON. */
const measure: MakeMeasure = async ({ userId }) => {
  const articles = Array.from({ length: ARTICLES }, (_, index) => ({
    id: `00000000-0000-4000-8000-${String(index).padStart(12, '0')}`,
    name: `Article ${index}`,
    description: 'Choisi avec soin, emballé et livré dans la journée par nos livreurs.',
    photo_uri: `http://127.0.0.1/pictures/ARTICLE/${index}/0123456789abcdef`,
    selling_price: 500 + index,
    promoPrice: null,
    promoTitle: null,
    promoType: null,
    outOfStock: false,
    averageRating: null,
    reviewCount: 0,
    category_id: `category-${index % 12}`,
    category_name: `Rayon ${index % 12}`,
    article_type: 'PRODUCT',
    unit_of_measure: 'Unité',
    available_colors: null,
    available_sizes: null,
    requires_gps: 0,
    reservation_price: null,
    deposit_startup_enabled: 0,
    externalContents: [],
  })) satisfies PublicBoutiqueArticle[];
  const reply = JSON.stringify({ success: true, business: { id: 'shop' }, articles });
  await getDatabase();
  for (const { id } of articles.slice(0, 300)) await toggleFavorite(userId, 'USER', 'ARTICLE', id);
  return {
    name: 'Public shop, from the reply to its first view',
    app: async () => {
      const shop: PublicBoutique = JSON.parse(reply);
      const hearts = await getFavoriteIds(userId, 'USER');
      listCategories(shop.articles);
      return findArticles(shop.articles, '', null)
        .slice(0, 9)
        .map(({ id }) => hearts.has(id));
    },
    bare: () => JSON.parse(reply),
  };
};

export default measure;
