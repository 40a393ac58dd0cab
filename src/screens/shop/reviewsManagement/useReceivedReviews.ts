import { useState } from 'react';
import {
  getBusinessBoutiqueReviews,
  getBusinessEmployeeReviews,
  getBusinessReviews,
  type ReceivedReview,
  type ReceivedReviews as Reply,
  replyToReview,
} from '@/api/reviews';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { useCachedLoad } from '@/ui/useCachedLoad';

/** The reviews of one kind, or why they can't be read. */
export interface ReviewSection {
  reviews: ReceivedReview[] | null;
  errorMessage?: string;
}

export interface Reviews {
  ofBusiness: ReviewSection;
  ofArticles: ReviewSection;
  ofEmployees: ReviewSection;
}

export function useReceivedReviews() {
  const { businessId } = useParams<'ReviewsManagement'>();
  const { t } = useTranslation();
  const { tellFailure } = useOutcomeDialogs();
  /** Accepted, whatever the lists say until they have been read again. */
  const [answers, setAnswers] = useState<Record<string, string>>({});
  /** Typed under a review and not sent yet: closing its section must not lose it. */
  const [drafts, setDrafts] = useState<Record<string, string>>({});
  const { data, reload } = useCachedLoad(`reviews:${businessId}`, async (): Promise<Reviews> => {
    const [ofArticles, ofEmployees, ofBusiness] = await Promise.all(
      [getBusinessReviews, getBusinessEmployeeReviews, getBusinessBoutiqueReviews].map((read) =>
        sectionOf(read(businessId)),
      ),
    );
    return { ofArticles: ofArticles!, ofEmployees: ofEmployees!, ofBusiness: ofBusiness! };
  });

  const withAnswers = (section: ReviewSection): ReviewSection => ({
    ...section,
    reviews:
      section.reviews?.map((review) => ({
        ...review,
        owner_reply: review.owner_reply || answers[review.id],
      })) ?? null,
  });

  return {
    reviews: data && {
      ofBusiness: withAnswers(data.ofBusiness),
      ofArticles: withAnswers(data.ofArticles),
      ofEmployees: withAnswers(data.ofEmployees),
    },
    retry: reload,
    drafts,
    write: (reviewId: string, text: string) => setDrafts((others) => ({ ...others, [reviewId]: text })),
    answer: async (reviewId: string) => {
      const text = drafts[reviewId]?.trim();
      if (!text) return;
      const { success, errorMessage } = await replyToReview(reviewId, text);
      if (success) setAnswers((known) => ({ ...known, [reviewId]: text }));
      // After a lost reply too: it may have arrived.
      await Promise.all([reload(), !success && tellFailure(errorMessage, t('reviewsManagement.errorTitle'))]);
    },
  };
}

export type ReceivedReviews = ReturnType<typeof useReceivedReviews>;

async function sectionOf(reply: Reply): Promise<ReviewSection> {
  const { success, data, errorMessage } = await reply;
  return success && data ? { reviews: data.reviews } : { reviews: null, errorMessage };
}
