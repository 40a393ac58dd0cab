import type { ArticleRow, OpportunityItemRow, OpportunityRow, StockMovementRow } from '@/db/rows';
import type { ServiceDatabase } from '../../../local-service/database';
import { type Area, type Deed, read } from '../area';
import { changedApart } from '../ownColumns';
import { type Records, rowsIn } from '../serverRecords';

/** Its description says how many articles it has, and is its own: an offer that arrives twice or in part is found. */
const publish: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const articles = (await read<ArticleRow>(actor, 'articles')).slice(0, random.upTo(3));
  const offer = {
    businessId,
    createdByUserId: userId,
    title: 'Offre',
    description: `${articles.length} ${random.upTo(1_000_000_000)}`,
  };
  const items = articles.map((article) => ({
    articleId: article.id,
    articleName: article.name,
    priceAmount: 0.8 * article.selling_price,
    // Few, so that they run out.
    quantity: random.chance(0.7) ? 1 + random.upTo(4) : undefined,
  }));
  if (items.length > 0) await app.createGroupedOpportunity({ ...offer, type: 'PROMOTION', items });
  else {
    await app.createOpportunity({
      ...offer,
      type: 'EVENT',
      locationType: 'MY_BUSINESS',
      priceType: 'FREE',
      actionType: 'CONTACTER',
    });
  }
};

const withdrawn = new Set<string>();

const priced = changedApart({
  type: 'OPPORTUNITY',
  list: (actor) => read(actor, 'opportunities'),
  columns: {
    price_amount: ({ app }, { id }: OpportunityRow, price) =>
      app.updateOpportunity(id, { priceAmount: Number(price) }),
    date_end: ({ app }, { id }: OpportunityRow, dateEnd) => app.updateOpportunity(id, { dateEnd }),
  },
});

/** Few offers, so that two phones work on the same one. */
const correct: Deed = async (actor, random) => {
  const offer = random.pick((await read<OpportunityRow>(actor, 'opportunities')).slice(0, 3));
  if (!offer) return;
  const { app, businessId } = actor;
  const [item] = await app.getOpportunityItems([offer.id]);
  if (random.chance(0.3)) {
    await app.cancelOpportunity(offer.id);
    withdrawn.add(offer.id);
  } else if (item && random.chance(0.5)) await app.cancelOpportunityItem(item.id, businessId);
  else await app.updateOpportunity(offer.id, { title: `Offre ${random.upTo(9)}` });
};

/** Each look at the state of the certification sends all of them anew, also what another phone has changed since. */
const sendAnew: Deed = async ({ app, businessId }) => {
  await app.enqueueAllLocalOpportunities(businessId);
};

/**
 * Of what nobody counts, no more was ordered at an offer's price than was offered. An order whose payment never came about
 * stays with the buyer: nobody has read of it.
 */
function oversold(server: Records, db: ServiceDatabase): string[] {
  const counted = new Set(
    rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT').map((movement) => movement.article_id),
  );
  const items = rowsIn<OpportunityItemRow>(server, 'OPPORTUNITY_ITEM').filter(
    ({ article_id, quantity }) => quantity !== null && !counted.has(article_id),
  );
  const ordered = db.prepare<[string], number>(
    `SELECT coalesce(sum(line.value ->> 'quantity'), 0) FROM orders, json_each(articles) line
     WHERE line.value ->> 'offerItemId' = ? AND cancelled_at IS NULL
       AND (payment_status <> 'NON_PAYEE' OR message_id IN (SELECT id FROM messages))`,
  );
  return items.flatMap(({ id, quantity }) => {
    const sold = ordered.pluck().get(id) as number;
    return sold > quantity! ? [`of ${quantity} on offer, ${sold} were ordered`] : [];
  });
}

function findFaults(server: Records, db: ServiceDatabase): string[] {
  const items = rowsIn<OpportunityItemRow>(server, 'OPPORTUNITY_ITEM');
  const published = rowsIn<OpportunityRow>(server, 'OPPORTUNITY');
  const descriptions = new Set(published.map(({ description }) => description));
  return [
    ...priced.findFaults(server),
    ...oversold(server, db),
    ...(descriptions.size === published.length ? [] : ['an offer was published twice']),
    ...published
      .filter(({ id, description }) => {
        const ofOffer = items.filter((item) => item.opportunity_id === id);
        return ofOffer.length !== Number.parseInt(description!, 10);
      })
      .map(({ id }) => `offer ${id} lacks an article, or has one too many`),
    ...published
      .filter(({ id, status }) => withdrawn.has(id) && status !== 'CANCELLED')
      .map(({ id }) => `offer ${id} was withdrawn, and is on sale again`),
  ];
}

export const offers: Area = {
  findFaults,
  deeds: {
    'publish an offer': [1, publish, 'RESEAU_REFERENCER'],
    'correct or withdraw an offer': [1, correct, 'RESEAU_REFERENCER'],
    'price an offer': [1, priced.change, 'RESEAU_REFERENCER'],
    'send all offers anew': [1, sendAnew, 'RESEAU_REFERENCER'],
  },
};
