import { useState } from 'react';
import type { ArticleParams } from '@/navigation/params/catalogue';
import { useNewsFirst } from '@/navigation/useNewsFirst';
import { updateArticle } from '@/services/catalogue/articles';
import { correctStock, getStockCardDetail } from '@/services/catalogue/stock';
import { readUnsigned } from '@/ui/readNumber';
import { useAfterPull } from '@/ui/useAfterPull';
import { useCachedLoad } from '@/ui/useCachedLoad';
import { useSubmission } from '@/ui/useSubmission';

interface AdjustmentForm {
  open: boolean;
  /** What was typed; until then the inputs show what is stored. */
  quantity?: string;
  threshold?: string;
}

const closedForm: AdjustmentForm = { open: false };

/** One product's stock, and the form that brings it to what was counted. */
export function useStockCard({ businessId, userId, articleId }: ArticleParams) {
  const [form, setForm] = useState(closedForm);
  const { busy, error, submit, showError } = useSubmission();
  const { data: detail, reload } = useCachedLoad(`stockCard:${articleId}`, async () => {
    const loaded = await getStockCardDetail(articleId);
    setForm((typed) => (typed.open ? typed : closedForm));
    return loaded;
  });
  useAfterPull(reload);

  const quantity = form.quantity ?? String(detail?.currentStock ?? '');
  const threshold = form.threshold ?? String(detail?.article.low_stock_threshold ?? '');
  const actual = readUnsigned(quantity);
  const lowStockThreshold = readUnsigned(threshold);

  // Left as it was shown, it is no count: it may be below zero, and sales that came in since then stay.
  const isCounted = form.quantity !== undefined;
  const canConfirm = lowStockThreshold !== null && !(isCounted && actual === null);

  // The shelf is counted between the opening of the form and the first figure.
  const question = isCounted ? 'counted' : 'opened';
  const hearNews = useNewsFirst({ businessId, userId, question: form.open ? question : null });

  const confirm = () =>
    submit(async () => {
      if (!canConfirm) return;
      await hearNews();
      await correctStock(articleId, isCounted ? actual : null, userId);
      if (form.threshold !== undefined) await updateArticle(articleId, { lowStockThreshold }, userId);
      await reload();
      setForm(closedForm);
    });

  /** What is typed while a count is being written would be gone with the form, and look as if it had been taken. */
  const change = (part: Partial<AdjustmentForm>) => {
    if (!busy) setForm((typed) => ({ ...typed, ...part }));
  };
  return {
    detail,
    adjusting: form.open,
    busy,
    error,
    quantity,
    setQuantity: (text: string) => change({ quantity: text }),
    threshold,
    setThreshold: (text: string) => change({ threshold: text }),
    thresholdMissing: lowStockThreshold === null,
    canConfirm,
    setAdjusting: (open: boolean) => {
      showError(null);
      setForm({ open });
    },
    confirm,
  };
}

export type StockCard = ReturnType<typeof useStockCard>;
