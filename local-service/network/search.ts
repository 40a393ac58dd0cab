/*
 * Answers a few free words with the best businesses for each need in them. The text is cut into
 * needs, and the businesses in reach are chosen once for all of these. For each need, those that
 * have it or are named like it are scored and sorted; only when there are none is a similar word
 * looked for.
 */
import type { searchNetwork } from '@/api/discovery';
import { matches } from '@/services/search';
import type { ServiceDatabase } from '../database';
import type { ReplyTo } from '../paths';
import { refuse } from '../refusals';
import { averageOf, listReviews } from '../shop/reviews';
import {
  distanceKm,
  getStock,
  isOpenAt,
  listPlacedBusinesses,
  listShownArticles,
  openShopSlug,
  type Place,
} from './businesses';

type MultiNeedResult = ReplyTo<typeof searchNetwork>;
type NeedResult = MultiNeedResult['results'][number];
type SearchCandidate = NeedResult['result']['alternatives'][number];

/** Each letter more is compared with all that is sold. */
const LONGEST_QUERY = 500;
/**
 * The radius when the request gives neither a scope nor a radius.
 */
const NEARBY_KM = 10;
const MOST_SHOWN = 10;
const DAY_MS = 24 * 60 * 60_000;

/** Small words before what is needed: "du riz", "a plumber". */
const SMALL_WORD = /^(?:un|une|du|de la|de l'|des|le|la|les|l'|a|an|some|the)(?:\s+|(?<='))/i;
/**
 * "et" and "and" need blanks around them, so that they aren't found inside a word; the signs
 * don't.
 */
const BETWEEN_NEEDS = /\s*[,;+&]\s*|\s+(?:et|and)\s+/i;

export interface Search extends Place {
  query: string;
  radiusKm?: number;
  scope?: 'COUNTRY' | 'WHOLE_NETWORK';
  callingCode?: string;
}

type Business = ReturnType<typeof listPlacedBusinesses>[number];

/** What the network has for each of the needs in a few free words, the best first. */
export function search(db: ServiceDatabase, request: Search): MultiNeedResult {
  // Cut before it is split, which also limits the number of needs, as each of them goes through
  // all businesses in reach.
  const query = String(request.query ?? '')
    .trim()
    .slice(0, LONGEST_QUERY);
  if (!query || typeof request.latitude !== 'number' || typeof request.longitude !== 'number') {
    throw refuse(400, 'Recherche incomplète.');
  }
  const businesses = listPlacedBusinesses(db).filter((business) => isInReach(business, request));
  // Empty pieces are dropped: "riz,," is one need, and "," alone gives an empty list of results.
  const needs = query.split(BETWEEN_NEEDS).filter(Boolean);
  return { results: needs.map((need) => findFor(db, need, businesses, { ...request, query })) };
}

function isInReach(business: Business, { scope, callingCode, radiusKm = NEARBY_KM, ...around }: Search) {
  if (scope === 'WHOLE_NETWORK') return true;
  // Without a calling code, or for a business without a phone number, nobody is in reach.
  if (scope === 'COUNTRY') return Boolean(callingCode && business.phone_number?.startsWith(callingCode));
  return distanceKm(around, business) <= radiusKm;
}

function findFor(db: ServiceDatabase, need: string, businesses: Business[], around: Search): NeedResult {
  // One small word goes from the front: "de l'huile" becomes "huile", while "lait" stays whole, as
  // "la" must be followed by a blank.
  const wanted = need.replace(SMALL_WORD, '');
  const candidates = businesses
    .flatMap((business) => describe(db, business, wanted, around) ?? [])
    .sort((a, b) => b.finalScore - a.finalScore)
    .slice(0, MOST_SHOWN);
  const [recommendation = null, ...alternatives] = candidates;
  const similar = recommendation ? null : findSimilar(db, wanted, businesses);
  // The whole of what was typed, as it then finds the other needs too.
  const didYouMean = similar && around.query.replace(wanted, () => similar);
  return { need, result: { recommendation, alternatives, didYouMean } };
}

/** A business that has what is wanted, or null. */
function describe(
  db: ServiceDatabase,
  business: Business,
  wanted: string,
  around: Place,
): SearchCandidate | null {
  // Without an open online shop the goods aren't searched; the name and the specialty still are.
  const slug = openShopSlug(business);
  const article = slug
    ? listShownArticles(db, business.id).find(({ name }) => matches(name, wanted))
    : undefined;
  const isNamed = [business.business_name, business.activity_specialty].some((text) =>
    matches(text ?? '', wanted),
  );
  if (!article && !isNamed) return null;

  const distance = distanceKm(around, business);
  const isOpenNow = isOpenAt(business, new Date());
  const stock = article ? getStock(db, article) : null;
  const isCertified = business.certification_status === 'CERTIFIED';
  // A stock of null passes as available; only a count of 0 loses the points.
  const hasIt = article !== undefined && stock !== 0;
  const { averageRating, reviewCount } = averageOf(listReviews(db, business.id, 'SHOP'));
  // An open, certified business 5 km away with the article in stock scores 10 + 3 + 2 - 1 = 14. A
  // match by name alone lacks the 10, which weigh as much as 50 km. Unless isOpenNow is false, a
  // business counts as open. A created_at in the future gives 0 days, not a negative number.
  return {
    businessId: business.id,
    businessName: business.business_name,
    boutiqueSlug: slug,
    matchedArticleId: article?.id ?? null,
    matchedArticleName: article?.name ?? null,
    isOpenNow,
    stockQuantity: stock,
    businessType: business.business_type,
    distanceKm: distance,
    averageRating: averageRating ?? 0,
    reviewCount,
    seniorityDays: Math.max(0, Math.floor((Date.now() - Date.parse(business.created_at)) / DAY_MS)),
    finalScore: 10 * Number(hasIt) + 3 * Number(isCertified) + 2 * Number(isOpenNow !== false) - distance / 5,
    reasons: [
      article ? `Propose « ${article.name} »` : 'Correspond à votre recherche',
      `À ${distance.toFixed(1).replace('.', ',')} km`,
      ...(isCertified ? ['Commerce certifié'] : []),
    ],
  };
}

/** A word that somebody who mistyped may have meant. */
function findSimilar(db: ServiceDatabase, wanted: string, businesses: Business[]): string | null {
  const words = new Set(
    businesses.flatMap((business) => [
      ...(business.activity_specialty ?? '').split(/[^\p{L}]+/u),
      ...listShownArticles(db, business.id).flatMap(({ name }) => name.split(/[^\p{L}]+/u)),
    ]),
  );
  // Lower case is for comparing only: the word that is suggested keeps its capitals, as in
  // "Foufou".
  const typed = wanted.toLowerCase();
  // Words of up to three letters are left out, as two edits would turn one into almost any other.
  const close = [...words].filter((word) => word.length > 3 && countEdits(typed, word.toLowerCase()) <= 2);
  return (
    close.sort((a, b) => countEdits(typed, a.toLowerCase()) - countEdits(typed, b.toLowerCase()))[0] ?? null
  );
}

/** How many letters must be added, dropped or replaced to turn one word into another. */
function countEdits(from: string, to: string): number {
  // row[n] holds the edits from the letters read so far to the first n letters of the other word.
  // Before the first letter that is n additions: 0, 1, 2 and so on.
  let row = Array.from({ length: to.length + 1 }, (_, index) => index);
  for (const [index, letter] of [...from].entries()) {
    const next = [index + 1];
    for (const [column, other] of [...to].entries()) {
      // The cheapest of three ways: drop the letter, add the other one, or replace it, which is
      // free when both are the same.
      next.push(Math.min(row[column + 1]! + 1, next[column]! + 1, row[column]! + Number(letter !== other)));
    }
    row = next;
  }
  // The last cell stands for both whole words.
  return row.at(-1)!;
}
