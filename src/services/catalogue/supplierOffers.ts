import type { ApiResult } from '@/api/client';
import { getSupplierArticleOffer, type SupplierArticleOffer } from '@/api/discovery';

/** What a supplier says today of one of its articles. */
export interface SupplierOffer extends Omit<SupplierArticleOffer, 'sellingPrice'> {
  /** Above 0; null when it names none: nothing, or less, is no price. */
  price: number | null;
}

export async function askSupplierOffer(
  supplierBusinessId: string,
  supplierArticleId: string,
): Promise<ApiResult<SupplierOffer>> {
  const { data, ...reply } = await getSupplierArticleOffer(supplierBusinessId, supplierArticleId);
  if (!data) return reply;
  const { sellingPrice, ...offer } = data;
  const price = data.found ? Number(sellingPrice) : 0;
  return { ...reply, data: { ...offer, price: price > 0 && Number.isFinite(price) ? price : null } };
}

export interface SuppliedArticle {
  supplierBusinessId: string;
  supplierArticleId: string;
}

/** The offers of those that answer, by the supplier's article. */
export async function askSupplierOffers(
  suppliers: readonly SuppliedArticle[],
): Promise<Map<string, SupplierOffer>> {
  const offers = new Map<string, SupplierOffer>();
  await Promise.all(
    suppliers.map(async ({ supplierBusinessId, supplierArticleId }) => {
      const { success, data } = await askSupplierOffer(supplierBusinessId, supplierArticleId);
      if (success && data) offers.set(supplierArticleId, data);
    }),
  );
  return offers;
}
