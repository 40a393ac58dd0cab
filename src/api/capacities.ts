import { type ApiResult, authorizedFetch, directAuthorizedFetch, readNetwork as read } from './client';

export type CapabilityStatus =
  'DECLARED' | 'IN_PREPARATION' | 'AVAILABLE' | 'TEMPORARILY_UNAVAILABLE' | 'SUSPENDED' | 'ARCHIVED';

export type Availability = 'AVAILABLE' | 'UNAVAILABLE';

/** What a person can do for others: a trade, a service. */
export interface EconomicCapability {
  id: string;
  name: string;
  description: string | null;
  status: CapabilityStatus;
  /** Null until it has been declared once. */
  availability: Availability | null;
}

export interface CapabilityArticle {
  id: string;
  name: string;
  selling_price: number;
}

export type PublicationStatus = 'DRAFT' | 'PUBLISHED' | 'WITHDRAWN';

/** What shows a capacity to the network. */
export interface EconomicPublication {
  id: string;
  capacityId: string;
  ownerIdentityId: string;
  status: PublicationStatus;
}

type Reply<Data> = Promise<ApiResult<Data>>;

const capacityPath = (id: string): string => `/capacities/${encodeURIComponent(id)}`;
const publicationPath = (id: string): string => `/publications/${encodeURIComponent(id)}`;

/** The `key` of `askOnce`: sent again with the same one, it stays one capacity. */
export const createEconomicCapability = (
  capacity: { name: string; description?: string },
  key: string,
): Reply<EconomicCapability> =>
  directAuthorizedFetch('/network/capacities', {
    method: 'POST',
    body: capacity,
    headers: { 'Idempotency-Key': key },
  });

export const updateEconomicCapability = (
  capacityId: string,
  name: string,
  description: string,
): Reply<EconomicCapability> =>
  authorizedFetch(capacityPath(capacityId), { method: 'PATCH', body: { name, description } });

export const getEconomicCapability = (capacityId: string): Reply<EconomicCapability> =>
  read(capacityPath(capacityId), ['id']);

export const changeEconomicCapabilityState = (
  capacityId: string,
  targetState: CapabilityStatus,
): Reply<EconomicCapability> =>
  authorizedFetch(`${capacityPath(capacityId)}/state`, { method: 'PATCH', body: { targetState } });

/** The first time; later it is updated. */
export const declareEconomicCapabilityAvailability = (
  capacityId: string,
  availability: Availability,
): Reply<EconomicCapability> =>
  authorizedFetch(`${capacityPath(capacityId)}/availability`, { method: 'POST', body: { availability } });

export const updateEconomicCapabilityAvailability = (
  capacityId: string,
  availability: Availability,
): Reply<EconomicCapability> =>
  authorizedFetch(`${capacityPath(capacityId)}/availability`, { method: 'PATCH', body: { availability } });

/** A person's identity has the person's id. */
export const getIdentityEconomicCapabilities = (identityId: string): Reply<EconomicCapability[]> =>
  read(`/identities/${encodeURIComponent(identityId)}/capacities`, 'list');

export const getCapabilityArticles = (capacityId: string): Reply<{ articles: CapabilityArticle[] }> =>
  read(`${capacityPath(capacityId)}/articles`, ['articles']);

/** The whole new list. */
export const setCapabilityArticles = (capacityId: string, articleIds: string[]): Promise<ApiResult> =>
  authorizedFetch(`${capacityPath(capacityId)}/articles`, { method: 'PUT', body: { articleIds } });

export const createEconomicPublication = (capacityId: string): Reply<EconomicPublication> =>
  authorizedFetch('/publications', { method: 'POST', body: { capacityId } });

export const getEconomicPublication = (publicationId: string): Reply<EconomicPublication> =>
  read(publicationPath(publicationId), ['id']);

export const publishEconomicPublication = (publicationId: string): Reply<EconomicPublication> =>
  authorizedFetch(`${publicationPath(publicationId)}/publish`, { method: 'POST' });

export const changeEconomicPublicationState = (
  publicationId: string,
  targetState: PublicationStatus,
): Reply<EconomicPublication> =>
  authorizedFetch(`${publicationPath(publicationId)}/state`, { method: 'PATCH', body: { targetState } });

export const removeEconomicPublication = (publicationId: string): Reply<EconomicPublication> =>
  authorizedFetch(`${publicationPath(publicationId)}/remove`, { method: 'POST' });

export const getCapabilityEconomicPublications = (capacityId: string): Reply<EconomicPublication[]> =>
  read(`${capacityPath(capacityId)}/publications`, 'list');
