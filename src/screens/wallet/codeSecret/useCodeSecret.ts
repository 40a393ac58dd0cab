import { useRef, useState } from 'react';
import type { ApiResult } from '@/api/client';
import { isRefused } from '@/api/once';
import { changePin, resetPin, setPin } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import type { PinMode } from '@/navigation/params/wallet';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSubmitGuard } from '@/ui/useSubmitGuard';
import { PIN_LENGTH } from '../PinPad';

type Step = 'old' | 'new' | 'confirm' | 'password';

/** What is typed lives here only, and is gone with the screen. */
interface Typed {
  old: string;
  new: string;
  confirm: string;
  password: string;
}

const NOTHING: Typed = { old: '', new: '', confirm: '', password: '' };
const FIRST_STEP: Record<PinMode, Step> = { create: 'new', change: 'old', reset: 'password' };

const REQUESTS: Record<PinMode, (typed: Typed) => Promise<ApiResult>> = {
  create: (typed) => setPin(typed.new),
  change: (typed) => changePin(typed.old, typed.new),
  reset: (typed) => resetPin(typed.password, typed.new),
};

/** The way to a new secret code: who one is, then the code twice. The sixth digit leads on by itself. */
export function useCodeSecret() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { mode } = useParams<'CodeSecret'>();
  const guard = useSubmitGuard();
  const [state, setState] = useState({
    step: FIRST_STEP[mode],
    typed: NOTHING,
    busy: false,
    error: null as string | null,
  });

  /** A new code whose change got no answer: it may be the present one by now. */
  const unanswered = useRef<string>(null);

  const send = async (typed: Typed): Promise<ApiResult> => {
    const reply = await REQUESTS[mode](typed);
    const isChangedAlready = reply.errorCode === 'PIN_INVALID' && unanswered.current !== null;
    const last = isChangedAlready ? await changePin(unanswered.current!, typed.new) : reply;
    unanswered.current = mode === 'change' && !last.success && !isRefused(last) ? typed.new : null;
    return last;
  };

  const type = (field: Step, text: string) => {
    const typed = { ...state.typed, [field]: text };
    if (field === 'password' || text.length < PIN_LENGTH) return setState({ ...state, typed });
    if (field === 'confirm') return guard(() => submit(typed));
    setState({ ...state, typed, step: field === 'old' ? 'new' : 'confirm', error: null });
  };

  async function submit(typed: Typed): Promise<void> {
    if (typed.confirm !== typed.new) {
      setState({ ...state, typed: { ...typed, confirm: '' }, error: t('pin.differ') });
      return;
    }
    setState({ ...state, typed, busy: true, error: null });
    const { success, errorMessage, errorCode } = await send(typed);
    if (success) {
      // Whoever has left meanwhile stays where they are.
      if (navigation.isFocused()) navigation.goBack();
      return;
    }
    // A wrong password has to be typed again: with it, no new code would ever do.
    const again = errorCode === 'PASSWORD_INVALID' ? 'password' : 'new';
    setState({
      step: mode === 'change' ? 'old' : again,
      typed: { ...NOTHING, password: typed.password },
      busy: false,
      error: errorMessage ?? t('pin.impossible'),
    });
  }

  return {
    ...state,
    mode,
    type,
    confirmPassword: () => setState({ ...state, step: 'new', error: null }),
  };
}
