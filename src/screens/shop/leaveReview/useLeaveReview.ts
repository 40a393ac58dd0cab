import { useState } from 'react';
import type { ApiResult } from '@/api/client';
import { rateArticle, rateBusiness, rateEmployee } from '@/api/shop';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { isSameData } from '@/services/sameData';
import { useSubmission } from '@/ui/useSubmission';

export interface Rating {
  rating: number;
  comment: string;
  /** In the order in which they were chosen. */
  tags: readonly string[];
}

const blank: Rating = { rating: 0, comment: '', tags: [] };

/** What was filled in and not sent yet, by what it rates. */
export function useUnsentRatings() {
  const [unsent, setUnsent] = useState<Readonly<Record<string, Rating>>>({});
  const [onTheirWay, setOnTheirWay] = useState(0);
  return {
    isSending: onTheirWay > 0,
    isAnyBegun: Object.values(unsent).some((rating) => !isSameData(rating, blank)),
    of: (subject: string, send: RatingInput['send']): RatingInput => ({
      typed: unsent[subject] ?? blank,
      change: (part) =>
        setUnsent((earlier) => ({ ...earlier, [subject]: { ...blank, ...earlier[subject], ...part } })),
      send: async (rating, comment) => {
        setOnTheirWay((count) => count + 1);
        try {
          return await send(rating, comment);
        } finally {
          setOnTheirWay((count) => count - 1);
        }
      },
    }),
  };
}

/** "Accueil · Qualité — Merci": the chosen tags, then what was typed. */
export function reviewText({ comment, tags }: Pick<Rating, 'comment' | 'tags'>): string | undefined {
  return [tags.join(' · '), comment.trim()].filter(Boolean).join(' — ') || undefined;
}

export interface RatingInput {
  typed: Rating;
  change: (part: Partial<Rating>) => void;
  send: (rating: number, comment?: string) => Promise<ApiResult>;
}

/** One thing that is rated, sent by itself. What the service refuses stays, to be sent again. */
export function useRating({ typed, change, send }: RatingInput) {
  const { t } = useTranslation();
  const [done, setDone] = useState(false);
  const { submit, busy, error } = useSubmission();
  return {
    ...typed,
    done,
    busy,
    error,
    change,
    confirm: () =>
      submit(async () => {
        const { success, errorMessage } = await send(typed.rating, reviewText(typed));
        if (!success) throw new Error(errorMessage ?? t('common.error'));
        setDone(true);
        change(blank);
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
