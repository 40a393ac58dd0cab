import { getSupplierArticleOffer } from '@/api/discovery';
import type { ResourceSupplier } from '@/navigation/params/quotes';
import type { Offers, QuoteFormLine } from './formLines';

/** How long a quote waits for its suppliers before it is saved: opening it asks them again. */
const LONGEST_WAIT_MS = 5_000;

export const suppliersOf = (lines: QuoteFormLine[]): ResourceSupplier[] =>
  lines.flatMap((line) => (line.suppliers ?? []).filter((supplier) => supplier.supplierArticleId));

/** Today's prices of the given suppliers, as far as they answer. */
export async function askOffers(suppliers: ResourceSupplier[]): Promise<Offers> {
  const offers = new Map<string, number>();
  await Promise.all(
    suppliers.map(async ({ supplierBusinessId, supplierArticleId }) => {
      const { success, data } = await getSupplierArticleOffer(supplierBusinessId, supplierArticleId);
      if (success && data?.found && data.sellingPrice != null) {
        offers.set(supplierArticleId, Number(data.sellingPrice));
      }
    }),
  );
  return offers;
}

/** The same for somebody who waits with a finger on the button; who doesn't answer in time keeps the last price. */
export async function askNewestOffers(suppliers: ResourceSupplier[], known: Offers): Promise<Offers> {
  if (suppliers.length === 0) return known;
  const tooLate = new Promise<null>((resolve) => setTimeout(resolve, LONGEST_WAIT_MS, null));
  const newest = await Promise.race([askOffers(suppliers), tooLate]);
  return new Map([...known, ...(newest ?? [])]);
}
