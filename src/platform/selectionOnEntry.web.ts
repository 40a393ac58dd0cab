import { type ComponentProps, useRef } from 'react';
import type { TextInput } from 'react-native';

type InputProps = ComponentProps<typeof TextInput>;

const selectAll = ({ target }: { target: unknown }) => (target as HTMLInputElement).select();

/** A browser puts the cursor where the finger was, after the field has been entered: only the click comes later. */
export function useSelectionOnEntry({ onFocus, onChangeText }: InputProps): InputProps {
  const isEntering = useRef(false);
  const handlers = {
    selectTextOnFocus: false,
    onFocus: (event) => {
      isEntering.current = true;
      selectAll(event);
      onFocus?.(event);
    },
    onChangeText: (text) => {
      isEntering.current = false;
      onChangeText?.(text);
    },
  } satisfies InputProps;
  const onClick = (event: { target: unknown }) => {
    if (isEntering.current) selectAll(event);
    isEntering.current = false;
  };
  return { ...handlers, onClick } as InputProps;
}
