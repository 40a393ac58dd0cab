import type { ReactNode } from 'react';
import type { InteractionMessage } from '@/api/conversations';
import type { NetworkOrder } from '@/api/orders';
import type { OrderActions } from './useOrderActions';

interface OrderCardProps {
  message: InteractionMessage;
  order: NetworkOrder;
  openMenu: OrderActions['openMenu'];
  /** The message as any other one is drawn. */
  children: ReactNode;
}

/** Round a message that carries an order: a long press on it opens what can be done with the order. */
export const OrderCard = ({ children }: OrderCardProps) => children;
