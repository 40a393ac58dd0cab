import type { ReactNode, Ref, RefObject } from 'react';
import { ScrollView } from 'react-native';
import { BottomBar } from './BottomBar';
import { Notice } from './notices';
import { AboveKeyboard, useScrollEnd } from './screen';

interface FormFrameProps {
  /** For `showEnd`. */
  ref?: Ref<ScrollView>;
  /** The cards with the fields. */
  children: ReactNode;
  /** Why nothing was saved; it stays in view, over the bar. */
  error?: string | null;
  /** What is still missing, after a press of the grey button. */
  missing?: string | null;
  /** The main button, with what belongs to it. */
  bar?: ReactNode;
}

/** What stands under the header of a form: the page scrolls, its button stays in reach over the open keyboard. */
export const FormFrame = (form: FormFrameProps) => (
  <AboveKeyboard>
    <FormStep {...form} />
  </AboveKeyboard>
);

/**
 * The same for a screen whose steps take turns in one `AboveKeyboard`: a new one would not know that the keyboard is
 * open already, and leave the button behind it.
 */
export function FormStep({ ref, children, error, missing, bar }: FormFrameProps) {
  const scrollEnd = useScrollEnd();
  return (
    <>
      <ScrollView
        ref={ref}
        keyboardShouldPersistTaps="handled"
        style={{ flex: 1 }}
        contentContainerStyle={{ paddingBottom: bar ? 24 : scrollEnd }}
      >
        {children}
      </ScrollView>
      {error ? <Notice>{error}</Notice> : missing && <Notice tone="amber">{missing}</Notice>}
      {(bar || error) && <BottomBar>{bar}</BottomBar>}
    </>
  );
}

/** Scrolls to the end of a form, for its last field's `onFocus`: once the keyboard has taken its room. */
export const showEnd = (form: RefObject<ScrollView | null>) => {
  setTimeout(() => form.current?.scrollToEnd(), 100);
};
