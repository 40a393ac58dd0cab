import { useEffect, useRef, useState } from 'react';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { countedLines, type Offers, type QuoteFormLine, setQuantity, typeQuantity } from './formLines';
import { askOffers, suppliersOf } from './supplierOffers';

/** The lines of a quote that is being written, and what their suppliers ask today. */
export function useFormLines(businessId: string, userId: string) {
  const navigation = useNavigation();
  const { currency } = useSession();
  const [lines, setLines] = useState<QuoteFormLine[]>([]);
  const [offers, setOffers] = useState<Offers>(new Map());

  // Asked once for each supplier: what a keystroke changes is no new question.
  const asked = useRef(new Set<string>());
  useEffect(() => {
    const unknown = suppliersOf(lines).filter(
      ({ supplierArticleId: id }) => !offers.has(id) && !asked.current.has(id),
    );
    if (unknown.length === 0) return;
    for (const { supplierArticleId } of unknown) asked.current.add(supplierArticleId);
    void askOffers(unknown, currency).then((found) => {
      for (const { supplierArticleId } of unknown) asked.current.delete(supplierArticleId);
      if (found.size > 0) setOffers((known) => new Map([...known, ...found]));
    });
  }, [lines]);

  // The same from keystroke to keystroke: of sixty lines, only the one that is typed in is drawn again.
  const lineActions = {
    change: (uiKey: string, changes: Partial<QuoteFormLine>) =>
      setLines((before) => before.map((line) => (line.uiKey === uiKey ? { ...line, ...changes } : line))),
    setQuantity: (uiKey: string, quantity: number) =>
      setLines((before) => setQuantity(before, uiKey, quantity)),
    typeQuantity: (uiKey: string, text: string) =>
      setLines((before) => typeQuantity(before, uiKey, Number.parseInt(text, 10) || 0)),
    leaveQuantity: () => setLines(countedLines),
    remove: (uiKey: string) => setLines((before) => before.filter((line) => line.uiKey !== uiKey)),
    manageSuppliers: ({ uiKey, article, quantity, suppliers = [] }: QuoteFormLine) =>
      navigation.navigate('QuoteResourceLink', {
        businessId,
        userId,
        manageSuppliersFor: { lineKey: uiKey, resourceName: article.name, quantity, suppliers },
      }),
  };
  return { lines, setLines, offers, lineActions };
}

export type LineActions = ReturnType<typeof useFormLines>['lineActions'];
