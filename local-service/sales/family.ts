import type { Family } from '../family';

/** Sales, and change due that is paid back over the line. */
export const sales: Family = {};
