/*
 * Turns the stored records of a business into what its online shop shows: the page with its
 * articles, a published quote, and current prices. `findOpenShop` gives the business for an
 * address, and `describeShop` builds the page from it. The small readers below each go through one
 * kind of record once for the whole business and return a function that answers for a single
 * article, so their lists are not read again for every article. Nothing is written here. Replies
 * are put together field by field, so a new column of a record stays private until somebody adds
 * it.
 */
import type { ExternalContent, PublicBoutique, PublicBoutiqueArticle, PublicQuote } from '@/api/shop';
import { activeLines } from '@/services/quotes/quoteLines';
import type { ServiceDatabase } from '../database';
import { getStocks, listShownArticles } from '../network/businesses';
import { readOffers } from '../offers/liveOffers';
import type { ReplyTo } from '../paths';
import { pictureAddress } from '../pictures';
import { findRecord, listRecords, type RowOf } from '../records';
import { averageOf, listReviews, publicReview } from './reviews';

type Row = RowOf<'ARTICLE'>;
/**
 * Ties what a reader returns to the fields of the public article, so the compiler notices when the
 * two drift apart.
 */
type Shown<Field extends keyof PublicBoutiqueArticle> = Pick<ReplyTo<PublicBoutiqueArticle>, Field>;

/** The business whose online shop has this address, while the shop is open. */
export function findOpenShop(db: ServiceDatabase, slug: string): RowOf<'BUSINESS'> | null {
  // A field that is missing from the body reads as NULL and equals nothing, so a shop without the
  // active flag counts as closed.
  const found = db
    .prepare<[string], { body: string }>(
      `SELECT body FROM records WHERE type = 'BUSINESS' AND body ->> 'boutique_slug' = ?
         AND body ->> 'boutique_active' = 1 AND body ->> 'status' = 'ACTIVE'`,
    )
    .get(slug);
  return found ? JSON.parse(found.body) : null;
}

/** What any visitor may know of a shop: neither costs nor how much is left, and nothing that the owner hides. */
export function describeShop(
  db: ServiceDatabase,
  business: RowOf<'BUSINESS'>,
  origin: string,
): ReplyTo<PublicBoutique> {
  // Only active categories get in. An article whose category is not among them is still shown, but
  // with both category id and name null.
  const categories = new Map(
    listRecords(db, 'ARTICLE_CATEGORY', business.id)
      .filter(({ status }) => status === 'ACTIVE')
      .map(({ id, name }) => [id, name]),
  );
  // A product that has no entry here counts as 1 and so as available; only a known stock of 0 or
  // less makes it out of stock. Services never run out.
  const stocks = getStocks(db, business.id);
  const offerOf = readOffers(db, business.id);
  const quoteOf = readLinkedQuotes(db, business.id);
  const contentsOf = readContents(db, business.id);
  const questionsOf = readQuestions(db, business.id);
  const ratingOf = readRatings(db, business.id);
  // Read once for two uses: the average and the list of reviews must come from the same rows.
  const reviews = listReviews(db, business.id, 'SHOP');

  // The rows themselves are never spread into the reply, only the results of helpers that pick
  // their fields. Spreading a row would publish its costs and its owner.
  return {
    business: {
      id: business.id,
      name: business.business_name,
      type: business.activity_specialty ?? business.business_type ?? null,
      description: business.boutique_description ?? null,
      logoUri: pictureAddress(origin, 'BUSINESS', business),
      visage: business.visage ?? null,
      certificationStatus: business.certification_status ?? null,
      currency: business.default_currency ?? null,
      ...averageOf(reviews),
      city: business.city ?? null,
      address: business.address ?? null,
      phone: business.phone_number ?? null,
      latitude: business.latitude ?? null,
      longitude: business.longitude ?? null,
      openingTime: business.opening_time ?? null,
      closingTime: business.closing_time ?? null,
      openDays: business.open_days ?? null,
      weeklyHours: business.weekly_hours ?? null,
      facebookUrl: business.facebook_url ?? null,
      instagramUrl: business.instagram_url ?? null,
      tiktokUrl: business.tiktok_url ?? null,
      whatsappUrl: business.whatsapp_url ?? null,
      telegramUrl: business.telegram_url ?? null,
      reviews: reviews.map(publicReview),
      employeeReviews: listReviews(db, business.id, 'EMPLOYEE').map((review) => ({
        ...publicReview(review),
        employee_name: review.subject_name,
      })),
    },
    articles: listShownArticles(db, business.id).map((article) => ({
      id: article.id,
      name: article.name,
      description: article.description ?? null,
      photo_uri: pictureAddress(origin, 'ARTICLE', article),
      selling_price: article.selling_price,
      outOfStock: article.article_type === 'PRODUCT' && (stocks.get(article.id) ?? 1) <= 0,
      ...ratingOf(article),
      category_id: categories.has(article.category_id!) ? article.category_id : null,
      category_name: categories.get(article.category_id!) ?? null,
      article_type: article.article_type,
      unit_of_measure: article.unit_of_measure ?? null,
      available_colors: article.available_colors ?? null,
      available_sizes: article.available_sizes ?? null,
      requires_gps: article.requires_gps ?? 0,
      reservation_price: article.reservation_price ?? null,
      deposit_startup_enabled: article.deposit_startup_enabled ?? 0,
      ...describeOffer(offerOf(article)),
      ...quoteOf(article),
      externalContents: contentsOf(article),
      questions: questionsOf(article),
    })),
  };
}

/**
 * Groups the reviews by article first. An article that nobody has reviewed goes through
 * `averageOf` with an empty list, so it gets its rating from the same place as the others.
 */
