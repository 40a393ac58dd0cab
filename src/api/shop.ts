import type { ApiResult } from './client';
import { API_BASE_URL } from './config';
import { CONNECTION_FAILED, fieldOf, parseJson, refusalText } from './replies';

export interface ShopArticle {
  id: string;
  name: string;
  photo_uri: string | null;
  selling_price: number;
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
  try {
    const response = await fetch(`${API_BASE_URL}/boutique/${encodeURIComponent(slug)}/data`);
    const body = parseJson(await response.text());
    if (response.ok && fieldOf(body, 'success') === true) {
      const { business, articles } = body as PublicShop;
      return { success: true, data: { business, articles } };
    }
    return { success: false, errorMessage: refusalText(response.status, body, 'errorMessage') };
  } catch {
    return { success: false, errorMessage: CONNECTION_FAILED };
  }
}
