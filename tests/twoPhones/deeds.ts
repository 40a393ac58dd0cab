import type { ArticleRow, CustomerRow, SaleRow } from '@/db/rows';
import type { Random } from '../../local-service/seededRandom';
import type { Actor, Deeds } from './actor';
import { read } from './actor';
import { owedDeeds } from './owed';

const price = (random: Random): number => 50 * (5 + random.upTo(40));

async function sell(actor: Actor, random: Random): Promise<void> {
  const { app, userId, businessId } = actor;
  const articles = (await read<ArticleRow>(actor, 'articles')).filter(() => random.chance(0.4)).slice(0, 4);
  if (articles.length === 0) return;
  const customer = random.pick(await read<CustomerRow>(actor, 'customers'));
  const items = articles.map((article) => ({ article, quantity: 1 + random.upTo(3) }));
  const total = items.reduce((sum, { article, quantity }) => sum + article.selling_price * quantity, 0);
  await app.createSale({
    businessId,
    createdByUserId: userId,
    items,
    customerId: customer?.id,
    changeHandling: customer ? 'TO_RETURN_LATER' : 'RETURNED_IMMEDIATELY',
    encaissements: [
      { amount: total / 2, method: 'CASH' },
      { amount: total / 2 + (customer ? 100 * (random.upTo(3) - 1) : 0), method: 'MOBILE_MONEY' },
    ],
  });
}

async function cancel(actor: Actor, random: Random): Promise<void> {
  const sale = random.pick(await read<SaleRow>(actor, 'sales', `sale_status = 'ACTIVE'`));
  if (sale) await actor.app.cancelSale(sale.id, actor.userId);
}

async function changePrice(actor: Actor, random: Random): Promise<void> {
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (article) await actor.app.updateArticle(article.id, { sellingPrice: price(random) }, actor.userId);
}

async function countStock(actor: Actor, random: Random): Promise<void> {
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (article) await actor.app.correctStock(article.id, random.upTo(50), actor.userId);
}

async function startCounting(actor: Actor, random: Random): Promise<void> {
  const { app, userId } = actor;
  const products = await read<ArticleRow>(actor, 'articles', `article_type = 'PRODUCT'`);
  const article = random.pick(products);
  if (!article || (await app.isArticleStockTracked(article.id))) return;
  const counted = { initialQuantity: 10 * random.upTo(2), lowStockThreshold: random.upTo(5) };
  await app.integrateIntoStock({ articleId: article.id, ...counted, actingUserId: userId });
}

async function renameUnitOrColour({ app, businessId }: Actor, random: Random): Promise<void> {
  const [from, to] = random.chance(0.5) ? ['Rouge', 'Bordeaux'] : ['Bordeaux', 'Rouge'];
  if (random.chance(0.5)) await app.renameKnownUnit(businessId, from!, to!);
  else await app.renameKnownColor(businessId, from!, to!);
}

async function renameCustomer(actor: Actor, random: Random): Promise<void> {
  const customer = random.pick(await read<CustomerRow>(actor, 'customers'));
  const fullName = `Client ${random.upTo(1000)}`;
  if (customer) await actor.app.updateCustomer(customer.id, { fullName }, actor.userId);
}

/** What people do in a shop, and how often compared with the rest. */
const DEEDS: Deeds = {
  sell: [8, sell],
  cancel: [3, cancel],
  ...owedDeeds,
  'change a price': [3, changePrice],
  'count the stock': [1, countStock],
  'take into stock': [2, startCounting],
  'rename a unit or a colour': [2, renameUnitOrColour],
  'rename a customer': [1, renameCustomer],
  'add an article': [
    2,
    ({ app, userId, businessId }, random) =>
      app.createArticle({
        businessId,
        createdByUserId: userId,
        articleType: random.chance(0.8) ? 'PRODUCT' : 'SERVICE',
        name: `Article ${random.upTo(1000)}`,
        sellingPrice: price(random),
        initialStock: random.chance(0.7) ? random.upTo(20) : 0,
        unitOfMeasure: random.pick(['Rouge', 'Bordeaux', 'Sac']),
        availableColors: random.pick(['Rouge, Bleu', 'Bordeaux', undefined]),
      }),
  ],
  'add a customer': [
    2,
    ({ app, userId, businessId }, random) =>
      app.createCustomer({
        businessId,
        createdByUserId: userId,
        fullName: `Client ${random.upTo(1000)}`,
      }),
  ],
  'rename the shop': [
    1,
    ({ app, userId, businessId }, random) =>
      app.updateBusinessName(businessId, userId, `Chez ${random.upTo(1000)}`),
  ],
  push: [5, ({ app }) => app.runSyncCycle(app.httpTransport)],
  pull: [4, ({ app, userId, businessId }) => app.pullForUser(businessId, userId)],
  'pull everything': [1, ({ app, businessId }) => app.forceFullResync(businessId)],
  'sign out': [1, ({ app }) => app.clearStoredSession()],
};

const EVERY_DEED = Object.entries(DEEDS).flatMap(([name, [weight]]) => Array<string>(weight).fill(name));

export const chooseDeed = (random: Random): string => random.pick(EVERY_DEED)!;

export const doDeed = (name: string, actor: Actor, random: Random): Promise<unknown> =>
  DEEDS[name]![1](actor, random);
