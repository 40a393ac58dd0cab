import { type ComponentProps, type RefAttributes, useRef } from 'react';
import type { TextInput } from 'react-native';

type InputProps = ComponentProps<typeof TextInput> & RefAttributes<TextInput>;

/**
 * The keyboard's "next" key leads from field to field, and on the last one it sends the form, once that is possible:
 * `const next = useNextKey(['name', 'price'], canSave && save)`, then `<Field {...next('name')} …>`. `next.focus('name')`
 * puts the cursor there.
 */
export function useNextKey<Name extends string>(
  order: readonly Name[],
  send: (() => void) | false | undefined,
) {
  const inputs = useRef(new Map<Name, TextInput>());
  const focus = (name: Name) => inputs.current.get(name)?.focus();
  const next = (name: Name) => {
    const following = order[order.indexOf(name) + 1];
    return {
      ref: (input: TextInput | null) => {
        if (input) inputs.current.set(name, input);
        else inputs.current.delete(name);
      },
      returnKeyType: following ? 'next' : 'done',
      // The keyboard stays open on the way to the next field.
      submitBehavior: following ? 'submit' : 'blurAndSubmit',
      onSubmitEditing: () => {
        if (following) focus(following);
        else if (send) send();
      },
    } satisfies InputProps;
  };
  return Object.assign(next, { focus });
}
