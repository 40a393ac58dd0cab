import type { Family } from '../family';

/** Articles and their suppliers. */
export const catalogue: Family = {};
