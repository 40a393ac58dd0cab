import { type ApiResult, authorizedFetch } from './client';

/** The matches that the service has found for the user, all or those in one state. */
export const getMyEconomicOpportunities = (state?: string): Promise<ApiResult<unknown[]>> =>
  authorizedFetch(`/opportunities${state ? `?state=${encodeURIComponent(state)}` : ''}`, { method: 'GET' });
