/*
 * Fills the demo shop and one neighbouring shop with reviews. Two fixed lists of opinions are
 * saved again for each subject through the same local helper, and the owner's answer is written
 * afterwards straight into the table.
 */
import type { ServiceDatabase } from '../database';
import { DEMO_SELLER } from '../demo/people';
import type { DemoShop } from '../family';
import { neighbourId } from '../network/neighbourhood';
import { listRecords } from '../records';
import { type NewReview, saveReview } from './reviews';

type Said = Pick<NewReview, 'reviewerName' | 'rating' | 'comment'>;

/**
 * The first entry is used alone for the employee and is the only one with a rating of 5, which the
 * owner's reply below relies on. The second has a rating and nothing else.
 */
const OF_SHOP: Said[] = [
  { reviewerName: 'Koffi Adjovi', rating: 5, comment: 'Accueil · Prix juste — Toujours du stock.' },
  { reviewerName: null, rating: 4, comment: null },
  { reviewerName: 'Ama Mensah', rating: 4, comment: 'Ponctualité' },
];
const OF_ARTICLE: Said[] = [
  { reviewerName: 'Ama Mensah', rating: 5, comment: 'Très bon riz, il gonfle bien.' },
  { reviewerName: 'Yao Kponton', rating: 3, comment: 'Sac un peu ouvert.' },
];

/** What buyers have said of the demo shop and of a neighbour; the owner has answered once. */
export function addReviewDemo(db: ServiceDatabase, { businessId, sellerId }: DemoShop): void {
  // The demo shop must already have an article, or reading its id below fails.
  const [article] = listRecords(db, 'ARTICLE', businessId);
  const about = (
    subject: Pick<NewReview, 'businessId' | 'kind' | 'subjectId' | 'subjectName'>,
    said: Said[],
  ) => {
    for (const [index, review] of said.entries()) {
      // Gives "demo 0", "demo 1" and so on: distinct within a subject, repeated from one subject
      // to the next.
      saveReview(db, { ...subject, ...review, saleId: `demo ${index}` });
    }
  };
  about({ businessId, kind: 'SHOP', subjectId: businessId, subjectName: 'Boutique Awa' }, OF_SHOP);
  about({ businessId, kind: 'ARTICLE', subjectId: article!.id, subjectName: article!.name }, OF_ARTICLE);
  about(
    { businessId, kind: 'EMPLOYEE', subjectId: sellerId, subjectName: DEMO_SELLER.firstName },
    OF_SHOP.slice(0, 1),
  );
  // Must follow the saving of the shop's reviews, as it only changes rows that exist.
  db.prepare(
    `UPDATE reviews SET owner_reply = 'Merci Koffi !' WHERE business_id = ? AND kind = 'SHOP' AND rating = 5`,
  ).run(businessId);

  // The neighbour's ids are derived from names, so these must be spelled exactly as where the
  // neighbourhood is made.
  const wholesaler = neighbourId('Grossiste Akossombo');
  const rice = neighbourId('Grossiste Akossombo', 'Riz parfumé 25 kg');
  about(
    { businessId: wholesaler, kind: 'SHOP', subjectId: wholesaler, subjectName: 'Grossiste Akossombo' },
    OF_SHOP,
  );
  about(
    { businessId: wholesaler, kind: 'ARTICLE', subjectId: rice, subjectName: 'Riz parfumé 25 kg' },
    OF_ARTICLE,
  );
}
