import { useState } from 'react';
import {
  getBusinessBoutiqueReviews,
  getBusinessEmployeeReviews,
  getBusinessReviews,
  type ReceivedReview,
  type ReceivedReviews,
  replyToReview,
} from '@/api/reviews';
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
  const { tellFailure } = useOutcomeDialogs();
  /** Accepted, whatever the lists say until they have been read again. */
  const [answers, setAnswers] = useState<Record<string, string>>({});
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
    answer: async (reviewId: string, text: string) => {
      const { success, errorMessage } = await replyToReview(reviewId, text);
      if (success) setAnswers((known) => ({ ...known, [reviewId]: text }));
      // After a lost reply too: it may have arrived.
      await reload();
      if (!success) await tellFailure(errorMessage);
    },
  };
}

async function sectionOf(reply: ReceivedReviews): Promise<ReviewSection> {
  const { success, data, errorMessage } = await reply;
  return success && data ? { reviews: data.reviews } : { reviews: null, errorMessage };
}
