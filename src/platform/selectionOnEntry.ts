import { type ComponentProps, useState } from 'react';
import type { TextInput } from 'react-native';

type InputProps = ComponentProps<typeof TextInput>;

/**
 * Selects what a field holds in the moment in which it is entered, so that what is typed takes its place. The phone
 * would also select at the next change of the layout, in the middle of typing, if it were still asked to.
 */
export function useSelectionOnEntry({ value, onFocus, onBlur }: InputProps): InputProps {
  const [entered, setEntered] = useState(false);
  return {
    selectTextOnFocus: !entered && Boolean(value),
    onFocus: (event) => {
      setEntered(true);
      onFocus?.(event);
    },
    onBlur: (event) => {
      setEntered(false);
      onBlur?.(event);
    },
  };
}
