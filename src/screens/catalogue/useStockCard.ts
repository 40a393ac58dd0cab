import { useState } from 'react';
import { updateArticle } from '@/services/articles';
import { correctStock, getStockCardDetail } from '@/services/stock';
import { friendlyError } from '@/ui/friendlyError';
import { readQuantity } from '@/ui/readNumber';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

/** One product's stock, and the form that brings it to what was counted. */
export function useStockCard(articleId: string, userId: string) {
  const [step, setStep] = useState<'view' | 'adjust' | 'saving'>('view');
  const [typed, setTyped] = useState<{ quantity?: string; threshold?: string }>({});
  const [error, setError] = useState('');
  const guard = useSubmitGuard();
  const { data: detail, reload } = useCachedLoad(`stockCard:${articleId}`, async () => {
    const loaded = await getStockCardDetail(articleId);
    setTyped({});
    return loaded;
  });

  const quantity = typed.quantity ?? String(detail?.currentStock ?? '');
  const threshold = typed.threshold ?? String(detail?.article.low_stock_threshold ?? '');
  const actual = readQuantity(quantity);
  const lowStockThreshold = readQuantity(threshold);

  const confirm = () =>
    guard(async () => {
      if (actual === null || lowStockThreshold === null) return;
      setStep('saving');
      setError('');
      try {
        await correctStock(articleId, actual, userId);
        await updateArticle(articleId, { lowStockThreshold }, userId);
      } catch (failure) {
        setError(friendlyError(failure));
        setStep('adjust');
        return;
      }
      await reload();
      setStep('view');
    });

  const goTo = (next: 'view' | 'adjust') => {
    setError('');
    setStep(next);
  };
  return {
    detail,
    step,
    error,
    quantity,
    setQuantity: (text: string) => setTyped({ ...typed, quantity: text }),
    threshold,
    setThreshold: (text: string) => setTyped({ ...typed, threshold: text }),
    thresholdMissing: lowStockThreshold === null,
    canConfirm: actual !== null && lowStockThreshold !== null,
    adjust: () => goTo('adjust'),
    cancel: () => goTo('view'),
    confirm,
  };
}

export type StockCard = ReturnType<typeof useStockCard>;
