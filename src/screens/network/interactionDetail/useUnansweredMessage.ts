import { useRef, useState } from 'react';
import type { ApiResult } from '@/api/client';
import { type InteractionMessage, sendInteractionMessage } from '@/api/conversations';
import { type Asked, askOnce, findAsked, forget, UNTIL_ANSWERED } from '@/api/once';
import { nowISO } from '@/db/ids';
import { useParams } from '@/navigation/useNavigation';

/** When the newest message was sent that the conversation held before this one. */
interface Sent {
  after: string;
}

/**
 * A message that was sent and has got no answer. It stands in the field until the conversation holds it, also a day
 * later, or until the field was emptied. Pressed again, it is the same message.
 */
export function useUnansweredMessage() {
  const { interactionId, userId } = useParams<'InteractionDetail'>();
  /** Whether there may be one. */
  const isWaiting = useRef(true);
  const newest = useRef<string | null>(null);
  /** The message that has arrived last: it leaves the field. */
  const [arrived, setArrived] = useState<{ content: string } | null>(null);

  // Two sides of one conversation may be the same person's: each has its own message on its way.
  const placeOf = (speakingId: string) => ({
    purpose: 'message',
    subject: `${userId}:${interactionId}:${speakingId}`,
  });

  const read = async (speakingId: string): Promise<Asked<Sent> | null> => {
    const asked = await findAsked<Sent, unknown>(placeOf(speakingId));
    isWaiting.current = asked !== null;
    return asked;
  };

  return {
    arrived,
    readUnsent: async (speakingId: string): Promise<string> => (await read(speakingId))?.content ?? '',
    send: async (content: string, speakingId: string): Promise<ApiResult<InteractionMessage>> => {
      // A stored copy may lack the last ones, of which one may say the same: then only the phone's clock helps.
      const about: Sent = { after: newest.current ?? nowISO() };
      const reply = await askOnce(
        { ...placeOf(speakingId), content, about, lastsMs: UNTIL_ANSWERED },
        (key) => sendInteractionMessage(interactionId, { content, actingIdentityId: speakingId }, key),
      );
      isWaiting.current = !reply.success;
      if (reply.success) setArrived({ content });
      return reply;
    },
    /** Given the conversation as the service has it. */
    findAmong: async (messages: readonly InteractionMessage[], speakingId: string): Promise<void> => {
      // By the service's clock: the phone's may be hours ahead.
      newest.current = messages.at(-1)?.sent_at ?? new Date(0).toISOString();
      const asked = isWaiting.current && (await read(speakingId));
      if (!asked || !messages.some((message) => isSame(message, asked, speakingId))) return;
      await forget(asked);
      isWaiting.current = false;
      setArrived({ content: asked.content ?? '' });
    },
    drop: async (speakingId: string): Promise<void> => {
      if (!isWaiting.current) return;
      isWaiting.current = false;
      await forget(placeOf(speakingId));
    },
  };
}

const isSame = (message: InteractionMessage, { content, about }: Asked<Sent>, speakingId: string): boolean =>
  message.sender_identity_id === speakingId &&
  message.content === content &&
  Date.parse(message.sent_at) > Date.parse(about?.after ?? '');
