import type { ArticleRow, StockMovementRow } from '@/db/rows';
import type { Random } from '../../../local-service/seededRandom';
import { type Area, type Deed, read } from '../area';
import { changedApart } from '../ownColumns';
import { type Records, rowsIn } from '../serverRecords';

const price = (random: Random): number => 50 * (5 + random.upTo(40));

/** Units and colours that are now called this, now that. */
const RENAMED = ['Doré', 'Or'];

const addArticle: Deed = ({ app, userId, businessId }, random) =>
  app.createArticle({
    businessId,
    createdByUserId: userId,
    articleType: random.chance(0.8) ? 'PRODUCT' : 'SERVICE',
    name: `Article ${random.upTo(1000)}`,
    sellingPrice: price(random),
    initialStock: random.chance(0.7) ? random.upTo(20) : 0,
    unitOfMeasure: random.pick(RENAMED),
    availableColors: `${random.pick(RENAMED)}, Bleu`,
  });

const changePrice: Deed = async (actor, random) => {
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (article) await actor.app.updateArticle(article.id, { sellingPrice: price(random) }, actor.userId);
};

const countStock: Deed = async (actor, random) => {
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (article) await actor.app.correctStock(article.id, random.upTo(50), actor.userId);
};

const takeIntoStock: Deed = async (actor, random) => {
  const { app, userId: actingUserId } = actor;
  const article = random.pick(await read<ArticleRow>(actor, 'articles', `article_type = 'PRODUCT'`));
  if (!article || (await app.isArticleStockTracked(article.id))) return;
  await app.integrateIntoStock({ articleId: article.id, initialQuantity: 10 * random.upTo(2), actingUserId });
};

const renameUnitOrColour: Deed = async ({ app, businessId }, random) => {
  const rename = random.chance(0.5) ? app.renameKnownUnit : app.renameKnownColor;
  const [from, to] = random.chance(0.5) ? RENAMED : [...RENAMED].reverse();
  await rename(businessId, from!, to!);
};

/** Two phones that take a product into stock with the same quantity have counted the same shelf. */
function countedTwice(server: Records): string[] {
  const counts = rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT')
    .filter((movement) => movement.movement_type === 'INITIAL_STOCK')
    .map((movement) => `${movement.quantity} of article ${movement.article_id}`);
  return counts
    .filter((count, index) => counts.indexOf(count) !== index)
    .map((count) => `${count} were counted twice`);
}

const addQuestionAndLink: Deed = async (actor, random) => {
  const { app, businessId, userId } = actor;
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (!article) return;
  await app.addArticleCustomField(businessId, article.id, userId, 'Quelle taille ?');
  await app.addArticleExternalContent(businessId, article.id, 'https://example.com', 'VIDEO', userId);
};

const described = changedApart({
  type: 'ARTICLE',
  list: (actor) => read(actor, 'articles'),
  columns: {
    description: ({ app, userId }, { id }: ArticleRow, description) =>
      app.updateArticle(id, { description }, userId),
    available_sizes: ({ app, userId }, { id }: ArticleRow, availableSizes) =>
      app.updateArticle(id, { availableSizes }, userId),
    photo_uri: ({ app }, { id }: ArticleRow, photo) => app.updateArticlePhoto(id, photo),
  },
});

export const catalogue: Area = {
  findFaults: (server) => [...countedTwice(server), ...described.findFaults(server)],
  deeds: {
    'describe an article': [2, described.change],
    'add an article': [2, addArticle],
    'add a question and a link': [1, addQuestionAndLink],
    'change a price': [3, changePrice],
    'count the stock': [1, countStock],
    'take into stock': [2, takeIntoStock],
    'rename a unit or a colour': [2, renameUnitOrColour],
  },
};
