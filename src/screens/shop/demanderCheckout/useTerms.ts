import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useState } from 'react';
import { type AcceptedTerms, type CancellationRules, getArticleCancellationRules } from '@/api/checkout';
import type { ApiResult } from '@/api/client';
import { useLatestAnswer } from '@/ui/showAnswer';

const DEFAULT_RULES: CancellationRules = { refundPercentage: 100, delayHours: 24, durationMinutes: 30 };
const NAMES = ['refundPercentage', 'delayHours', 'durationMinutes', 'depositAmount', 'totalAmount'] as const;

type Amounts = Pick<AcceptedTerms, 'depositAmount' | 'totalAmount'>;

interface State {
  rules: CancellationRules | null;
  status: 'loading' | 'read' | 'failed';
  accepted: boolean;
  /** Terms have changed since the buyer accepted them. */
  changed: boolean;
  /** What the service has set against the amounts of the cart. */
  amounts: Amounts | null;
}

/**
 * On what terms a service is booked. They are read each time the screen comes into view; the buyer is only ever bound to
 * what they have accepted.
 */
export function useTerms(articleId: string | undefined, shown: Amounts) {
  const [state, setState] = useState<State>({
    rules: null,
    status: 'loading',
    accepted: false,
    changed: false,
    amounts: null,
  });
  const change = (changes: Partial<State>) => setState((known) => ({ ...known, ...changes }));

  const show = ({ data }: ApiResult<CancellationRules>) => {
    if (!data) return change({ status: 'failed' });
    const rules = withDefaults(data);
    setState((known) => {
      const isBroken = known.accepted && JSON.stringify(rules) !== JSON.stringify(known.rules);
      return { ...known, rules, status: 'read', ...(isBroken && { accepted: false, changed: true }) };
    });
  };
  const showLatest = useLatestAnswer();
  const load = () => {
    if (!articleId) return;
    change({ status: 'loading' });
    return showLatest(getArticleCancellationRules(articleId), show);
  };
  const loadOnFocus = useEffectEvent(load);
  useFocusEffect(useCallback(() => loadOnFocus(), [articleId]));

  const terms: AcceptedTerms = { ...(state.rules ?? DEFAULT_RULES), ...(state.amounts ?? shown) };
  return {
    ...state,
    terms,
    reload: () => {
      load();
    },
    accept: () => change({ accepted: !state.accepted, changed: false }),
    /** The service has refused the accepted terms; it says which ones hold, if its answer is whole. */
    replace: (refusal: unknown) => {
      const next = readTerms(refusal);
      change({ accepted: false, changed: true, ...next });
    },
  };
}

const withDefaults = (rules: Partial<CancellationRules>): CancellationRules => ({
  refundPercentage: rules.refundPercentage ?? DEFAULT_RULES.refundPercentage,
  delayHours: rules.delayHours ?? DEFAULT_RULES.delayHours,
  durationMinutes: rules.durationMinutes ?? DEFAULT_RULES.durationMinutes,
});

function readTerms(refusal: unknown): Pick<State, 'rules' | 'amounts'> | null {
  const terms = (refusal as { terms?: Partial<AcceptedTerms> } | null)?.terms;
  if (!terms || !NAMES.every((name) => Number.isFinite(terms[name]))) return null;
  const { depositAmount, totalAmount, ...rules } = terms as AcceptedTerms;
  return { rules: withDefaults(rules), amounts: { depositAmount, totalAmount } };
}

export type Terms = ReturnType<typeof useTerms>;
