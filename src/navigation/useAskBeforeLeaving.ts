import { usePreventRemove } from '@react-navigation/native';
import { useSorimoConfirm } from '@/ui/confirm';
import { useNavigation } from './useNavigation';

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
    const isStepBack = action.type === 'GO_BACK' || action.type === 'POP';
    if (!isStepBack || (await confirm({ tone: 'danger', title, confirmLabel: leave, cancelLabel: stay }))) {
      navigation.dispatch(action);
    }
  });
}
