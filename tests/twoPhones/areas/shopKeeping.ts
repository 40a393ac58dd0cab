import type { ArticleCategoryRow, ArticleRow, BusinessCalendarEventRow } from '@/db/rows';
import { type Area, type Deed, read } from '../area';
import { changedApart } from '../ownColumns';

const DAY = '2026-03-05';

const changeAgenda: Deed = async (actor, random) => {
  const { app, businessId, userId } = actor;
  const slot = random.pick(
    await read<BusinessCalendarEventRow>(actor, 'business_calendar_events', `status = 'ACTIVE'`),
  );
  if (slot && random.chance(0.5)) await app.removeCalendarEvent(businessId, slot.id);
  else await app.addCalendarEvent(businessId, userId, DAY, '09:00', '10:00', 'Occupé', random.chance(0.5));
};

/** Few articles, so that two phones set different things of the same one. */
const setTerms: Deed = async (actor, random) => {
  const { app, businessId, userId } = actor;
  const article = random.pick((await read<ArticleRow>(actor, 'articles')).slice(0, 3));
  if (!article) return;
  const category =
    random.pick(await read<ArticleCategoryRow>(actor, 'article_categories')) ??
    (await app.createArticleCategory(businessId, 'Rayon'));
  if (random.chance(0.5)) await app.updateArticle(article.id, { categoryId: category.id }, userId);
  else {
    const price = random.chance(0.5) ? 100 * random.upTo(9) : undefined;
    await app.setArticleReservationPrice(article.id, businessId, price, undefined, random.upTo(48));
  }
};

const renameCategory: Deed = async (actor, random) => {
  const category = random.pick(await read<ArticleCategoryRow>(actor, 'article_categories'));
  if (category) {
    await actor.app.renameArticleCategory(actor.businessId, category.id, `Rayon ${random.upTo(50)}`);
  }
};

const timed = changedApart({
  type: 'ARTICLE',
  list: (actor) => read(actor, 'articles', `article_type = 'SERVICE'`),
  columns: {
    service_duration_minutes: ({ app, businessId }, { id }: ArticleRow, minutes) =>
      app.setArticleServiceDuration(id, businessId, Number(minutes)),
    cancellation_refund_percentage: ({ app, businessId }, { id }: ArticleRow, part) =>
      app.setArticleReservationPrice(id, businessId, undefined, Number(part), undefined),
  },
});

const choose: Deed = ({ app, businessId, userId }, random) =>
  app.updateBusinessProfile(businessId, userId, { visage: random.pick(['cristal', 'aube', 'nuit'])! });

export const shopKeeping: Area = {
  findFaults: timed.findFaults,
  deeds: {
    'change the agenda': [1, changeAgenda],
    'set how an article is sold': [1, setTerms],
    'rename a category': [1, renameCategory],
    'set the terms of a service': [2, timed.change],
    'choose a look': [1, choose, 'BOUTIQUE_GERER'],
  },
};