function readRatings(db: ServiceDatabase, businessId: string) {
  const reviews = new Map<string, { rating: number }[]>();
  for (const review of listReviews(db, businessId, 'ARTICLE')) {
    reviews.set(review.subject_id, [...(reviews.get(review.subject_id) ?? []), review]);
  }
  return ({ id }: Row) => averageOf(reviews.get(id) ?? []);
}

/**
 * An offer's price goes out as text, 14500 as '14500'. A price of 0 still becomes '0', since the
 * test is on the offer and not on its price.
 */
const describeOffer = (
  offered: ReturnType<ReturnType<typeof readOffers>>,
): Shown<'promoPrice' | 'promoTitle' | 'promoType'> => ({
  promoPrice: offered && String(offered.price),
  promoTitle: offered?.offer.title ?? null,
  promoType: offered?.offer.type ?? null,
});

/** What each article of a business costs now, running promotions included. */
export function readPrices(db: ServiceDatabase, businessId: string) {
  const offerOf = readOffers(db, businessId);
  // With `??`, a promotion price of 0 stands instead of falling back to the selling price.
  // `priceLines` in the orders follows the same rule, so what is shown and what is charged agree.
  return (article: Row): number => offerOf(article)?.price ?? article.selling_price;
}

/** The quote that stands with a service: the one that is still open, or else the latest. */
function readLinkedQuotes(db: ServiceDatabase, businessId: string) {
  const quotes = new Map<string, RowOf<'QUOTE'>>();
  for (const quote of listRecords(db, 'QUOTE', businessId)) {
    const articleId = quote.linked_article_id;
    // Each quote replaces the one before it until an open one is held, which then stays. Of
    // closed, open, closed, the second is kept; of closed, closed, the last. "Latest" therefore
    // means last in the order of `listRecords`.
    if (articleId && quotes.get(articleId)?.lifecycle_status !== 'OPEN') quotes.set(articleId, quote);
  }
  return (article: Row): Shown<'linkedQuoteId' | 'linkedQuoteNumber' | 'linkedQuoteVisibility'> => {
    // A product gets three nulls even if a quote is linked to it. For a service, the id is given
    // whatever the visibility; the amounts come only from `describeQuote`, which checks that the
    // quote is published.
    const quote = article.article_type === 'SERVICE' ? quotes.get(article.id) : undefined;
    return {
      linkedQuoteId: quote?.id ?? null,
      linkedQuoteNumber: quote?.quote_number ?? null,
      linkedQuoteVisibility: quote?.visibility ?? null,
    };
  };
}

function readContents(db: ServiceDatabase, businessId: string) {
  const contents = new Map<string, ExternalContent[]>();
  for (const content of listRecords(db, 'ARTICLE_EXTERNAL_CONTENT', businessId)) {
    if (content.status !== 'ACTIVE') continue;
    const { id, url, provider, content_type: contentType } = content;
    // The list is put back longer by one each time, so links keep the order in which they were
    // read.
    const ofArticle = contents.get(content.article_id) ?? [];
    contents.set(content.article_id, [...ofArticle, { id, url, provider, contentType }]);
  }
  // An article without links gets an empty list, not null.
  return ({ id }: Row) => contents.get(id) ?? [];
}

function readQuestions(db: ServiceDatabase, businessId: string) {
  // Sorted once for the whole business; filtering by article afterwards keeps that order. `filter`
  // has already made a new array, so the sort leaves the list from `listRecords` as it was.
  const questions = listRecords(db, 'ARTICLE_CUSTOM_FIELD', businessId)
    .filter(({ status }) => status === 'ACTIVE')
    .sort((one, other) => one.display_order - other.display_order);
  return ({ id }: Row): string[] =>
    questions.filter(({ article_id }) => article_id === id).map(({ label }) => label);
}

/** A quote that anybody may read. It doesn't say for whom it was written. */
export function describeQuote(db: ServiceDatabase, quoteId: string): ReplyTo<PublicQuote> | null {
  const quote = findRecord(db, 'QUOTE', quoteId)?.row;
  const business = quote && findRecord(db, 'BUSINESS', quote.business_id)?.row;
  // One answer, null, for an unknown quote, a missing business, a closed shop and an unpublished
  // quote, so the caller can't tell a hidden quote from one that doesn't exist.
  if (!business?.boutique_active || quote?.visibility !== 'PUBLISHED') return null;
  // The lines are listed for the whole business, so they have to be narrowed to this quote.
  const ofQuote = listRecords(db, 'QUOTE_ITEM', quote.business_id).filter(
    (item) => item.quote_id === quote.id,
  );
  // The totals are those stored with the quote, not sums of the lines listed here. The customer is
  // left out by not being copied, so any field added here needs a look at whom it names.
  return {
    businessName: business.business_name,
    businessPhone: business.phone_number ?? null,
    businessAddress: business.address ?? null,
    businessCity: business.city ?? null,
    businessLogoUri: business.logo_uri ?? null,
    quoteNumber: quote.quote_number,
    quoteDate: quote.quote_date,
    validUntil: quote.valid_until ?? null,
    lines: activeLines(ofQuote).map((item) => ({
      articleName: item.article_name,
      quantity: item.quantity,
      unitPrice: item.unit_price,
      discount: item.discount,
      lineTotal: item.line_total,
    })),
    subtotal: quote.subtotal,
    discountTotal: quote.discount_total,
    totalAmount: quote.total_amount,
    comment: quote.comment ?? null,
    terms: quote.terms ?? null,
  };
}
