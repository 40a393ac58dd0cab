/*
 * Keeps what customers say of a shop, its articles and its employees, and serves it to the public
 * and to the business. A sale id is the key to writing: it leads to the receipt message the seller
 * sent, and the JSON stored there decides what may be rated. Each submit route picks one subject
 * of that receipt and hands over to `receive`, which checks, stores, and marks the receipt as
 * reviewed once all its subjects are rated. Reading by the business and replying go through
 * `openBusiness` first.
 */
import { randomUUID } from 'node:crypto';
import type { ReviewInvitation } from '@/api/conversations';
import type {
  getBusinessBoutiqueReviews,
  getBusinessEmployeeReviews,
  getBusinessReviews,
  ReceivedReview,
} from '@/api/reviews';
import type { ArticleReviews, finishReview, Review } from '@/api/shop';
import { listBusinessIds, openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import { findIdentity } from '../network/identities';
import type { Paths, ReplyTo } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';

/**
 * Decides what `subject_id` holds: the business id for SHOP, the article id for ARTICLE, the
 * seller's user id for EMPLOYEE.
 */
export type Reviewed = 'SHOP' | 'ARTICLE' | 'EMPLOYEE';

export function createReviewTable(db: ServiceDatabase): void {
  // The UNIQUE constraint is what `saveReview` names in its ON CONFLICT clause; SQLite rejects
  // that statement if no matching constraint exists, so the two have to change together.
  db.exec(`
    CREATE TABLE IF NOT EXISTS reviews (
      id TEXT PRIMARY KEY,
      business_id TEXT NOT NULL,
      kind TEXT NOT NULL,
      subject_id TEXT NOT NULL,
      subject_name TEXT NOT NULL,
      sale_id TEXT NOT NULL,
      reviewer_name TEXT,
      rating INTEGER NOT NULL,
      comment TEXT,
      owner_reply TEXT,
      written_at TEXT NOT NULL,
      UNIQUE (kind, subject_id, sale_id)
    );
    CREATE INDEX IF NOT EXISTS reviews_by_business ON reviews (business_id, kind);
  `);
}

export interface NewReview {
  businessId: string;
  kind: Reviewed;
  subjectId: string;
  /**
   * Taken from the receipt and stored with the review, so lists can name the subject without
   * looking up its record.
   */
  subjectName: string;
  saleId: string;
  reviewerName: string | null;
  rating: number;
  comment: string | null;
}

/** The latest word on the same thing of the same sale counts. */
export function saveReview(db: ServiceDatabase, review: NewReview): void {
  // A repeated rating keeps the row with its id, `subject_name` and `owner_reply`, and the new
  // UUID is dropped. As `written_at` is renewed, the review moves to the top of the lists.
  db.prepare(
    `INSERT INTO reviews (id, business_id, kind, subject_id, subject_name, sale_id, reviewer_name, rating, comment, written_at)
     VALUES (@id, @businessId, @kind, @subjectId, @subjectName, @saleId, @reviewerName, @rating, @comment, @now)
     ON CONFLICT (kind, subject_id, sale_id) DO UPDATE SET reviewer_name = excluded.reviewer_name,
       rating = excluded.rating, comment = excluded.comment, written_at = excluded.written_at`,
  ).run({ ...review, id: randomUUID(), now: new Date().toISOString() });
}

/**
 * The two omitted names aren't columns: `received` derives them from `subject_name` according to
 * the kind.
 */
interface ReviewRow extends ReplyTo<Omit<ReceivedReview, 'article_name' | 'employee_name'>> {
  kind: Reviewed;
  subject_id: string;
  subject_name: string;
}

/** Newest first. */
export const listReviews = (db: ServiceDatabase, businessId: string, kind: Reviewed): ReviewRow[] =>
  db
    .prepare<string[], ReviewRow>(
      'SELECT * FROM reviews WHERE business_id = ? AND kind = ? ORDER BY written_at DESC, rowid DESC',
    )
    .all(businessId, kind);

/** What customers have said of somebody, wherever they worked; newest first. */
export const listReviewsOfPerson = (
  db: ServiceDatabase,
  userId: string,
): (ReviewRow & { business_id: string })[] =>
  db
    .prepare<[string], ReviewRow & { business_id: string }>(
      `SELECT * FROM reviews WHERE kind = 'EMPLOYEE' AND subject_id = ? ORDER BY written_at DESC, rowid DESC`,
    )
    .all(userId);

/** What strangers see of one. */
export const publicReview = ({ reviewer_name, rating, comment }: ReviewRow): ReplyTo<Review> => ({
  reviewer_name,
  rating,
  comment,
});

/** The stars of all reviews that have the same subject. */
export function averageOf(reviews: readonly { rating: number }[]) {
  const sum = reviews.reduce((total, { rating }) => total + rating, 0);
  // With no reviews the average is null, since 0 / 0 would give NaN. Ratings 5 and 2 give 3.5 and
  // a count of 2.
  return { averageRating: reviews.length ? sum / reviews.length : null, reviewCount: reviews.length };
}

/**
 * The business comes from the sale's own record, the rest from the JSON of the receipt.
 */
interface Invitation {
  businessId: string;
  review: ReviewInvitation;
}

/** Only a message of the seller invites to review a sale. */
function findInvitation(db: ServiceDatabase, saleId: string): Invitation {
  // An unknown sale gives no owner and skips the query, so it ends in the same refusal as a sale
  // without a receipt. If the receipt was sent more than once, the one with the highest number is
  // used.
  const businessId = findRecord(db, 'SALE', saleId)?.ownerId;
  const message =
    businessId &&
    db
      .prepare<string[], { review: string }>(
        `SELECT review FROM messages WHERE review ->> 'saleId' = ? AND sender_id = ? ORDER BY number DESC`,
      )
      .get(saleId, businessId);
  if (!message) throw refuse(403, 'Cet achat ne peut pas être noté.');
  return { businessId, review: JSON.parse(message.review) };
}

/**
 * The part of a review that the receipt determines; `receive` spreads it into the stored review,
 * so the request can't name a subject of its own.
 */
type Subject = Pick<NewReview, 'kind' | 'subjectId' | 'subjectName'>;

/** All that a sale's customer can rate. */
function listSubjects(db: ServiceDatabase, { businessId, review }: Invitation): Subject[] {
  const { businessName, boutiqueSlug, employeeName, lines, saleId } = review;
  // This is a user id, not the business. Without it, or without an employee name on the receipt,
  // nobody can be rated as employee; likewise the shop needs a slug. A receipt with slug, employee
  // and one line yields three subjects.
  const seller = findRecord(db, 'SALE', saleId)?.row.created_by_user_id;
  return [
    ...(boutiqueSlug ? [{ kind: 'SHOP' as const, subjectId: businessId, subjectName: businessName }] : []),
    ...(employeeName && seller
      ? [{ kind: 'EMPLOYEE' as const, subjectId: seller, subjectName: employeeName }]
      : []),
    ...lines.map(({ articleId: subjectId, articleName: subjectName }) => ({
      kind: 'ARTICLE' as const,
      subjectId,
      subjectName,
    })),
  ];
}

/**
 * The submit and finish routes also serve visitors who aren't signed in, for whom `visitorId` is
 * null; the helpers below have to cope with that.
 */
export function addReviewPaths({ anyone, signedIn }: Paths, db: ServiceDatabase): void {
  /** Also where the receipt was sent again. */
  const close = (saleId: string) =>
    db.prepare(`UPDATE messages SET reviewed = 1 WHERE review ->> 'saleId' = ?`).run(saleId);
  const listRated = (saleId: string) =>
    db
      .prepare<[string], { kind: Reviewed; subject_id: string }>(
        'SELECT kind, subject_id FROM reviews WHERE sale_id = ?',
      )
      .all(saleId);

  // Finds the invitation or refuses. The owner and the members of the shop are turned away; with a
  // null `visitorId` there is no person to compare.
  const open = (saleId: string, visitorId: string | null): Invitation => {
    const invitation = findInvitation(db, saleId);
    if (visitorId && listBusinessIds(db, visitorId).includes(invitation.businessId)) {
      throw refuse(403, 'Vous travaillez pour ce commerce.');
    }
    return invitation;
  };

  const receive = (
    saleId: string,
    { body, visitorId }: { body: Record<string, unknown>; visitorId: string | null },
    isMeant: (subject: Subject, invitation: Invitation) => boolean,
  ): object => {
    // Everything that can refuse runs before `saveReview`, so a refused request leaves no row
    // behind and closes nothing.
    const invitation = open(saleId, visitorId);
    const subjects = listSubjects(db, invitation);
    const subject = subjects.find((each) => isMeant(each, invitation));
    if (!subject) throw refuse(403, 'Cet achat ne peut pas être noté.');
    // The text "4" counts as 4. A missing rating becomes NaN and is refused, as are 0, 6 and 2.5.
    const rating = Number(body.rating);
    if (!Number.isInteger(rating) || rating < 1 || rating > 5) throw refuse(400, 'Note invalide.');
    // A visitor without an account or a name is stored with a null name; a comment that is blank
    // or isn't text becomes null.
    saveReview(db, {
      ...subject,
      businessId: invitation.businessId,
      saleId,
      reviewerName: (visitorId && findIdentity(db, visitorId)?.name) || null,
      rating,
      comment: typeof body.comment === 'string' ? body.comment.trim() || null : null,
    });
    // Has to be read after saving, or the last missing rating wouldn't count and the invitation
    // would stay open.
    const rated = listRated(saleId);
    // Kind and id are compared together. An article that stands on two lines of a receipt is done
    // with one rating.
    const isRated = ({ kind, subjectId }: Subject) =>
      rated.some((review) => review.kind === kind && review.subject_id === subjectId);
    if (subjects.every(isRated)) close(saleId);
    return {};
  };

  // The path carries the slug, so the sale id comes from the body. The slug must be the one on the
  // receipt, which ties the shop's page to the sale.
  anyone.post<object>('/avis/:slug/submit', ({ param, ...call }) =>
    receive(
      String(call.body.saleId),
      call,
      ({ kind }, { review }) => kind === 'SHOP' && review.boutiqueSlug === param('slug'),
    ),
  );

  // The article must be on the receipt of this sale; any other id finds no subject and is refused
  // with 403.
  anyone.post<object>('/avis-article/:saleId/submit', ({ param, ...call }) =>
    receive(
      param('saleId'),
      call,
      ({ kind, subjectId }) => kind === 'ARTICLE' && subjectId === call.body.articleId,
    ),
  );

  // No id is needed, because a sale has at most one employee to rate.
  anyone.post<object>('/avis-employee/:saleId/submit', ({ param, ...call }) =>
    receive(param('saleId'), call, ({ kind }) => kind === 'EMPLOYEE'),
  );

  // Whoever has rated nothing yet may still do so later.
  anyone.post<typeof finishReview>('/avis/:saleId/finish', ({ param, visitorId }) => {
    // Called for its refusals alone: closing an invitation takes the same standing as rating.
    open(param('saleId'), visitorId);
    if (listRated(param('saleId')).length > 0) close(param('saleId'));
  });

  anyone.get<Omit<ArticleReviews, 'errorMessage'>>('/avis-article/:articleId', ({ param }) => {
    // Reviews are indexed by business, so the article's owner is looked up first. An unknown
    // article gives an empty list with average 0 and total 0, not an error.
    const businessId = findRecord(db, 'ARTICLE', param('articleId'))?.ownerId;
    const reviews = businessId
      ? listReviews(db, businessId, 'ARTICLE').filter((review) => review.subject_id === param('articleId'))
      : [];
    const { averageRating, reviewCount } = averageOf(reviews);
    return { reviews: reviews.map(publicReview), average: averageRating ?? 0, total: reviewCount };
  });

  // Serves the three lists of a business. The stored subject name lands in `article_name` or
  // `employee_name` by kind; for SHOP both are null.
  const received = (userId: string, businessId: string, kind: Reviewed) => {
    openBusiness(db, userId, businessId, 'BOUTIQUE_GERER');
    return {
      reviews: listReviews(db, businessId, kind).map((review) => ({
        ...publicReview(review),
        id: review.id,
        owner_reply: review.owner_reply,
        article_name: kind === 'ARTICLE' ? review.subject_name : null,
        employee_name: kind === 'EMPLOYEE' ? review.subject_name : null,
      })),
    };
  };

  signedIn.get<typeof getBusinessReviews>('/businesses/:id/reviews', ({ userId, param }) =>
    received(userId, param('id'), 'ARTICLE'),
  );
  signedIn.get<typeof getBusinessEmployeeReviews>('/businesses/:id/employee-reviews', ({ userId, param }) =>
    received(userId, param('id'), 'EMPLOYEE'),
  );
  signedIn.get<typeof getBusinessBoutiqueReviews>('/businesses/:id/boutique-reviews', ({ userId, param }) =>
    received(userId, param('id'), 'SHOP'),
  );

  signedIn.post<object>('/reviews/:id/reply', ({ userId, param, body }) => {
    // The review is read before the access check because it alone tells which business the person
    // must be allowed to manage.
    const review = db
      .prepare<string[], { business_id: string; owner_reply: string | null }>(
        'SELECT business_id, owner_reply FROM reviews WHERE id = ?',
      )
      .get(param('id'));
    if (!review) throw refuse(404, 'Avis introuvable.');
    openBusiness(db, userId, review.business_id, 'BOUTIQUE_GERER');
    const reply = String(body.reply ?? '').trim();
    if (!reply) throw refuse(400, 'Écrivez une réponse.');
    // A reply can't be changed, but sending the same text again succeeds, so a repeated request
    // does no harm.
    if (review.owner_reply && review.owner_reply !== reply) {
      throw refuse(409, 'Vous avez déjà répondu à cet avis.');
    }
    db.prepare('UPDATE reviews SET owner_reply = ? WHERE id = ?').run(reply, param('id'));
    return {};
  });
}
