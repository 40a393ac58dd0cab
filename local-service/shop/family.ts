import type { Family } from '../family';

/** Online shops, orders and reservations. */
export const shop: Family = {};
