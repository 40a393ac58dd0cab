import { useEffect, useState } from 'react';
import { type ConversationSummary, sendInteractionMessage } from '@/api/conversations';
import { HOUR_MS } from '@/api/once';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { copyToCache, readOwnFile } from '@/platform/files';
import { sharePdf, shareText } from '@/platform/share';
import { listConversations } from '@/services/network/conversations';
import { useSorimoConfirm } from '@/ui/confirm';
import { friendlyError } from '@/ui/friendlyError';
import { showAnswer } from '@/ui/showAnswer';
import { useAskOnce } from '@/ui/useAskOnce';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

/** The user's conversations, and the sending into one of them. */
export function useShareToConversation() {
  const { content, attachmentUri, attachmentFileName, attachmentState, reviewData } =
    useParams<'ShareToConversation'>();
  const { t } = useTranslation();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const guard = useSubmitGuard();
  const askOnce = useAskOnce();
  /** Null until they are known. */
  const [conversations, setConversations] = useState<ConversationSummary[] | null>(null);
  const [sendingTo, setSendingTo] = useState<ConversationSummary | null>(null);

  useEffect(() => showAnswer(listConversations(), ({ items }) => setConversations(items)), []);

  const tell = (message = '') =>
    confirm({
      icon: 'alert-circle-outline',
      tone: 'danger',
      title: 'Erreur',
      message: friendlyError(message),
      confirmLabel: t('common.ok'),
    });

  const post = async ({ interactionId, myIdentityId }: ConversationSummary): Promise<void> => {
    const file = attachmentUri ? await readOwnFile(attachmentUri).catch(() => null) : undefined;
    if (file === null) {
      await tell('Impossible de lire le fichier.');
      return;
    }
    const message = {
      content,
      actingIdentityId: myIdentityId,
      attachmentBase64: file,
      attachmentFileName,
      reviewData,
    };
    const wish = {
      purpose: 'share',
      subject: `${interactionId}:${myIdentityId}`,
      content: [attachmentFileName, attachmentState, content].filter(Boolean).join(' '),
      lastsMs: HOUR_MS,
    };
    const reply = await askOnce(wish, (key) => sendInteractionMessage(interactionId, message, key));
    if (!reply.success) await tell(reply.errorMessage);
    else if (navigation.isFocused()) navigation.goBack();
  };

  const send = (conversation: ConversationSummary) =>
    guard(async () => {
      setSendingTo(conversation);
      try {
        await post(conversation);
      } finally {
        setSendingTo(null);
      }
    });

  /** For those whom nobody has written to yet: the phone's own ways. */
  const sendOutside = () =>
    guard(async () => {
      if (!attachmentUri) return shareText(content).catch(() => {});
      try {
        await sharePdf(
          attachmentFileName ? await copyToCache(attachmentUri, attachmentFileName) : attachmentUri,
        );
      } catch {
        await tell('Impossible de lire le fichier.');
      }
    });

  return { conversations, sendingTo, send, sendOutside };
}
