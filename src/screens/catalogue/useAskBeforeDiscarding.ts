import { useTranslation } from '@/i18n/I18nProvider';
import { useAskBeforeLeaving } from '@/navigation/useAskBeforeLeaving';

/** For the forms of an article: a step back must not throw away what was typed there. */
export function useAskBeforeDiscarding(isChanged: boolean): void {
  const { t } = useTranslation();
  useAskBeforeLeaving(isChanged, {
    title: t('article.discardQuestion'),
    stay: t('article.continue'),
    leave: t('common.discard'),
  });
}
