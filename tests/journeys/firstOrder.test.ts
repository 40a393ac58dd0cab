/*
 * Drives the messaging screens of a signed-in phone against a real local service, whose database
 * the tests both fill and read back. Conversations, orders and money are put straight into the
 * database, the phone then acts through its buttons, and the stored sender ids or wallet balance
 * show on whose behalf it acted. The last test measures network traffic instead, counting the
 * bytes of requests that finish while a long conversation stays open.
 */
import type { Request } from 'playwright-core';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { postMessage } from '../../local-service/network/messages';
import { changeRecord } from '../../local-service/records';
import { placeOrder } from '../../local-service/shop/orders';
import { accounts, balanceOf, giveMoney } from '../../local-service/wallet/ledger';
import { chooseTomorrow, putIntoCart } from './support/buying';
import { unfitControls } from './support/controls';
import { addArticle, addShop, openSignedIn } from './support/employees';
import { button, press, read } from './support/screen';
import { payAtTill } from './support/selling';
import { openRoute, openService, photograph, pullNow } from './support/world';

/**
 * This button stands in the conversation both before the till and before the delivery, so both
 * steps reach their actions through the same text.
 */
const HINT = 'Appui long pour voir le statut et agir';

test('a new owner goes from the badge to the order, the till and the delivery without ever choosing an identity', async () => {
  const { db } = await openService();
  const [shop, buyer] = [await addShop('Chez Awa'), await addShop('Maquis Kofi')];
  const articleId = await addArticle(shop, { name: 'Riz parfumé', selling_price: 1500 });
  const owner = await openSignedIn(shop);
  // The customer writes as a person (ownerId) and the shop is addressed as a business
  // (businessId). The check on senders below depends on this difference.
  const talk = findOrStartConversation(db, { from: buyer.ownerId, to: shop.businessId });
  // Two at 1500 make 3000, the exact sum handed over at the till further down; changing a quantity
  // or price here means changing it there too.
  placeOrder(db, talk, {
    senderId: buyer.ownerId,
    content: '2 × Riz parfumé',
    orderLines: [{ articleId, quantity: 2, unitPrice: 1500 }],
  });

  await press(owner, 'Messages');
  await read(owner, '1 conversation attend votre réponse');
  await photograph(owner, 'badge-messages');
  expect(await unfitControls(owner.page)).toEqual([]);
  await press(owner, /^Awa Mensah, /);
  await owner.page.getByPlaceholder('Écrire un message...').fill('Demain matin');
  await press(owner, 'Envoyer');
  await read(owner, /Envoyé/);

  await pullNow(owner);
  await press(owner, HINT);
  await press(owner, 'Encaisser cette commande');
  await payAtTill(owner, '3000');
  await read(owner, 'Paiement complet');
  // With the payment complete, this button leads to a choice of conversation. The same label must
  // then show up again once one is chosen, which is why it is waited for and not pressed.
  await press(owner, 'Envoyer');
  await read(owner, 'Choisissez une conversation SORIMO');
  await press(owner, /^Awa Mensah/);
  await button(owner, 'Envoyer').waitFor();

  // Going back through the home screen repeats the owner's way in, and the conversation must now
  // hold the PDF sent from the till.
  await openRoute(owner, 'MainTabs', { screen: 'Accueil' });
  await press(owner, 'Messages');
  await press(owner, /^Awa Mensah, /);
  await read(owner, /\.pdf$/);
  await press(owner, HINT);
  await press(owner, 'Démarrer la livraison');
  await read(owner, 'Commande en route');
  // DISTINCT and the sets leave aside how many messages there are and in which order. Had the
  // phone sent even one as the owner's person, shop.ownerId would be a third member and the
  // comparison would fail.
  const senders = db.prepare('SELECT DISTINCT sender_id FROM messages WHERE conversation_id = ?').pluck();
  expect(new Set(senders.all(talk.id))).toEqual(new Set([buyer.ownerId, shop.businessId]));

  // At a supplier's the person still pays, as before.
  const supplier = await addShop('Grossiste');
  // The slug must equal the one given to the Boutique route below, which is how the phone finds
  // this shop.
  const open = { status: 'ACTIVE', boutique_active: 1, boutique_slug: 'grossiste' } as const;
  changeRecord(db, 'BUSINESS', supplier.businessId, open);
  await addArticle(supplier, { name: 'Sucre', selling_price: 900 });
  // The wallet belongs to the owner as a person, not to the business. It starts with 1000, the
  // article costs 900, and the last line expects the remaining 100.
  giveMoney(db, accounts.wallet(shop.ownerId), 1000);
  await openRoute(owner, 'Boutique', { slug: 'grossiste' });
  await putIntoCart(owner, 'Sucre');
  await press(owner, 'Valider ma commande');
  await chooseTomorrow(owner);
  await press(owner, /^Payer · /);
  await read(owner, 'Paiement effectué');
  expect(balanceOf(db, accounts.wallet(shop.ownerId))).toBe(100);
});

