import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSorimoConfirm } from '@/ui/confirm';
import { useFirstMessage } from '../useFirstMessage';

export interface WriteTarget {
  userId: string;
  name: string;
}

/** The first message to one of the phone's contacts. */
export function useContactRequest(userId: string) {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  const { message, setMessage, busy, send } = useFirstMessage(userId);
  const [target, setTarget] = useState<WriteTarget | null>(null);
  /** The message stays for the next time. */
  const close = () => setTarget(null);

  const tellFailure = (errorMessage?: string) =>
    confirm({
      icon: 'alert-circle-outline',
      tone: 'danger',
      title: t('reviewsManagement.errorTitle'),
      message: errorMessage,
      confirmLabel: t('common.ok'),
    });

  return {
    target,
    write: setTarget,
    close,
    message,
    setMessage,
    busy,
    send: () => {
      if (target) send(target.userId, close, tellFailure);
    },
  };
}
