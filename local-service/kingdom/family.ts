import type { Family } from '../family';

/** Referrals and commission programs. */
export const kingdom: Family = {};
