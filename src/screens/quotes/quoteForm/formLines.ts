import type { ArticleRow } from '@/db/rows';
import type { DraftResourceLine, ResourceSupplier } from '@/navigation/params/quotes';
import type {
  QuoteItemInput,
  QuoteLine,
  QuoteLineChange,
  QuoteSupplierChange,
} from '@/services/quotes/quotes';
import { readAmount } from '@/ui/typedAmounts';

type FormArticle = Pick<ArticleRow, 'id' | 'name' | 'selling_price'> & {
  article_type: QuoteLine['article_type'];
};

/** One line of the form. */
export interface QuoteFormLine {
  uiKey: string;
  /** Of a line that is stored already. */
  lineId?: string;
  article: FormArticle;
  quantity: number;
  /** As typed. */
  discount: string;
  /** Of a resource line; the first one's offer sets the price. */
  suppliers?: ResourceSupplier[];
  /** As typed, where that supplier counts in another currency. */
  price?: string;
}

/** What a supplier asks today. The currency is only named when it isn't that of the quote. */
export interface Offer {
  price: number;
  currency?: string | null;
}

/** By the supplier's article. */
export type Offers = ReadonlyMap<string, Offer>;

export const addArticle = (lines: QuoteFormLine[], article: FormArticle): QuoteFormLine[] => {
  const known = lines.find((line) => line.article.id === article.id);
  return known
    ? setQuantity(lines, known.uiKey, known.quantity + 1)
    : [...lines, { uiKey: article.id, article, quantity: 1, discount: '' }];
};

export const addResources = (
  lines: QuoteFormLine[],
  drafts: DraftResourceLine[],
  newKey: () => string,
): QuoteFormLine[] => [
  ...lines,
  ...drafts.map(({ resourceName: name, quantity, unitPrice, suppliers }) => {
    const uiKey = newKey();
    const article = { id: uiKey, name, article_type: 'RESOURCE' as const, selling_price: unitPrice ?? 0 };
    return { uiKey, article, quantity, discount: '', suppliers, ...(unitPrice === null && { price: '' }) };
  }),
];

/** A line of which nothing is left leaves the form. */
export const setQuantity = (lines: QuoteFormLine[], uiKey: string, quantity: number): QuoteFormLine[] =>
  countedLines(typeQuantity(lines, uiKey, quantity));

/** An emptied field is on its way to another number: the line, with its discount and suppliers, waits for that. */
export const typeQuantity = (lines: QuoteFormLine[], uiKey: string, quantity: number): QuoteFormLine[] =>
  lines.map((line) => (line.uiKey === uiKey ? { ...line, quantity: Math.max(quantity, 0) } : line));

export const countedLines = (lines: QuoteFormLine[]): QuoteFormLine[] =>
  lines.filter((line) => line.quantity > 0);

/** What is no number, or below zero, counts as none. */
export const discountOf = (line: QuoteFormLine): number => Math.max(0, readAmount(line.discount) ?? 0);

export const offerFor = ({ suppliers }: QuoteFormLine, offers: Offers): Offer | undefined =>
  offers.get(suppliers?.[0]?.supplierArticleId ?? '');

/** Whether the price is to be typed: a supplier's euros are no francs. */
export function asksPrice(line: QuoteFormLine, offers: Offers): boolean {
  const offer = offerFor(line, offers);
  return offer ? Boolean(offer.currency) : line.price !== undefined;
}

export function unitPriceOf(line: QuoteFormLine, offers: Offers): number {
  const { article, price } = line;
  if (!asksPrice(line, offers)) return offerFor(line, offers)?.price ?? article.selling_price;
  return price === undefined ? article.selling_price : Math.max(0, readAmount(price) ?? 0);
}

/** The first line that can't be saved, as nobody has said yet what it costs. */
export const findUnpriced = (lines: QuoteFormLine[], offers: Offers): QuoteFormLine | undefined =>
  lines.find((line) => asksPrice(line, offers) && unitPriceOf(line, offers) === 0);

export const lineTotalOf = (line: QuoteFormLine, offers: Offers): number =>
  Math.max(unitPriceOf(line, offers) * line.quantity - discountOf(line), 0);

/** "16,67%" of the line, or null when there is nothing to say. */
export function discountShare(line: QuoteFormLine, offers: Offers): string | null {
  const gross = unitPriceOf(line, offers) * line.quantity;
  const discount = discountOf(line);
  if (discount === 0 || gross <= 0) return null;
  return `${String(Math.round((discount / gross) * 10_000) / 100).replace('.', ',')}%`;
}

export function itemOf(line: QuoteFormLine, offers: Offers): QuoteItemInput {
  const { article, quantity } = line;
  const common = { quantity, discount: discountOf(line) };
  const { article_type } = article;
  return article_type === 'RESOURCE'
    ? { type: 'RESOURCE', resourceName: article.name, unitPrice: unitPriceOf(line, offers), ...common }
    : { article: { ...article, article_type }, ...common };
}

/** What was changed since the form was opened with the stored lines: another phone may have changed the rest. */
export function lineChanges(stored: QuoteLine[], lines: QuoteFormLine[], offers: Offers): QuoteLineChange[] {
  const changes = stored.flatMap((before): QuoteLineChange[] => {
    const line = lines.find(({ lineId }) => lineId === before.id);
    if (!line) return [{ type: 'REMOVE', lineId: before.id }];
    const discount = discountOf(line);
    const isTyped = line.price !== undefined && asksPrice(line, offers);
    const unitPrice = isTyped ? unitPriceOf(line, offers) : before.unit_price;
    const changed = {
      ...(line.quantity !== before.quantity && { quantity: line.quantity }),
      ...(discount !== before.discount && { discount }),
      ...(unitPrice !== before.unit_price && { unitPrice }),
    };
    return Object.keys(changed).length > 0 ? [{ type: 'REVISE', lineId: before.id, ...changed }] : [];
  });
  const added = lines
    .filter((line) => !line.lineId)
    .map((line): QuoteLineChange => ({ type: 'ADD', item: itemOf(line, offers), suppliers: line.suppliers }));
  return [...changes, ...added];
}

/** The suppliers that stored lines have got or lost. */
export function supplierChanges(
  stored: ReadonlyMap<string, ResourceSupplier[]>,
  lines: QuoteFormLine[],
): QuoteSupplierChange[] {
  return lines.flatMap(({ lineId, suppliers = [] }) => {
    const before = (lineId && stored.get(lineId)) || [];
    const isIn = (list: ResourceSupplier[]) => (one: ResourceSupplier) =>
      list.some(({ supplierArticleId }) => supplierArticleId === one.supplierArticleId);
    const removed = before.filter((supplier) => !isIn(suppliers)(supplier));
    const added = suppliers.filter((supplier) => !isIn(before)(supplier));
    return lineId && removed.length + added.length > 0 ? [{ lineId, removed, added }] : [];
  });
}
