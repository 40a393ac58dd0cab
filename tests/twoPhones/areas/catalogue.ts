import { reversalId } from '@/db/ids';
import type {
  ArticleCustomFieldRow,
  ArticleExternalContentRow,
  ArticleRow,
  StockMovementRow,
} from '@/db/rows';
import type { Random } from '../../../local-service/seededRandom';
import { type Actor, type Area, type Deed, read } from '../area';
import { changedApart } from '../ownColumns';
import { type Records, rowsIn } from '../serverRecords';

const price = (random: Random): number => 50 * (5 + random.upTo(40));

/** Units, colours and sizes that are now called this, now that. */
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
    availableSizes: `${random.pick(RENAMED)}, M`,
  });

const changePrice: Deed = async (actor, random) => {
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (article) await actor.app.updateArticle(article.id, { sellingPrice: price(random) }, actor.userId);
};

/** How many were counted last of each article. */
const counted = new Map<string, number>();

/** In either form. That of the integration may have been open since before another phone has counted. */
async function count({ app, userId }: Actor, articleId: string, quantity: number, random: Random) {
  counted.set(articleId, quantity);
  await (random.chance(0.5)
    ? app.correctStock(articleId, quantity, userId)
    : app.integrateIntoStock({ articleId, initialQuantity: quantity, actingUserId: userId }));
}

const countStock: Deed = async (actor, random) => {
  const article = random.pick(await read<ArticleRow>(actor, 'articles', `article_type = 'PRODUCT'`));
  if (article) await count(actor, article.id, 10 * random.upTo(3), random);
};

/** What was counted on any day is counted again when all phones have sent and received: that is the stock then. */
const countAgain: Deed = async (actor, random) => {
  for (const { id } of await read<ArticleRow>(actor, 'articles', `article_type = 'PRODUCT'`)) {
    if (counted.has(id)) await count(actor, id, random.upTo(50), random);
  }
};

const renameValue: Deed = async ({ app, businessId }, random) => {
  const rename = random.pick([app.renameKnownUnit, app.renameKnownColor, app.renameKnownSize])!;
  const [from, to] = random.chance(0.5) ? RENAMED : [...RENAMED].reverse();
  await rename(businessId, from!, to!);
};

/** Phones that each begin to count a product have counted one shelf: all first counts but one are undone. */
function countedTwice(server: Records): string[] {
  const movements = rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT');
  const ids = new Set(movements.map(({ id }) => id));
  const begun = movements
    .filter(
      ({ id, movement_type, quantity }) =>
        movement_type === 'INITIAL_STOCK' && quantity > 0 && !ids.has(reversalId(id)),
    )
    .map((movement) => movement.article_id);
  return begun
    .filter((article, index) => begun.indexOf(article) !== index)
    .map((article) => `article ${article} was counted twice`);
}

/** The stock is what was counted last, and every counted product is under stock control. */
function miscounted(server: Records): string[] {
  const movements = rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT');
  return rowsIn<ArticleRow>(server, 'ARTICLE').flatMap(({ id }) => {
    const moved = movements.filter((movement) => movement.article_id === id);
    const types = moved.map((movement) => movement.movement_type);
    if (types.includes('CORRECTION') && !types.includes('INITIAL_STOCK') && !types.includes('RESTOCK')) {
      return [`article ${id} was counted and is not followed`];
    }
    const stock = moved.reduce(
      (sum, { direction, quantity }) => sum + (direction === 'IN' ? quantity : -quantity),
      0,
    );
    const last = counted.get(id) ?? stock;
    return stock === last ? [] : [`of article ${id} ${last} were counted, and ${stock} are in stock`];
  });
}

const addQuestionAndLink: Deed = async (actor, random) => {
  const { app, businessId, userId } = actor;
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (!article) return;
  await app.addArticleCustomField(businessId, article.id, userId, 'Quelle taille ?');
  await app.addArticleExternalContent(businessId, article.id, 'https://example.com', 'VIDEO', userId);
};

const changeQuestionOrLink: Deed = async (actor, random) => {
  const { app, businessId } = actor;
  const question = random.pick(await read<ArticleCustomFieldRow>(actor, 'article_custom_fields'));
  if (question && random.chance(0.3)) await app.removeArticleCustomField(businessId, question.id);
  else if (question) {
    await app.renameArticleCustomField(businessId, question.id, `Quelle taille ? (${random.upTo(99)})`);
  }
  const link = random.pick(await read<ArticleExternalContentRow>(actor, 'article_external_contents'));
  if (link && random.chance(0.2)) await app.removeArticleExternalContent(businessId, link.id);
};

const described = changedApart({
  type: 'ARTICLE',
  list: (actor) => read(actor, 'articles'),
  columns: {
    description: ({ app, userId }, { id }: ArticleRow, description) =>
      app.updateArticle(id, { description }, userId),
    name: ({ app, userId }, { id }: ArticleRow, name) => app.updateArticle(id, { name }, userId),
    photo_uri: ({ app }, { id }: ArticleRow, photo) => app.updateArticlePhoto(id, photo),
  },
});

export const catalogue: Area = {
  lastDeed: countAgain,
  findFaults: (server) => [...countedTwice(server), ...miscounted(server), ...described.findFaults(server)],
  deeds: {
    'describe an article': [2, described.change],
    'add an article': [2, addArticle],
    'add a question and a link': [1, addQuestionAndLink],
    'change a price': [3, changePrice],
    'count the stock': [3, countStock],
    'rename a unit, a colour or a size': [2, renameValue],
    'change a question or a link': [1, changeQuestionOrLink],
  },
};
