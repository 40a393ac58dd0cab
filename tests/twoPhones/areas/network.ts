import { neighbourId } from '../../../local-service/network/neighbourhood';
import type { Area, Deed } from '../area';

const WHOLESALER = neighbourId('Grossiste Akossombo');

/** The conversation of each shop with the wholesaler, as a screen that is open knows it. */
const talks = new Map<string, string>();

/** Presses "Envoyer" until the message is sent, or gives up. */
const writeToWholesaler: Deed = async ({ app, businessId }, random) => {
  const begun = talks.has(businessId)
    ? null
    : await app.startConversationBetweenBusinesses(businessId, WHOLESALER);
  if (begun?.data) talks.set(businessId, begun.data.id);
  const talk = talks.get(businessId);
  if (!talk) throw new Error(begun?.errorMessage);
  const message = { content: `Bonjour, ${app.generateId()}`, actingIdentityId: businessId };
  const wish = { purpose: 'message', subject: talk, content: message.content, lastsMs: app.HOUR_MS };
  for (let press = 2 + random.upTo(3); press > 0; press--) {
    const reply = await app.askOnce(wish, (key) => app.sendInteractionMessage(talk, message, key));
    if (reply.success) return;
  }
};

/** Conversations. */
export const network: Area = {
  deeds: { 'write to the wholesaler': [3, writeToWholesaler] },
  findFaults: (_, db) =>
    db
      .prepare<[], { content: string; count: number }>(
        'SELECT content, count(*) AS count FROM messages GROUP BY conversation_id, content HAVING count > 1',
      )
      .all()
      .map(({ content, count }) => `"${content}" was posted ${count} times`),
};
