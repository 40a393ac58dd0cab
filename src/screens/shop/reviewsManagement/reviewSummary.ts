import type { ReceivedReview } from '@/api/reviews';

export const awaitsReply = (review: ReceivedReview): boolean => !review.owner_reply;

/** What all reviews say together. */
export function summarise(reviews: readonly ReceivedReview[]) {
  const total = reviews.length;
  const sum = reviews.reduce((stars, { rating }) => stars + rating, 0);
  return {
    total,
    // Whole numbers: 4.25 has to end as 4,3, and binary fractions would sometimes round it down.
    average:
      total === 0 ? '–' : (Math.floor((20 * sum + total) / (2 * total)) / 10).toFixed(1).replace('.', ','),
    shares: [5, 4, 3, 2, 1].map((stars) => ({
      stars,
      share: total === 0 ? 0 : reviews.filter(({ rating }) => rating === stars).length / total,
    })),
  };
}
