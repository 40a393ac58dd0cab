import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  type EconomicInteraction,
  getEconomicInteraction,
  getInteractionMessages,
  type InteractionMessage,
  loadStoredConversation,
  markInteractionRead,
  respondContactRequest,
} from '@/api/conversations';
import { getOrderById } from '@/api/orders';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useReseauIdentity } from '@/services/accounts/reseauIdentity';
import { getSpeakingIdentity } from '@/services/network/speakingIdentity';
import { isSameData } from '@/services/sameData';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { showAnswer } from '@/ui/showAnswer';
import { useSubmission } from '@/ui/useSubmission';
import { useTicks } from '@/ui/useTicks';
import { takeNews, withSent } from './messages';
import type { OrderActions } from './useOrderActions';
import type { UserActs } from './userActs';
import { useUnansweredMessage } from './useUnansweredMessage';

const POLL_MS = 4_000;

/** A conversation as the service last told it, and what the user says in it. */
export function useConversation(acts: UserActs, { follow, isMenuOpen }: OrderActions) {
  const { interactionId, userId, businessId, myIdentityId, targetMessageId, sourceOrderId } =
    useParams<'InteractionDetail'>();
  const navigation = useNavigation();
  const isFocused = useIsFocused();
  const { loading: identitiesLoading, activeIdentity, availableIdentities } = useReseauIdentity();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const unanswered = useUnansweredMessage();
  const [interaction, setInteraction] = useState<EconomicInteraction | null>(null);
  const [messages, setMessages] = useState<readonly InteractionMessage[] | null>(null);

  /** The service has said so, and has shown nothing of it before. */
  const [isUnknown, setIsUnknown] = useState(false);
  const isConfirmed = useRef(false);

  const speakingIn = ({ participantIds }: EconomicInteraction): string =>
    getSpeakingIdentity(participantIds, {
      userId,
      businessId,
      activeIdentity,
      availableIdentities,
      chosenId: myIdentityId,
    });

  const showInteraction = (next: EconomicInteraction) =>
    setInteraction((shown) => (isSameData(shown, next) ? shown : next));

  /**
   * The last message of the other side that the service knows to be read. Without another one it hears no further word,
   * which would also mark what has come since, unseen.
   */
  const marked = useRef<string | null>(null);

  const refresh = async () => {
    let current = interaction;
    let received = null as InteractionMessage[] | null;
    // On a slow line an order may arrive after the user has left: nobody has read it.
    let isSeen = false;
    await Promise.all([
      acts.read(
        () => getEconomicInteraction(interactionId),
        ({ data, offline, status }) => {
          if (!isConfirmed.current) setIsUnknown(status === 404 || status === 403);
          if (!data || offline) return;
          isConfirmed.current = true;
          current = data;
          showInteraction(data);
        },
      ),
      acts.read(
        () => getInteractionMessages(interactionId),
        ({ data, offline }) => {
          // Offline, the answer is the stored copy: older than what the screen may hold.
          if (!data || offline) return;
          received = data.messages;
          isSeen = navigation.isFocused();
          setMessages((shown) => takeNews(shown, data.messages));
        },
      ),
    ]);
    if (!received) return;
    follow(received).catch(() => {});
    if (!current) return;
    const speakingId = speakingIn(current);
    await unanswered.findAmong(received, speakingId);
    const latest = received.findLast(({ sender_identity_id }) => sender_identity_id !== speakingId)?.id ?? '';
    if (!isSeen || latest === marked.current) return;
    const { success } = await markInteractionRead(interactionId, speakingId);
    if (success) marked.current = latest;
  };

  const showStored = async () => {
    const stored = await loadStoredConversation(interactionId);
    if (stored.interaction) setInteraction((shown) => shown ?? stored.interaction);
    const received = stored.messages;
    if (!received) return;
    setMessages((shown) => shown ?? takeNews(null, received));
    follow(received, { isStored: true }).catch(() => {});
  };

  const loads = useRef(0);
  const load = async () => {
    loads.current += 1;
    try {
      if (!interaction || !messages) await showStored();
      await refresh();
    } finally {
      loads.current -= 1;
    }
  };
  const loadNow = useEffectEvent(() => {
    load().catch((error) => console.warn('[conversation]', error));
  });
  const isReady = isFocused && !identitiesLoading;
  useEffect(() => {
    if (isReady) loadNow();
  }, [isReady, interactionId]);

  const poll = async () => {
    if (loads.current > 0 || acts.isRunning()) return;
    await refresh();
  };
  useTicks(POLL_MS, poll, isReady && !isMenuOpen);

  /** Resolves to whether the message has reached the service. */
  const send = async (content: string, speakingId: string): Promise<boolean> => {
    let isSent = false;
    await submit(async () => {
      const reply = await acts.act(() => unanswered.send(content, speakingId));
      const { success, data, errorMessage } = reply;
      isSent = success;
      if (!success) return void (await tellFailure(errorMessage));
      if (data) setMessages((shown) => withSent(shown, data));
      // Also brings the message into the stored copy, from which the conversation opens next time.
      load().catch(() => {});
    });
    return isSent;
  };

  const answerRequest = (accept: boolean, speakingId: string) =>
    submit(async () => {
      const reply = await acts.act(() => respondContactRequest(interactionId, speakingId, accept));
      if (!reply.success) await tellFailure(reply.errorMessage);
      else if (accept) await load();
      else if (navigation.isFocused()) navigation.goBack();
    });

  return {
    interaction,
    isUnknown,
    /** Oldest first; null until they are known. */
    messages,
    /** Who speaks in this conversation. */
    speakingIn,
    targetId: useTarget(targetMessageId, sourceOrderId),
    busy,
    send,
    unanswered,
    answerRequest,
    showInteraction,
  };
}

export type Conversation = ReturnType<typeof useConversation>;

/** The message to be brought into view: named itself, or by the order that it carries. */
function useTarget(targetMessageId?: string, sourceOrderId?: string): string | null {
  const [ofOrder, setOfOrder] = useState<string | null>(null);
  useEffect(() => {
    if (targetMessageId || !sourceOrderId) return;
    return showAnswer(getOrderById(sourceOrderId), ({ data }) =>
      setOfOrder(data?.order?.source_message_id ?? null),
    );
  }, [targetMessageId, sourceOrderId]);
  return targetMessageId ?? ofOrder;
}
