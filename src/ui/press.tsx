import type { ReactNode } from 'react';
import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';
import { isStrayTap } from './strayTap';

export interface PressProps extends Omit<PressableProps, 'style' | 'children' | 'role'> {
  /** What a screen reader says. */
  label: string;
  role?: PressableProps['accessibilityRole'];
  /** For a radio button too: it is checked then. */
  selected?: boolean;
  /** Made to be pressed several times in a row. Any other button takes no second press at the same place at once. */
  repeats?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** What everything that can be pressed shares: role, name, state, and an answer to the finger. */
export function Press({
  label,
  role = 'button',
  selected,
  disabled,
  repeats,
  style,
  children,
  onPress,
  ...rest
}: PressProps) {
  return (
    <Pressable
      accessibilityRole={role}
      aria-label={label}
      {...(role === 'radio' ? { 'aria-checked': Boolean(selected) } : { 'aria-selected': selected })}
      aria-disabled={Boolean(disabled)}
      disabled={disabled}
      onPress={
        onPress &&
        ((event) => {
          if (!isStrayTap(label, event, repeats)) onPress(event);
        })
      }
      {...rest}
      style={({ pressed }) => [style, pressed && { opacity: 0.8 }]}
    >
      {children}
    </Pressable>
  );
}
