import { useState } from 'react';
import { sendContactRequest } from '@/api/conversations';
import { newIntentionsWithReply } from '@/api/idempotency';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { setActiveReseauIdentity } from '@/services/accounts/users';
import { useSorimoConfirm } from '@/ui/confirm';
import { useSubmission } from '@/ui/useSubmission';

export interface WriteTarget {
  userId: string;
  name: string;
}

/** The first message to somebody, which opens a conversation once it is sent. */
export function useContactRequest(userId: string) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const { busy, submit } = useSubmission();
  const [intentions] = useState(newIntentionsWithReply);
  const [target, setTarget] = useState<WriteTarget | null>(null);
  const [message, setMessage] = useState('');

  const send = async ({ userId: toUserId }: WriteTarget) => {
    const content = message.trim();
    const reply = await intentions.attempt(toUserId, (key) =>
      sendContactRequest({ fromIdentityId: userId, toUserId, content }, key),
    );
    if (!reply.data) {
      await confirm({
        icon: 'alert-circle-outline',
        tone: 'danger',
        title: t('reviewsManagement.errorTitle'),
        message: reply.errorMessage,
        confirmLabel: t('common.ok'),
      });
      return;
    }
    setTarget(null);
    setMessage('');
    // The message is sent: the conversation opens, even as somebody else.
    await setActiveReseauIdentity(userId, userId).catch(() => {});
    if (!navigation.isFocused()) return;
    navigation.push('InteractionDetail', {
      userId,
      businessId: null,
      interactionId: reply.data.interactionId,
    });
  };

  return {
    target,
    write: setTarget,
    /** The message stays for the next time. */
    close: () => setTarget(null),
    message,
    setMessage: (text: string) => {
      // Typed anew it is another message.
      intentions.startAnew();
      setMessage(text);
    },
    busy,
    send: () => {
      if (target && message.trim()) submit(() => send(target));
    },
  };
}
