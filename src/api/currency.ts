import { type ApiResult, directAuthorizedFetch } from './client';

/** How much of each currency 1 F is worth. */
export type Rates = Record<string, number>;

export const getCurrencyRates = (): Promise<ApiResult<{ rates: Rates }>> =>
  directAuthorizedFetch('/currency/rates', { method: 'GET' });
