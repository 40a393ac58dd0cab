import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useState } from 'react';
import { checkForUpdate, type UpdateAdvice } from '@/api/updateCheck';
import { markObservationSeen, runAllRules, type StoredObservation, selectTopObservation } from '@/engine';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { openAddress } from '@/platform/links';
import { showAnswer } from '@/ui/showAnswer';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { formatDueDate, numberOf, textOf } from './wording';

/** The notice of a newer app, else what the business should hear next, and what can be done about it. */
export function useAdvice() {
  const { businessId, userId } = useParams<'AdviceCenter'>();
  const { t, language } = useTranslation();
  const navigation = useNavigation();
  const formatAmount = useAmountFormat();
  const [update, setUpdate] = useState<UpdateAdvice | null>(null);
  /** Undefined until it has been chosen, at each visit anew: a press would go to the advice of the last one. */
  const [observation, setObservation] = useState<StoredObservation | null>();

  const show = useEffectEvent((top: StoredObservation | null) => {
    setObservation(top);
    if (top) markObservationSeen(top.id).catch(() => {});
    checkForUpdate(t).then(setUpdate, () => setUpdate(null));
  });
  useFocusEffect(
    useCallback(() => {
      setObservation(undefined);
      return showAnswer(findTopObservation(businessId), (top) => show(top));
    }, [businessId]),
  );

  const open = ({ target }: StoredObservation) => {
    const person = { businessId, userId };
    switch (target?.screen) {
      case 'StockCard':
        return navigation.navigate('StockCard', { ...person, articleId: String(target.articleId) });
      case 'DebtDetail':
        return navigation.navigate('DebtDetail', { ...person, debtId: String(target.debtId) });
      case 'Calendar':
        return navigation.navigate('Calendar', person);
      case 'ClientsChangeDue':
        return navigation.popTo('MainTabs', { screen: 'Clients', params: { initialFilter: 'CHANGE' } });
      case 'MonReseau':
        return navigation.navigate('Royaume', { userId });
    }
  };

  return {
    update,
    observation: update ? null : observation,
    loading: observation === undefined,
    act() {
      if (update) openAddress(update.target.url).catch(() => {});
      else if (observation) open(observation);
    },
    /** Writes to the debtor; the user picks the conversation. */
    remind(debt: StoredObservation) {
      const content = t('advice.debtDueReminderMessage', {
        name: textOf(debt, 'customerName'),
        amount: formatAmount(numberOf(debt, 'amount')),
        date: formatDueDate(textOf(debt, 'dueDate'), language),
      });
      navigation.navigate('ShareToConversation', { content });
    },
  };
}

/** Rules that fail leave what they found before; only when that can't be read either, there is no answer. */
async function findTopObservation(businessId: string): Promise<StoredObservation | null> {
  const report = (error: unknown) => console.error('[AdviceCenter] echec du chargement des conseils', error);
  await runAllRules(businessId).catch(report);
  return selectTopObservation(businessId).catch((error) => {
    report(error);
    throw error;
  });
}