test('two shops of one owner that trade with each other: each side stands in the list and answers for itself', async () => {
  const { db } = await openService();
  const shop = await addShop('Chez Awa');
  // The older one opens.
  const later = new Date(Date.now() + 1000).toISOString();
  // Passing the first shop as third argument puts both under one owner, so a single signed-in
  // phone answers for the two of them.
  const depot = await addShop('Dépôt Awa', { created_at: later }, shop);
  const trade = findOrStartConversation(db, { from: shop.businessId, to: depot.businessId });
  postMessage(db, trade, { senderId: shop.businessId, content: 'Dix sacs de riz' });
  const owner = await openSignedIn(shop);
  await press(owner, 'Messages');
  // The same conversation stands in the list twice. Seen from the first shop its row begins with
  // the depot's name; the row pressed below begins with the first shop's name and carries the
  // depot's after it, so an answer from there is the depot's.
  await button(owner, /^Dépôt Awa, /).waitFor();
  await photograph(owner, 'badge-twoSides');
  await press(owner, /^Chez Awa, .*, Dépôt Awa, /);
  await owner.page.getByPlaceholder('Écrire un message...').fill('Ils partent');
  await press(owner, 'Envoyer');
  await read(owner, /Envoyé/);
  // Ordering by number makes the sequence part of the check: the first shop's message comes first,
  // then the answer, which must bear the depot's id although the phone signed in with the other
  // shop.
  const senders = db.prepare('SELECT sender_id FROM messages WHERE conversation_id = ? ORDER BY number');
  expect(senders.pluck().all(trade.id)).toEqual([shop.businessId, depot.businessId]);
});

test('an open conversation of 300 messages costs under 50 KB a minute', async () => {
  const { db } = await openService();
  const [shop, other] = [await addShop('Chez Awa'), await addShop('Tissus Kofi')];
  const talk = findOrStartConversation(db, { from: shop.businessId, to: other.businessId });
  for (let number = 0; number < 300; number++) {
    // Multiples of three come from the other shop: 0, 3 and so on up to 297, which is 100
    // messages, against 200 from the phone's own shop.
    const senderId = number % 3 ? shop.businessId : other.businessId;
    postMessage(db, talk, { senderId, content: `Message ${number}. Il faut encore du riz.` });
  }
  const phone = await openSignedIn(shop);
  const { businessId, ownerId: userId } = shop;
  await openRoute(phone, 'InteractionDetail', { interactionId: talk.id, businessId, userId });
  await read(phone, /^Message 299\./);
  // Playwright gives header and body sizes for both request and reply, so the sum is the whole
  // exchange and not just the body received.
  const sizeOf = async (request: Request) =>
    Object.values(await request.sizes()).reduce((sum, size) => sum + size);
  const isPoll = (request: Request) => request.url().endsWith(`${talk.id}/messages`);
  // What the first load marks as read changes the reply once more.
  await phone.page.waitForEvent(
    'requestfinished',
    async (request) => isPoll(request) && (await sizeOf(request)) < 5_000,
  );

  // Sizes arrive asynchronously while the listener can't wait, so it stores promises that are
  // resolved together after the fifteen seconds.
  const counted: Promise<number>[] = [];
  let polls = 0;
  phone.page.on('requestfinished', (request) => {
    if (isPoll(request)) polls++;
    // What the phone exchanges every minute comes with any screen.
    if (request.url().includes('/network/')) counted.push(sizeOf(request));
  });
  await phone.page.waitForTimeout(15_000);
  const bytes = (await Promise.all(counted)).reduce((sum, size) => sum + size);
  // Without this, a phone that had stopped polling would pass the limit on traffic with ease.
  expect(polls).toBeGreaterThan(1);
  // Fifteen seconds times four stand for a minute, so the window itself may hold at most 12,499
  // bytes: 12,500 would give exactly 50,000 and fail.
  expect(bytes * 4).toBeLessThan(50_000);
});
