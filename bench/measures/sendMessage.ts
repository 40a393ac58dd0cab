import { randomUUID } from 'node:crypto';
import { sendInteractionMessage } from '@/api/conversations';
import { askOnce, HOUR_MS } from '@/api/once';
import { createAccount } from '../../local-service/accounts/accounts';
import { findOrStartConversation } from '../../local-service/network/conversations';
import type { MakeMeasure } from '../run';
import { openService } from '../service';

/** What it costs to note a message before it leaves: the bare one is the request alone. */
const measure: MakeMeasure = async (shop) => {
  const { userId } = shop;
  const service = await openService(shop);
  const other = randomUUID();
  createAccount(service, { userId: other, firstName: 'Kofi' });
  const { id } = findOrStartConversation(service, { from: userId, to: other });
  const content = 'Bonjour';
  const send = async (key: string) => {
    const reply = await sendInteractionMessage(id, { content, actingIdentityId: userId }, key);
    if (!reply.success) throw new Error(reply.errorMessage);
    return reply;
  };
  return {
    name: 'Send a message',
    app: () => askOnce({ purpose: 'message', subject: id, content, lastsMs: HOUR_MS }, send),
    bare: () => send(randomUUID()),
  };
};

export default measure;
