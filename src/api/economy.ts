import { type ApiResult, authorizedFetch } from './client';

/** The matches that the service has found for the user, all or those in one state. */
export const getMyEconomicOpportunities = (state?: string): Promise<ApiResult<unknown[]>> =>
  authorizedFetch(`/opportunities${state ? `?state=${encodeURIComponent(state)}` : ''}`, { method: 'GET' });

/** Turns what people have talked about into something they do together. */
export const createEconomicProcess = (
  opportunityIds: string[],
  interactionIds: string[],
  processFamily: string,
): Promise<ApiResult<{ id: string }>> =>
  authorizedFetch('/processes', { method: 'POST', body: { opportunityIds, interactionIds, processFamily } });
