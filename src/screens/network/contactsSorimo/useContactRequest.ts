/*
 * Keeps which contact is being written to, while useFirstMessage holds the draft and does the
 * sending. Setting a target through write opens the sheet, and close sets it back to null.
 */
import { useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { useFirstMessage } from '../useFirstMessage';

export interface WriteTarget {
  userId: string;
  name: string;
}

/** The first message to one of the phone's contacts. */
export function useContactRequest(userId: string) {
  const { t } = useTranslation();
  const { tellFailure } = useOutcomeDialogs();
  const { message, setMessage, busy, send } = useFirstMessage(userId);
  const [target, setTarget] = useState<WriteTarget | null>(null);
  /** The message stays for the next time. */
  const close = () => setTarget(null);

  return {
    target,
    write: setTarget,
    close,
    message,
    setMessage,
    busy,
    send: () => {
      if (!target) return;
      // This message is the callback's own argument, not the draft of the same name above.
      send(target.userId, close, (message) => tellFailure(message, t('reviewsManagement.errorTitle')));
    },
  };
}
