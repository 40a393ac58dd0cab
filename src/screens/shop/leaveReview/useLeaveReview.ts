import { useState } from 'react';
import type { ApiResult } from '@/api/client';
import { rateArticle, rateBusiness, rateEmployee } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { useSubmission } from '@/ui/useSubmission';

export interface Rating {
  rating: number;
  comment: string;
  /** In the order in which they were chosen. */
  tags: readonly string[];
}

const blank: Rating = { rating: 0, comment: '', tags: [] };

/** "Accueil · Qualité — Merci": the chosen tags, then what was typed. */
export function reviewText({ comment, tags }: Pick<Rating, 'comment' | 'tags'>): string | undefined {
  return [tags.join(' · '), comment.trim()].filter(Boolean).join(' — ') || undefined;
}

/** One thing that is rated, sent by itself. What the service refuses stays, to be sent again. */
export function useRating(send: (rating: number, comment?: string) => Promise<ApiResult>) {
  const { t } = useTranslation();
  const [typed, setTyped] = useState(blank);
  const [done, setDone] = useState(false);
  const { submit, busy, error } = useSubmission();
  return {
    ...typed,
    done,
    busy,
    error,
    change: (part: Partial<Rating>) => setTyped((earlier) => ({ ...earlier, ...part })),
    confirm: () =>
      submit(async () => {
        const { success, errorMessage } = await send(typed.rating, reviewText(typed));
        if (!success) throw new Error(errorMessage ?? t('common.error'));
        setDone(true);
      }),
  };
}

/** How each part of the purchase is rated. */
export function useSenders() {
  const { saleId, boutiqueSlug } = useParams<'LeaveReview'>();
  return {
    ofBusiness: (rating: number, comment?: string) =>
      rateBusiness(boutiqueSlug ?? '', { rating, comment, saleId }),
    ofEmployee: (rating: number, comment?: string) => rateEmployee(saleId, { rating, comment }),
    ofArticle: (articleId: string) => (rating: number, comment?: string) =>
      rateArticle(saleId, { rating, comment, articleId }),
  };
}
