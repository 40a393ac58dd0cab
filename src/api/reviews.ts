import { type ApiResult, post, read as readFromService } from './client';
import { loadRead } from './offlineCache';
import type { Review } from './shop';

// What buyers say of a business, as its owner reads and answers it.

export interface ReceivedReview extends Review {
  id: string;
  /** Empty until the owner has answered. */
  owner_reply?: string | null;
  article_name?: string | null;
  employee_name?: string | null;
}

export type ReceivedReviews = Promise<ApiResult<{ reviews: ReceivedReview[] }>>;

/** Of its articles. */
export const getBusinessReviews = (businessId: string): ReceivedReviews => read(businessId, 'reviews');

export const getBusinessEmployeeReviews = (businessId: string): ReceivedReviews =>
  read(businessId, 'employee-reviews');

/** Of the business itself. */
export const getBusinessBoutiqueReviews = (businessId: string): ReceivedReviews =>
  read(businessId, 'boutique-reviews');

/** A list that can't be read now stays as it was last received, also when the service itself is unwell. */
async function read(businessId: string, list: string): ReceivedReviews {
  const path = `/businesses/${encodeURIComponent(businessId)}/${list}`;
  const reply = await readFromService<{ reviews: ReceivedReview[] }>(path, ['reviews']);
  if (reply.success && reply.data) return reply;
  const stored = await loadRead(path);
  return stored ? { success: true, data: stored.data as { reviews: ReceivedReview[] } } : reply;
}

/** One answer to each review, for good. */
export const replyToReview = (reviewId: string, reply: string): Promise<ApiResult> =>
  post(`/reviews/${encodeURIComponent(reviewId)}/reply`, { reply });
