import type { ApiResult } from './client';
import { API_BASE_URL } from './config';
import { CONNECTION_FAILED, fieldOf, isDecision, NO_SESSION, parseJson, refusalText } from './replies';
import { readBody } from './replyBody';
import { loadToken } from './sessionStorage';
import { ANSWER_TIMEOUT_MS, withTimeLimit } from './timeLimit';

/** A link to a video, photo or post elsewhere. */
export interface ExternalContent {
  id: string;
  url: string;
  provider: string;
  contentType: string;
}

export interface PublicBoutiqueArticle {
  id: string;
  name: string;
  description: string | null;
  photo_uri: string | null;
  selling_price: number;
  /** A decimal number as text; null or absent without a promotion. */
  promoPrice?: string | null;
  promoTitle?: string | null;
  promoType?: string | null;
  outOfStock?: boolean;
  averageRating: number | null;
  reviewCount: number;
  category_id: string | null;
  category_name: string | null;
  article_type: 'PRODUCT' | 'SERVICE';
  unit_of_measure: string | null;
  /** Separated by commas. */
  available_colors: string | null;
  available_sizes: string | null;
  linkedQuoteId?: string | null;
  linkedQuoteNumber?: string | null;
  linkedQuoteVisibility?: string | null;
  externalContents?: ExternalContent[];
  /** What the seller asks whoever orders it. */
  questions?: string[];
  requires_gps: number | null;
  reservation_price: number | null;
  deposit_startup_enabled: number | null;
}

/** What a buyer has said of a shop, of an article or of somebody who works there. */
export interface Review {
  /** Empty when the buyer gave none. */
  reviewer_name?: string | null;
  /** From 1 to 5. */
  rating: number;
  comment?: string | null;
}

export interface EmployeeReview extends Review {
  employee_name: string;
}

export interface PublicBoutiqueBusiness {
  id: string;
  name: string;
  /** The trade. */
  type: string | null;
  description: string | null;
  logoUri: string | null;
  /** The key of the look that the owner has chosen. */
  visage: string | null;
  certificationStatus: string | null;
  /** In which its prices are; that of the visitor when it isn't named. */
  currency?: string | null;
  averageRating: number | null;
  reviewCount: number;
  city: string | null;
  address: string | null;
  phone: string | null;
  latitude: number | null;
  longitude: number | null;
  openingTime: string | null;
  closingTime: string | null;
  openDays: string | null;
  weeklyHours: string | null;
  facebookUrl: string | null;
  instagramUrl: string | null;
  tiktokUrl: string | null;
  whatsappUrl: string | null;
  telegramUrl: string | null;
  reviews?: Review[];
  employeeReviews?: EmployeeReview[];
}

/** What any visitor may see of an online shop. */
export interface PublicBoutique {
  business: PublicBoutiqueBusiness;
  articles: PublicBoutiqueArticle[];
}

export interface ShopResult extends ApiResult<PublicBoutique> {
  /** The service itself says that there is no such shop: any other failure may pass. */
  notFound?: true;
}

/** Whoever looks around comes back to a few shops, each of which is read again whenever it comes into view. */
const KEPT = 10;

interface KeptShop {
  slug: string;
  /** By which the service knows this state of it. */
  tag: string;
  shop: PublicBoutique;
}

/** The shops read last, the latest first. */
let kept: KeptShop[] = [];

const keep = (latest: KeptShop): void => {
  kept = [latest, ...kept.filter(({ slug }) => slug !== latest.slug)].slice(0, KEPT);
};

export async function getBoutiqueBySlug(slug: string): Promise<ShopResult> {
  const known = kept.find((shop) => shop.slug === slug);
  const { status, body, tag, ...reply } = await ask<PublicBoutique>(
    `/boutique/${encodeURIComponent(slug)}/data`,
    known ? { headers: { 'If-None-Match': known.tag } } : undefined,
  );
  if (status === 304 && known) {
    keep(known);
    return { success: true, data: known.shop };
  }
  if (reply.data) {
    const { business, articles } = reply.data;
    if (!business || !Array.isArray(articles)) return { success: false, errorMessage: CONNECTION_FAILED };
    const shop = { business, articles: articles.map(withUsefulPromotion) };
    if (tag) keep({ slug, tag, shop });
    return { success: true, data: shop };
  }
  const isSaid = status !== undefined && (status === 404 || status < 300) && typeof body === 'object';
  return isSaid && body ? { ...reply, notFound: true } : reply;
}

/** A promotion that no longer lowers the price is none; a special sale may cost more. */
function withUsefulPromotion(article: PublicBoutiqueArticle): PublicBoutiqueArticle {
  const { promoPrice, promoType, selling_price: usual } = article;
  const isUseless = promoPrice != null && promoType !== 'SPECIAL_SALE' && Number(promoPrice) >= Number(usual);
  return isUseless ? { ...article, promoPrice: null, promoTitle: null, promoType: null } : article;
}

/** A quote that a business shows to everybody. */
export interface PublicQuote {
  businessName: string;
  businessPhone: string | null;
  businessAddress: string | null;
  businessCity: string | null;
  businessLogoUri: string | null;
  quoteNumber: string;
  quoteDate: string;
  validUntil: string | null;
  lines: {
    articleName: string;
    quantity: number;
    unitPrice: number;
    discount: number;
    lineTotal: number;
  }[];
  subtotal: number;
  discountTotal: number;
  totalAmount: number;
  comment: string | null;
  terms: string | null;
}

