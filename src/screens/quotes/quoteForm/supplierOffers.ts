import type { ResourceSupplier } from '@/navigation/params/quotes';
import { askSupplierOffers } from '@/services/catalogue/supplierOffers';
import { inTime } from '@/services/inTime';
import { isForeign } from '@/services/shop/money';
import type { Offers, QuoteFormLine } from './formLines';

/** How long a quote waits for its suppliers before it is saved: opening it asks them again. */
const LONGEST_WAIT_MS = 5_000;

export const suppliersOf = (lines: QuoteFormLine[]): ResourceSupplier[] =>
  lines.flatMap((line) => (line.suppliers ?? []).filter((supplier) => supplier.supplierArticleId));

/** Today's prices of the given suppliers, as far as they answer, for a quote in this currency. */
export const askOffers = async (suppliers: ResourceSupplier[], own: string): Promise<Offers> =>
  new Map(
    [...(await askSupplierOffers(suppliers))].flatMap(([article, { price, currency }]) =>
      price ? [[article, isForeign(currency, own) ? { price, currency } : { price }] as const] : [],
    ),
  );

/** The same for somebody who waits with a finger on the button; who doesn't answer in time keeps the last price. */
export async function askNewestOffers(
  suppliers: ResourceSupplier[],
  own: string,
  known: Offers,
): Promise<Offers> {
  if (suppliers.length === 0) return known;
  const newest = await inTime(askOffers(suppliers, own), LONGEST_WAIT_MS);
  return newest === 'late' ? known : new Map([...known, ...newest]);
}
