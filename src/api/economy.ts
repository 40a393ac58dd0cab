import { type ApiResult, network } from './client';
import type { EconomicInteraction } from './conversations';

export type OpportunityStatus = 'DETECTED' | 'REVEALED' | 'EXPLORED' | 'IN_PROGRESS' | 'FULFILLED' | 'CLOSED';

/** What somebody needs matches what somebody else can do. */
export interface EconomicOpportunity {
  id: string;
  needId: string;
  publicationIds: string[];
  status: OpportunityStatus;
}

export interface EconomicNeed {
  id: string;
  description: string;
  /** Whose need it is. */
  identityId: string;
}

export type ProcessStatus =
  'INITIATED' | 'IN_PREPARATION' | 'IN_PROGRESS' | 'SUSPENDED' | 'RESUMED' | 'FINISHED' | 'CLOSED';

export type ProcessFamily = 'PREPARATION' | 'ENGAGEMENT' | 'EXECUTION' | 'CLOSURE';

/** What two people do together about an opportunity. */
export interface EconomicProcess {
  id: string;
  status: ProcessStatus;
  processFamily: ProcessFamily;
  opportunityIds: string[];
}

type Reply<Data> = Promise<ApiResult<Data>>;

const opportunityPath = (id: string): string => `/opportunities/${encodeURIComponent(id)}`;
const processPath = (id: string): string => `/processes/${encodeURIComponent(id)}`;

/** The matches that the service has found for the user, all or those in one state. */
export const getMyEconomicOpportunities = (state?: OpportunityStatus): Reply<EconomicOpportunity[]> =>
  network.read(`/opportunities${state ? `?state=${encodeURIComponent(state)}` : ''}`, 'list');

export const getEconomicOpportunity = (opportunityId: string): Reply<EconomicOpportunity> =>
  network.read(opportunityPath(opportunityId), ['id', 'publicationIds']);

export const changeEconomicOpportunityState = (
  opportunityId: string,
  targetState: OpportunityStatus,
): Reply<EconomicOpportunity> => network.patch(`${opportunityPath(opportunityId)}/state`, { targetState });

export const getOpportunityEconomicInteractions = (opportunityId: string): Reply<EconomicInteraction[]> =>
  network.read(`${opportunityPath(opportunityId)}/interactions`, 'list');

export const getEconomicNeed = (needId: string): Reply<EconomicNeed> =>
  network.read(`/needs/${encodeURIComponent(needId)}`, ['id']);

/**
 * Turns what people have talked about into something they do together. The `key` of `askOnce`: sent again with the
 * same one, it stays one process.
 */
export const createEconomicProcess = (
  opportunityIds: string[],
  interactionIds: string[],
  processFamily: ProcessFamily,
  key: string,
): Reply<EconomicProcess> =>
  network.post('/processes', { opportunityIds, interactionIds, processFamily }, key);

export const getEconomicProcess = (processId: string): Reply<EconomicProcess> =>
  network.read(processPath(processId), ['id', 'opportunityIds']);

export const changeEconomicProcessState = (
  processId: string,
  targetState: ProcessStatus,
): Reply<EconomicProcess> => network.patch(`${processPath(processId)}/state`, { targetState });
