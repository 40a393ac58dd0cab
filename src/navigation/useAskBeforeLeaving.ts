import { type NavigationAction, usePreventRemove } from '@react-navigation/native';
import { useSorimoConfirm } from '@/ui/confirm';
import { useNavigation } from './useNavigation';

const isStepBack = ({ type }: NavigationAction): boolean => type === 'GO_BACK' || type === 'POP';

interface Question {
  title: string;
  /** The safe answer. */
  stay: string;
  leave: string;
}

/**
 * Asks before a step back, by the button or the phone's key, throws away what was typed or chosen. Whatever else takes
 * the screen away goes on at once: the receipt of a recorded sale, signing out, another business, a right that was lost.
 */
export function useAskBeforeLeaving(wouldLose: boolean, { title, stay, leave }: Question): void {
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  usePreventRemove(wouldLose, async ({ data: { action } }) => {
    if (
      !isStepBack(action) ||
      (await confirm({ tone: 'danger', title, confirmLabel: leave, cancelLabel: stay }))
    ) {
      navigation.dispatch(action);
    }
  });
}

/** For the few seconds in which a press may still turn out to do nothing: whoever steps back would not read that. */
export function useNoStepBack(isHeld: boolean): void {
  const navigation = useNavigation();
  usePreventRemove(isHeld, ({ data: { action } }) => {
    if (!isStepBack(action)) navigation.dispatch(action);
  });
}
