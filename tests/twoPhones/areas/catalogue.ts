import type { ArticleRow } from '@/db/rows';
import type { Random } from '../../../local-service/seededRandom';
import { type Area, type Deed, read } from '../area';

export const loadCatalogue = () => ({
  ...(require('@/services/catalogue/articles') as typeof import('@/services/catalogue/articles')),
  ...(require('@/services/catalogue/stock') as typeof import('@/services/catalogue/stock')),
});

const price = (random: Random): number => 50 * (5 + random.upTo(40));

const addArticle: Deed = ({ app, userId, businessId }, random) =>
  app.createArticle({
    businessId,
    createdByUserId: userId,
    articleType: random.chance(0.8) ? 'PRODUCT' : 'SERVICE',
    name: `Article ${random.upTo(1000)}`,
    sellingPrice: price(random),
    initialStock: random.upTo(20),
  });

const changePrice: Deed = async (actor, random) => {
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (article) await actor.app.updateArticle(article.id, { sellingPrice: price(random) }, actor.userId);
};

const countStock: Deed = async (actor, random) => {
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (article) await actor.app.correctStock(article.id, random.upTo(50), actor.userId);
};

export const catalogue: Area = {
  deeds: {
    'add an article': [2, addArticle],
    'change a price': [3, changePrice],
    'count the stock': [1, countStock],
  },
};
