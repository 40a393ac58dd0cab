import { type ApiResult, directAuthorizedFetch } from './client';

/** The money that the service keeps for a business. */
export const getBusinessBalance = (businessId: string): Promise<ApiResult<{ balance: number }>> =>
  directAuthorizedFetch(`/businesses/${businessId}/balance`, { method: 'GET' });
