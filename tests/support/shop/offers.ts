import { getDatabase } from '@/db/connection';
import { updateUserPhoto } from '@/services/accounts/users';
import { offerDays } from '@/services/offers/days';
import {
  cancelOpportunity,
  createGroupedOpportunity,
  createOpportunity,
  type OfferDraft,
} from '@/services/offers/offers';
import { portrait } from '../portrait';
import type { AddToShop } from '../shop';

const DAY = 86_400_000;
const inDays = (days: number): Date => {
  const day = new Date(Date.now() + days * DAY);
  return new Date(day.getFullYear(), day.getMonth(), day.getDate());
};

/**
 * Offers that run, one that is over and one that was withdrawn. Of what is asked before a verification, only the shop's
 * logo is missing.
 */
const add: AddToShop = async ({ businessId, userId, articles }) => {
  await updateUserPhoto(userId, portrait());
  const ofShop = { businessId, createdByUserId: userId };
  const single = (offer: Pick<OfferDraft, 'type' | 'title'> & Partial<OfferDraft>) =>
    createOpportunity({
      ...ofShop,
      locationType: 'MY_BUSINESS',
      priceType: 'FREE',
      actionType: 'CONTACTER',
      ...offer,
    });
  await single({
    type: 'EVENT',
    title: 'Dégustation de gari',
    description: 'Trois sortes de gari à goûter.',
    ...offerDays(inDays(-20), inDays(-19)),
  });
  await cancelOpportunity(await single({ type: 'OTHER', title: 'Journée découverte' }));
  await single({
    type: 'OPPORTUNITY',
    title: 'Recherche une vendeuse',
    description: 'Du lundi au samedi, de 8 h à 17 h.',
  });
  const items = articles.slice(0, 2).map((article) => ({
    articleId: article.id,
    articleName: article.name,
    priceAmount: Math.round(article.selling_price * 0.9),
    originalPrice: article.selling_price,
  }));
  await createGroupedOpportunity({
    ...ofShop,
    type: 'PROMOTION',
    title: 'Promotion de la semaine',
    dateStart: inDays(0).toISOString(),
    items,
  });
  // Made one after another within a millisecond; lists order them by time.
  const db = await getDatabase();
  await db.run(
    `UPDATE opportunities SET created_at = strftime('%Y-%m-%dT%H:%M:%fZ', created_at, '-' || (10 - rowid) || ' minutes')`,
  );
};

export default add;
