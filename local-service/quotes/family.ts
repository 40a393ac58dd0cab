import type { Family } from '../family';

/** Quotes that others open. */
export const quotes: Family = {};
