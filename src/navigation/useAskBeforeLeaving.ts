import { type NavigationAction, usePreventRemove } from '@react-navigation/native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSorimoConfirm } from '@/ui/confirm';
import { useBackKey } from './useBackKey';
import { useNavigation } from './useNavigation';

const isStepBack = ({ type }: NavigationAction): boolean => type === 'GO_BACK' || type === 'POP';

interface Question {
  title: string;
  message?: string;
  /** The safe answer. */
  stay: string;
  leave: string;
}

/**
 * Asks before a step back, by the button or the phone's key, throws away what was typed or chosen. Whatever else takes
 * the screen away goes on at once: the receipt of a recorded sale, signing out, another business, a right that was lost.
 * Returns the question for the screen's own ways out; it resolves to whether the user may be taken along them.
 */
export function useAskBeforeLeaving(
  wouldLose: boolean,
  { title, message, stay, leave }: Question,
): () => Promise<boolean> {
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const mayLeave = async (): Promise<boolean> =>
    !wouldLose || confirm({ tone: 'danger', title, message, confirmLabel: leave, cancelLabel: stay });
  usePreventRemove(wouldLose, async ({ data: { action } }) => {
    if (!isStepBack(action) || (await mayLeave())) navigation.dispatch(action);
  });
  return mayLeave;
}

/** The same for a form, of which nothing more has to be said. */
export function useAskBeforeDiscarding(isChanged: boolean): () => Promise<boolean> {
  const { t } = useTranslation();
  return useAskBeforeLeaving(isChanged, {
    title: t('common.discardQuestion'),
    stay: t('common.continue'),
    leave: t('common.discard'),
  });
}

/** For a form that is only a step of its screen. Returns its way out, which the phone's back key takes too. */
export function useAskBeforeClosing(isChanged: boolean, onClose: () => void): () => Promise<void> {
  const mayDiscard = useAskBeforeDiscarding(isChanged);
  const close = async () => {
    if (await mayDiscard()) onClose();
  };
  useBackKey(close);
  return close;
}

/** For the few seconds in which a press may still turn out to do nothing: whoever steps back would not read that. */
export function useNoStepBack(isHeld: boolean): void {
  const navigation = useNavigation();
  usePreventRemove(isHeld, ({ data: { action } }) => {
    if (!isStepBack(action)) navigation.dispatch(action);
  });
}
