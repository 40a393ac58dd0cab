/*
 * Lets the demo businesses act by themselves. A turn is one transaction with three stages: accept
 * new contacts, answer the latest unread messages, and move on the orders that have waited long
 * enough. Nothing is remembered in memory between turns; the rows alone show what is still to be
 * done, so a turn can be taken at any time.
 */
import type { ServiceDatabase } from '../database';
import { readOffers } from '../offers/liveOffers';
import { findRecord } from '../records';
import { takeDeliveryStep, takeServiceStep } from '../shop/orderSteps';
import { type Order, placeOrder } from '../shop/orders';
import { listShownArticles } from './businesses';
import { acceptContact, type Conversation, otherSide } from './conversations';
import { markRead, postMessage } from './messages';
import { neighbourId } from './neighbourhood';
import { NEIGHBOURS } from './neighbours';

/** How long a neighbour takes from one step of an order to the next. */
const STEP_MS = 15_000;

/**
 * One turn of the businesses around the demo shop: they agree to talk, answer what they are asked, order from who asks
 * for an order, and deliver what others order. In the demo they take a turn every other second, in tests when told to.
 */
export const playNeighbours = (db: ServiceDatabase): void => db.transaction(play)(db);

function play(db: ServiceDatabase): void {
  // Neighbours that aren't stored are left out. In a database without them the lists are empty and
  // a turn does nothing.
  const businessIds = NEIGHBOURS.map(({ name }) => neighbourId(name)).filter((id) =>
    findRecord(db, 'BUSINESS', id),
  );
  const owners = businessIds.map((id) => findRecord(db, 'BUSINESS', id)!.row.owner_user_id);
  // A message may concern the business or its owner's account, so both count as played. The ids
  // travel as one JSON text, as a single SQL parameter can't hold a list.
  const played = JSON.stringify([...businessIds, ...owners]);

  const asked = db
    .prepare<string[], Conversation>(
      `SELECT * FROM conversations
       WHERE awaiting_acceptance_by IN (SELECT value FROM json_each(?)) AND status != 'CLOSED'`,
    )
    .all(played);
  for (const conversation of asked) {
    const { awaiting_acceptance_by: self } = conversation;
    acceptContact(db, conversation);
    // The query matched this id against a list, which null never does, so self is set.
    postMessage(db, conversation, { senderId: self!, content: 'Bonjour ! Que puis-je faire pour vous ?' });
  }

  // Only the last message of a conversation counts, so three in a row get one answer. The sender
  // must not be played and the other side must be, which keeps neighbours from answering each
  // other without end; iif picks the side that didn't write.
  const unanswered = db
    .prepare<string[], Conversation & { said: string; said_by: string; is_order: number }>(
      `SELECT c.*, m.content AS said, m.sender_id AS said_by, m.order_lines IS NOT NULL AS is_order
       FROM conversations c
       JOIN messages m ON m.number = (SELECT max(number) FROM messages WHERE conversation_id = c.id)
       WHERE m.is_read = 0 AND c.awaiting_acceptance_by IS NULL
         AND m.sender_id NOT IN (SELECT value FROM json_each(?))
         AND iif(m.sender_id = c.first_id, c.second_id, c.first_id) IN (SELECT value FROM json_each(?))`,
    )
    .all(played, played);
  for (const { said, said_by: other, is_order: isOrder, ...conversation } of unanswered) {
    const self = otherSide(conversation, other);
    // Only unread messages are taken above, so once marked this one isn't answered again.
    markRead(db, conversation, self);
    // Fits "commande" as well as "Commandez". An order that was received isn't read as such a
    // wish, and if the other side shows no goods, a plain answer follows.
    const wanted = !isOrder && /command/i.test(said) ? listShownArticles(db, other).slice(0, 2) : [];
    if (wanted.length > 0) {
      const offerOf = readOffers(db, other);
      // Of a promotion, no more than it still has.
      const quantityOf = (article: { id: string }) => Math.min(2, offerOf(article)?.left ?? 2);
      placeOrder(db, conversation, {
        senderId: self,
        content: wanted.map((article) => `${quantityOf(article)} × ${article.name}`).join('\n'),
        orderLines: wanted.map((article) => ({
          articleId: article.id,
          quantity: quantityOf(article),
          unitPrice: article.selling_price,
        })),
      });
    } else {
      const content = isOrder ? 'Bien reçu, je prépare votre commande.' : answerTo(said);
      postMessage(db, conversation, { senderId: self, content });
    }
  }

  // ISO times in UTC sort as text in the order of time, so SQL can compare them with <. An order
  // without events counts from its creation.
  const waitingSince = new Date(Date.now() - STEP_MS).toISOString();
  const open = db
    .prepare<string[], Order>(
      `SELECT * FROM orders o
       WHERE business_id IN (SELECT value FROM json_each(?)) AND cancelled_at IS NULL
         AND coalesce((SELECT max(occurred_at) FROM order_events WHERE order_id = o.id), created_at) < ?`,
    )
    .all(JSON.stringify(businessIds), waitingSince);
  for (const order of open) handle(db, order);
}

const answerTo = (said: string): string => {
  // The question mark goes first: "Bonjour, avez-vous du riz ?" gets the yes, not the greeting.
  if (said.includes('?')) return 'Oui, bien sûr. Passez quand vous voulez !';
  return /bon(jour|soir)|salut/i.test(said)
    ? 'Bonjour ! Écrivez « commande » et je vous passe une commande.'
    : 'Bien noté, merci.';
};

/** The next step of an order, if there is one left. */
function handle(db: ServiceDatabase, order: Order): void {
  // One step at most in a turn, and the delivery is looked at before the request. An order in
  // another state fits no branch and stays as it is.
  if (order.delivery_status === 'NON_DEMARREE') takeDeliveryStep(db, order, 'EN_COURS');
  else if (order.delivery_status === 'EN_COURS') takeDeliveryStep(db, order, 'LIVREE');
  else if (order.request_status === 'DEMANDE') takeServiceStep(db, order, 'ACCEPTEE');
  else if (order.request_status === 'ACCEPTEE') takeServiceStep(db, order, 'EN_COURS');
  else if (order.request_status === 'EN_COURS') takeServiceStep(db, order, 'RENDU');
}
