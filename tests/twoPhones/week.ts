import type { ArticleRow, StockMovementRow } from '@/db/rows';
import type { Random } from '../../local-service/seededRandom';
import type { Service } from '../../local-service/service';
import type { Actor } from './area';
import { dismiss, nextMoment, openShop, type Shop, sendEverything, signIn, whoWorks } from './days';
import { doDeed } from './deeds';
import { takenOff } from './hands';
import { buyPhone, isDead, type Phone, switchOn } from './phone';
import { rowsIn, serverRecords } from './serverRecords';

/** What lay on each shelf before the week. */
const FULL = 1000;

const DEEDS = [
  ...['sell', 'sell', 'sell', 'sell', 'cancel', 'collect on a debt', 'collect on a debt'],
  ...['give change back', 'cancel a sale that owes', 'add a customer'],
];

/** Counts what is really there, of a product that this phone doesn't follow yet. */
async function countFirst({ app, userId }: Actor, articleId: string): Promise<void> {
  const db = await app.getDatabase();
  if (await app.isStockTracked(db, articleId)) return;
  await app.correctStock(articleId, FULL - takenOff(articleId), userId);
}

/** Who works in the shop, on a phone that may have been started anew. */
const workerOn = async (phone: Phone, businessId: string): Promise<Actor> => ({
  ...(await whoWorks(phone))!,
  businessId,
});

async function meet(phone: Phone, businessId: string): Promise<void> {
  await sendEverything(phone);
  const { app, userId } = await workerOn(phone, businessId);
  await app.pullForUser(businessId, userId);
}

/** The line may lose what is said, and the battery may be empty before all is done. */
async function tryToMeet(phone: Phone, { service, random, businessId }: Shop): Promise<void> {
  const lose = random.pick(['reply', 'request', 'half'] as const);
  if (random.chance(0.4)) service.fail({ path: '/sync/*', lose, times: 1 + random.upTo(4) });
  await withWeakBattery(phone, random, () => meet(phone, businessId));
  service.recover();
}

async function withWeakBattery(phone: Phone, random: Random, work: () => Promise<unknown>): Promise<unknown> {
  if (random.chance(0.1)) phone.power.statementsLeft = random.upTo(200);
  const failure = await work().then(
    () => null,
    (error: unknown) => error,
  );
  if (isDead(phone)) await switchOn(phone);
  phone.power.statementsLeft = Number.POSITIVE_INFINITY;
  return failure;
}

export interface Week {
  /** With the phones of those who still work there. */
  shop: Shop;
  articles: string[];
}

/**
 * A week in which an employee is mostly without a line, and is removed on the last day. Two other phones have one now and
 * then. The owner counts the shelves on the first morning, and who hasn't heard of it counts them again.
 */
export async function liveAWeek(service: Service, seed: number, dealsPerDay: number): Promise<Week> {
  const shop = await openShop(service, seed);
  const { random, businessId, diary } = shop;
  const [first, second] = shop.phones as [Phone, Phone];
  const third = await buyPhone('third');
  for (const phone of [first, second, third]) phone.clockAheadMs = 0;
  const owner = (await whoWorks(first))!;
  const articles: string[] = [];
  for (const name of ['Riz', 'Huile', 'Savon']) {
    const { id } = await first.app.createArticle({
      businessId,
      createdByUserId: owner.userId,
      articleType: 'PRODUCT',
      name,
      sellingPrice: 500,
    });
    articles.push(id);
  }
  await sendEverything(first);
  await signIn(second, random.pick(shop.people.slice(1))!);
  await signIn(third, shop.owner);
  for (const phone of [second, third]) await meet(phone, businessId);

  for (const id of articles) await countFirst(owner, id);
  const employee = await workerOn(second, businessId);
  for (let day = 1; day <= 6; day++) {
    for (let deal = 0; deal < dealsPerDay; deal++) {
      await nextMoment();
      const phone = random.pick([first, second, second, third])!;
      const actor = await workerOn(phone, businessId);
      const deed = random.pick([...DEEDS, 'count'])!;
      diary.push(`day ${day}, ${phone.name}: ${deed}`);
      const failure = await withWeakBattery(phone, random, () =>
        deed === 'count' ? countFirst(actor, random.pick(articles)!) : doDeed(deed, actor, random),
      );
      if (failure) diary.push(`  ${failure}`);
      if (random.chance(phone === second ? 0.03 : 0.1) && (day < 5 || phone !== second)) {
        diary.push(`day ${day}, ${phone.name} has a line`);
        await tryToMeet(phone, shop);
      }
    }
  }
  await nextMoment();
  dismiss(shop, employee);
  await nextMoment();
  await sendEverything(second);
  const phones = [first, third];
  for (let round = 0; round < 4; round++) for (const phone of phones) await meet(phone, businessId);
  return { shop: { ...shop, phones }, articles };
}

/** The stock is what people have left on the shelves. */
export function findMiscounted({ shop, articles }: Week): string[] {
  const movements = rowsIn<StockMovementRow>(serverRecords(shop), 'STOCK_MOVEMENT');
  const names = new Map(rowsIn<ArticleRow>(serverRecords(shop), 'ARTICLE').map(({ id, name }) => [id, name]));
  return articles.flatMap((id) => {
    const stock = movements
      .filter((movement) => movement.article_id === id)
      .reduce((sum, { direction, quantity }) => sum + (direction === 'IN' ? quantity : -quantity), 0);
    const left = FULL - takenOff(id);
    return stock === left ? [] : [`${left} of ${names.get(id)} lie on the shelf, and the stock is ${stock}`];
  });
}