export async function getPublicQuote(quoteId: string): Promise<ApiResult<PublicQuote>> {
  const { success, data, errorMessage } = await ask<{ quote: PublicQuote }>(
    `/boutique/quote/${encodeURIComponent(quoteId)}`,
  );
  return success ? { success, data: data?.quote } : { success, errorMessage };
}

export interface ArticleReviews {
  reviews: Review[];
  average: number;
  total: number;
  /** Why there are none to show. */
  errorMessage?: string;
}

export async function getArticleReviews(articleId: string): Promise<ArticleReviews> {
  const { data, errorMessage = CONNECTION_FAILED } = await ask<Partial<ArticleReviews>>(
    `/avis-article/${encodeURIComponent(articleId)}`,
  );
  if (!data) return { reviews: [], average: 0, total: 0, errorMessage };
  return {
    reviews: data.reviews ?? [],
    average: Number(data.average) || 0,
    total: Number(data.total) || 0,
  };
}

/** Counts that somebody has opened what an article links to. Whether that works is of no concern to them. */
export async function trackExternalContentOpen(contentId: string): Promise<void> {
  await ask(`/external-content/${encodeURIComponent(contentId)}/track-open`, {
    method: 'POST',
    headers: await jsonHeaders(),
  });
}

/** A whole number of stars, with or without words. */
interface Rating {
  rating: number;
  comment?: string;
}

/** Of the business. Whoever has bought there was invited by a message; nobody has to be signed in. */
export const rateBusiness = (slug: string, review: Rating & { saleId: string }): Promise<ApiResult> =>
  sendReview(`/avis/${encodeURIComponent(slug)}/submit`, review);

export const rateArticle = (saleId: string, review: Rating & { articleId: string }): Promise<ApiResult> =>
  sendReview(`/avis-article/${encodeURIComponent(saleId)}/submit`, review);

/** Of the person who served. */
export const rateEmployee = (saleId: string, review: Rating): Promise<ApiResult> =>
  sendReview(`/avis-employee/${encodeURIComponent(saleId)}/submit`, review);

/** Says that the rest of the purchase is left out: nobody needs to be asked for it again. */
export const finishReview = async (saleId: string): Promise<ApiResult> =>
  ask(`/avis/${encodeURIComponent(saleId)}/finish`, { method: 'POST', headers: await jsonHeaders() });

const sendReview = async (path: string, review: Rating): Promise<ApiResult> =>
  ask(path, { method: 'POST', headers: await jsonHeaders(), body: JSON.stringify(review) });

/** With the name of whoever is signed in, if somebody is. */
async function jsonHeaders(): Promise<Record<string, string>> {
  const token = await loadToken().catch(() => null);
  return { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) };
}

/** The cart that somebody recommends by a link into a shop. */
export interface RecommendationCart {
  success: boolean;
  businessName?: string;
  items?: { articleId: string; articleName: string; quantity: number; unitPrice: number }[];
  totalAmount?: number;
  /** The shop's; F when it isn't named. */
  currency?: string | null;
}

/** What the service says of the link; null when it says nothing, which is no "no". */
export async function getRecommendationCart(linkToken: string): Promise<RecommendationCart | null> {
  try {
    const response = await send(`/boutique/recommendation/${encodeURIComponent(linkToken)}`);
    const cart = parseJson(await readBody(response)) as RecommendationCart | null;
    if (!response.ok) return isDecision(response.status) ? { success: false } : null;
    return cart?.success === undefined ? null : cart;
  } catch {
    return null;
  }
}

/** Opens the business's online shop. The service gives the shop its address. */
export const activateBoutique = (businessId: string): Promise<ApiResult<{ slug: string }>> =>
  switchBoutique(businessId, 'activate');

/** Closes it; the address stays for the next time. */
export const deactivateBoutique = (businessId: string): Promise<ApiResult> =>
  switchBoutique(businessId, 'deactivate');

async function switchBoutique<Data>(
  businessId: string,
  to: 'activate' | 'deactivate',
): Promise<ApiResult<Data>> {
  const token = await loadToken();
  if (!token) return { success: false, errorMessage: NO_SESSION };
  const { status, body, ...result } = await ask<Data>(
    `/businesses/${encodeURIComponent(businessId)}/boutique/${to}`,
    { method: 'POST', headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` } },
  );
  return result;
}

/** A whole shop may take minutes on a slow line: a reply ends only when nothing more comes. */
const send = (path: string, request?: RequestInit): Promise<Response> =>
  withTimeLimit(ANSWER_TIMEOUT_MS, (signal) => fetch(API_BASE_URL + path, { ...request, signal }));

interface Reply<Data> extends ApiResult<Data> {
  status?: number;
  body?: unknown;
  /** By which the service knows this state of what it has sent. */
  tag?: string | null;
}

/** For the public shops: anybody may ask, also without an account, and a whole shop may take minutes. */
async function ask<Data>(path: string, request?: RequestInit): Promise<Reply<Data>> {
  try {
    const response = await send(path, request);
    const body = parseJson(await readBody(response));
    if (response.ok && fieldOf(body, 'success') === true) {
      return { success: true, data: body as Data, tag: response.headers.get('ETag') };
    }
    // It tells neither that it has worked nor that it hasn't.
    if (response.ok && fieldOf(body, 'success') === undefined) throw new Error('half a reply');
    const { status } = response;
    // A refusal in a sound reply may give no reason: the server has not failed.
    const isSilent = response.ok && fieldOf(body, 'errorMessage') === undefined;
    const errorMessage = isSilent ? undefined : refusalText(status, body, 'errorMessage');
    return { success: false, errorMessage, status, body };
  } catch {
    return { success: false, errorMessage: CONNECTION_FAILED };
  }
}
