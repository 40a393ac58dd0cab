import { useTranslation } from '@/i18n/I18nProvider';
import { useSorimoConfirm } from './confirm';
import { friendlyError } from './friendlyError';

/** The dialogs that say how a request to the server ended; each is done once it is closed. */
export function useOutcomeDialogs() {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  return {
    tellSuccess: (title: string, message?: string) =>
      confirm({
        icon: 'checkmark-circle-outline',
        tone: 'success',
        title,
        message,
        confirmLabel: t('common.ok'),
      }),
    /** With the server's own words, where it gave any. */
    tellFailure: (message?: string, title = t('common.error')) =>
      confirm({
        icon: 'alert-circle-outline',
        tone: 'danger',
        title,
        message: message && friendlyError(message),
        confirmLabel: t('common.ok'),
      }),
  };
}
