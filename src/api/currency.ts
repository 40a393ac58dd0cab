import { type ApiResult, read } from './client';

/** How much of each currency 1 F is worth. */
export type Rates = Record<string, number>;

export const getCurrencyRates = (): Promise<ApiResult<{ rates: Rates }>> => read('/currency/rates');
