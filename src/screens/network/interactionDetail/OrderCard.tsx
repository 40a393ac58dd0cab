import type { ReactNode } from 'react';
import { type GestureResponderEvent, Pressable } from 'react-native';

/** A screen reader presses without a place. */
export type PressHandler = (event?: GestureResponderEvent) => void;

interface OrderCardProps {
  /** Opens what can be done with the order. */
  onOpenMenu: PressHandler;
  /** The message as any other one is drawn. */
  children: ReactNode;
}

/**
 * Round a message that carries an order: a long press on it opens its menu, a finger that scrolls does not. Screen
 * readers pass it over and find the same behind the hint on the message.
 */
export const OrderCard = ({ onOpenMenu, children }: OrderCardProps) => (
  <Pressable accessible={false} focusable={false} delayLongPress={450} onLongPress={onOpenMenu}>
    {children}
  </Pressable>
);
