import { useState } from 'react';
import type { InteractionMessage } from '@/api/conversations';
import { useOrders } from './useOrders';
import type { UserActs } from './userActs';

export interface OpenMenu {
  message: InteractionMessage;
  /** How far down the screen it was pressed. */
  pressedAt: number;
}

/** The orders of a conversation, and the menu of what the user can do with one of them. */
export function useOrderActions(acts: UserActs) {
  const orders = useOrders(acts);
  const [menu, setMenu] = useState<OpenMenu | null>(null);
  const [running, setRunning] = useState(0);
  const [waiting, setWaiting] = useState<readonly string[]>([]);
  return {
    ...orders,
    /** While something waits for the service. */
    busy: running > 0,
    runBusy: async (task: () => Promise<void>): Promise<void> => {
      setRunning((count) => count + 1);
      try {
        await task();
      } finally {
        setRunning((count) => count - 1);
      }
    },
    act: acts.act,
    /** The messages whose order waits for what the user has to know before they are asked. */
    waiting,
    /** Until the task has ended, the menu of that order stays closed. */
    runWaiting: async (messageId: string, task: () => Promise<void>): Promise<void> => {
      setWaiting((others) => [...others, messageId]);
      try {
        await task();
      } finally {
        setWaiting((others) => others.filter((id) => id !== messageId));
      }
    },
    menu,
    /** Nothing is polled then. */
    isMenuOpen: menu !== null,
    openMenu: (message: InteractionMessage, pressedAt: number): void => {
      if (!waiting.includes(message.id)) setMenu({ message, pressedAt });
    },
    closeMenu: (): void => setMenu(null),
  };
}

export type OrderActions = ReturnType<typeof useOrderActions>;
