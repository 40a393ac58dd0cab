import { useState } from 'react';
import { type ContactRequest, sendContactRequest } from '@/api/conversations';
import { HOUR_MS } from '@/api/once';
import { useNavigation } from '@/navigation/useNavigation';
import { useAskOnce } from '@/ui/useAskOnce';
import { useSubmission } from '@/ui/useSubmission';

/** A first message from one person to another. Once it is sent, their conversation opens. */
export function useFirstMessage(userId: string) {
  const navigation = useNavigation();
  const { busy, submit } = useSubmission();
  const askOnce = useAskOnce();
  const [message, setMessage] = useState('');

  const send = async (
    toUserId: string,
    onSent: () => void,
    onFailure: (errorMessage?: string) => unknown,
  ): Promise<void> => {
    const content = message.trim();
    const request: ContactRequest = { fromIdentityId: userId, toUserId, content };
    const wish = {
      purpose: 'first-message',
      subject: `${userId}:${toUserId}`,
      content,
      needsReply: true,
      lastsMs: HOUR_MS,
    };
    const reply = await askOnce(wish, (key) => sendContactRequest(request, key));
    if (!reply.data) {
      await onFailure(reply.errorMessage);
      return;
    }
    onSent();
    setMessage('');
    if (!navigation.isFocused()) return;
    navigation.push('InteractionDetail', {
      userId,
      businessId: null,
      interactionId: reply.data.interactionId,
      myIdentityId: userId,
    });
  };

  return {
    message,
    setMessage,
    busy,
    send: (...request: Parameters<typeof send>) => {
      if (message.trim()) void submit(() => send(...request));
    },
  };
}
