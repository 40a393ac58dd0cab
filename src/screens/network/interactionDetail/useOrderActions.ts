import type { InteractionMessage } from '@/api/conversations';
import type { NetworkOrder } from '@/api/orders';
import type { UserActs } from './userActs';

export type OrderActions = ReturnType<typeof useOrderActions>;

/** The orders among a conversation's messages, and what the user can do with them. */
export function useOrderActions(_acts: UserActs) {
  return {
    /** By the id of the message that carries the order. */
    orders: {} as Record<string, NetworkOrder | undefined>,
    /** Finds out how the orders among these messages stand; called with what each load and each poll has brought. */
    follow: async (_messages: InteractionMessage[]): Promise<void> => {},
    /** While something waits for the service. */
    busy: false,
    /** Nothing is polled then. */
    isMenuOpen: false,
    openMenu: (_message: InteractionMessage, _pressedAt: number): void => {},
  };
}
