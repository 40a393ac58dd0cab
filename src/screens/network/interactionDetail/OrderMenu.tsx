import type { OrderActions } from './useOrderActions';

/** What the user can do with the order of the pressed message, in the name of who speaks. */
export const OrderMenu = (_menu: { orders: OrderActions; speakingId: string }) => null;
