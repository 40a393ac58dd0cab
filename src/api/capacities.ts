import { type ApiResult, network } from './client';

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
): Reply<EconomicCapability> => network.post('/capacities', capacity, key);

export const updateEconomicCapability = (
  capacityId: string,
  name: string,
  description: string,
): Reply<EconomicCapability> => network.patch(capacityPath(capacityId), { name, description });

export const getEconomicCapability = (capacityId: string): Reply<EconomicCapability> =>
  network.read(capacityPath(capacityId), ['id']);

export const changeEconomicCapabilityState = (
  capacityId: string,
  targetState: CapabilityStatus,
): Reply<EconomicCapability> => network.patch(`${capacityPath(capacityId)}/state`, { targetState });

/** The first time; later it is updated. */
export const declareEconomicCapabilityAvailability = (
  capacityId: string,
  availability: Availability,
): Reply<EconomicCapability> => network.post(`${capacityPath(capacityId)}/availability`, { availability });

export const updateEconomicCapabilityAvailability = (
  capacityId: string,
  availability: Availability,
): Reply<EconomicCapability> => network.patch(`${capacityPath(capacityId)}/availability`, { availability });

/** A person's identity has the person's id. */
export const getIdentityEconomicCapabilities = (identityId: string): Reply<EconomicCapability[]> =>
  network.read(`/identities/${encodeURIComponent(identityId)}/capacities`, 'list');

export const getCapabilityArticles = (capacityId: string): Reply<{ articles: CapabilityArticle[] }> =>
  network.read(`${capacityPath(capacityId)}/articles`, ['articles']);

/** The whole new list. */
export const setCapabilityArticles = (capacityId: string, articleIds: string[]): Promise<ApiResult> =>
  network.put(`${capacityPath(capacityId)}/articles`, { articleIds });

export const createEconomicPublication = (capacityId: string): Reply<EconomicPublication> =>
  network.post('/publications', { capacityId });

export const getEconomicPublication = (publicationId: string): Reply<EconomicPublication> =>
  network.read(publicationPath(publicationId), ['id']);

export const publishEconomicPublication = (publicationId: string): Reply<EconomicPublication> =>
  network.post(`${publicationPath(publicationId)}/publish`);

export const changeEconomicPublicationState = (
  publicationId: string,
  targetState: PublicationStatus,
): Reply<EconomicPublication> => network.patch(`${publicationPath(publicationId)}/state`, { targetState });

export const removeEconomicPublication = (publicationId: string): Reply<EconomicPublication> =>
  network.post(`${publicationPath(publicationId)}/remove`);

export const getCapabilityEconomicPublications = (capacityId: string): Reply<EconomicPublication[]> =>
  network.read(`${capacityPath(capacityId)}/publications`, 'list');
