import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent } from 'react';
import { checkForUpdate } from '@/api/updateCheck';
import { countNewObservations, runAllRules } from '@/engine';
import { useTranslation } from '@/i18n/I18nProvider';
import { useCachedLoad } from '@/ui/useCachedLoad';

/** Whether the advice centre has something to show that nobody has seen, or a newer app. */
export function useNewAdvice(businessId: string): boolean {
  const { t } = useTranslation();
  const update = useCachedLoad('newerApp', async () => (await checkForUpdate(t)) !== null);
  const news = useCachedLoad(`newAdvice:${businessId}`, () => countNewObservations(businessId));
  const countAgain = useEffectEvent(news.reload);
  // Who comes back from the last advice must not read of another one until the rules have run and the service has answered.
  useFocusEffect(
    useCallback(() => {
      runAllRules(businessId).then(
        () => countAgain(),
        () => {},
      );
    }, [businessId]),
  );
  return Boolean(update.data) || Boolean(news.data);
}
