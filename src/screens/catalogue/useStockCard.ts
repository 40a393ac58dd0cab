/*
 * Joins the stored stock of one product with what is being typed over it. A field shows its typed
 * text if there is one, else the loaded figure. Both texts are read as numbers at each render, and
 * `confirm` hands those numbers to the services and loads the card again. Loading drops the typed
 * texts, so the fields then follow the stored figures.
 */
import { useState } from 'react';
import { updateArticle } from '@/services/articles';
import { correctStock, getStockCardDetail } from '@/services/stock';
import { readUnsigned } from '@/ui/readNumber';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useSubmission } from '@/ui/useSubmission';

/** One product's stock, and the form that brings it to what was counted. */
export function useStockCard(articleId: string, userId: string) {
  const [adjusting, setAdjusting] = useState(false);
  // A missing key means the field is untouched. An emptied field holds '' and stays empty, since
  // `??` falls back only on null or undefined.
  const [typed, setTyped] = useState<{ quantity?: string; threshold?: string }>({});
  const { busy, error, submit, showError } = useSubmission();
  const { data: detail, reload } = useCachedLoad(`stockCard:${articleId}`, async () => {
    const loaded = await getStockCardDetail(articleId);
    setTyped({});
    return loaded;
  });

  const quantity = typed.quantity ?? String(detail?.currentStock ?? '');
  const threshold = typed.threshold ?? String(detail?.article.low_stock_threshold ?? '');
  const actual = readUnsigned(quantity);
  const lowStockThreshold = readUnsigned(threshold);

  const confirm = () =>
    submit(async () => {
      if (actual === null || lowStockThreshold === null) return;
      // The order matters on failure: a step that throws skips those after it, so the form stays
      // open.
      await correctStock(articleId, actual, userId);
      await updateArticle(articleId, { lowStockThreshold }, userId);
      await reload();
      setAdjusting(false);
    });
  return {
    detail,
    adjusting,
    busy,
    error,
    quantity,
    setQuantity: (text: string) => setTyped({ ...typed, quantity: text }),
    threshold,
    setThreshold: (text: string) => setTyped({ ...typed, threshold: text }),
    thresholdMissing: lowStockThreshold === null,
    canConfirm: actual !== null && lowStockThreshold !== null,
    setAdjusting: (next: boolean) => {
      showError(null);
      setAdjusting(next);
    },
    confirm,
  };
}

export type StockCard = ReturnType<typeof useStockCard>;
