import { type ApiResult, directAuthorizedFetch } from './client';

export interface NetworkOrder {
  id: string;
  /** The message of its conversation that holds it. */
  source_message_id: string | null;
}

export const getOrderById = (orderId: string): Promise<ApiResult<{ order: NetworkOrder }>> =>
  directAuthorizedFetch(`/orders/${encodeURIComponent(orderId)}`, { method: 'GET' });
