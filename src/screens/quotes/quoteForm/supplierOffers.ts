import type { ResourceSupplier } from '@/navigation/params/quotes';
import { askSupplierOffers } from '@/services/catalogue/supplierOffers';
import { inTime } from '@/services/inTime';
import { LONGEST_WAIT_FOR_OFFERS_MS } from '@/services/quotes/quotePrices';
import { isForeign } from '@/services/shop/money';
import type { Offers, QuoteFormLine } from './formLines';

export const suppliersOf = (lines: QuoteFormLine[]): ResourceSupplier[] =>
  lines.flatMap((line) => (line.suppliers ?? []).filter((supplier) => supplier.supplierArticleId));

/** Today's prices of the given suppliers, as far as they answer, for a quote in this currency. */
export const askOffers = async (suppliers: ResourceSupplier[], own: string): Promise<Offers> =>
  new Map(
    [...(await askSupplierOffers(suppliers))].flatMap(([article, { price, currency }]) =>
      price ? [[article, isForeign(currency, own) ? { price, currency } : { price }] as const] : [],
    ),
  );

/** The same for a quote that is being saved. Who doesn't answer in time keeps the last price: opening it asks them again. */
export async function askNewestOffers(
  suppliers: ResourceSupplier[],
  own: string,
  known: Offers,
): Promise<Offers> {
  if (suppliers.length === 0) return known;
  const newest = await inTime(askOffers(suppliers, own), LONGEST_WAIT_FOR_OFFERS_MS);
  return newest === 'late' ? known : new Map([...known, ...newest]);
}
