import type { ApiResult } from './client';
import { API_BASE_URL } from './config';
import { CONNECTION_FAILED, fieldOf, NO_SESSION, parseJson, refusalText } from './replies';
import { loadToken } from './sessionStorage';

export interface ShopArticle {
  id: string;
  name: string;
  photo_uri: string | null;
  selling_price: number;
  unit_of_measure: string | null;
  /** Absent without a promotion. */
  promoPrice?: string | null;
  promoTitle?: string | null;
  promoType?: string | null;
  averageRating: number | null;
  reviewCount: number;
}

/** What any visitor may see of an online shop. */
export interface PublicShop {
  business: {
    id: string;
    name: string;
    logoUri: string | null;
    address: string | null;
    city: string | null;
    phone: string | null;
  };
  articles: ShopArticle[];
}

export async function getBoutiqueBySlug(slug: string): Promise<ApiResult<PublicShop>> {
  const reply = await ask<PublicShop>(`/boutique/${encodeURIComponent(slug)}/data`);
  if (!reply.data) return reply;
  const { business, articles } = reply.data;
  return { success: true, data: { business, articles } };
}

/** The cart that somebody recommends by a link into a shop. */
export interface RecommendationCart {
  success: boolean;
  businessName?: string;
  items?: { articleId: string; articleName: string; quantity: number; unitPrice: number }[];
  totalAmount?: number;
}

/** What the service says of the link, whatever that is; without an answer it is no success. */
export async function getRecommendationCart(linkToken: string): Promise<RecommendationCart> {
  try {
    const response = await fetch(`${API_BASE_URL}/boutique/recommendation/${encodeURIComponent(linkToken)}`);
    return (parseJson(await response.text()) as RecommendationCart | null) ?? { success: false };
  } catch {
    return { success: false };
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
  return ask(`/businesses/${encodeURIComponent(businessId)}/boutique/${to}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
  });
}

async function ask<Data>(path: string, request?: RequestInit): Promise<ApiResult<Data>> {
  try {
    const response = await fetch(API_BASE_URL + path, request);
    const body = parseJson(await response.text());
    if (response.ok && fieldOf(body, 'success') === true) return { success: true, data: body as Data };
    return { success: false, errorMessage: refusalText(response.status, body, 'errorMessage') };
  } catch {
    return { success: false, errorMessage: CONNECTION_FAILED };
  }
}
