/*
 * Plays conversations between shops, and between a shop and its employee, on signed-in phones
 * against a local service. Shops and conversations are put straight into the service, then the
 * phones open them by route and type as a user would. Results are checked on the screens and,
 * where a doubled message or the sender matters, in the messages table. A failure is arranged just
 * before the press that must meet it.
 */
import { smallPdf } from '../../local-service/demo/smallPdf';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { postMessage } from '../../local-service/network/messages';
import { unfitControls } from './support/controls';
import { addEmployee, addShop, openSignedIn, type ServerShop } from './support/employees';
import { press, read } from './support/screen';
import { loseNextReply, openRoute, openService, type Phone, photograph, waitUntil } from './support/world';

const WRITE = 'Écrire un message...';

async function openTalk(phone: Phone, interactionId: string, shop: ServerShop): Promise<void> {
  await openRoute(phone, 'InteractionDetail', {
    interactionId,
    businessId: shop.businessId,
    userId: shop.ownerId,
  });
  // The field for writing shows that the conversation is ready, so say can follow at once.
  await phone.page.getByPlaceholder(WRITE).waitFor();
}

async function say(phone: Phone, text: string): Promise<void> {
  await phone.page.getByPlaceholder(WRITE).fill(text);
  await press(phone, 'Envoyer');
}

const talksWith = ({ page }: Phone, name: string) => page.getByRole('button', { name }).waitFor();
test('two shops talk: read marks, a lost reply, a dead line, a refusal', async () => {
  const { db, fail } = await openService();
  const [awaShop, kofiShop] = [await addShop('Chez Awa'), await addShop('Tissus Kofi')];
  const talk = findOrStartConversation(db, { from: awaShop.businessId, to: kofiShop.businessId });
  // Counts anew at each call, in the service and not on a phone; pluck gives the bare number
  // instead of a row.
  const countMessages = () =>
    db.prepare('SELECT count(*) FROM messages WHERE conversation_id = ?').pluck().get(talk.id);
  const [awa, kofi] = await Promise.all([openSignedIn(awaShop), openSignedIn(kofiShop)]);
  await Promise.all([openTalk(awa, talk.id, awaShop), openTalk(kofi, talk.id, kofiShop)]);
  await talksWith(awa, 'Tissus Kofi');

  await say(awa, 'Bonjour Kofi');
  await read(kofi, 'Bonjour Kofi', { exact: true });
  await read(awa, /Lu/);

  // The service has the message, but the phone doesn't know: the second press must not say it twice.
  const posting = { path: `/network/interactions/${talk.id}/messages`, method: 'POST' };
  await loseNextReply(kofi, posting.path);
  await say(kofi, 'Oui');
  await press(kofi, 'OK');
  // The text isn't typed again: it must still be in the field after the lost reply. The 2 counted
  // below are "Bonjour Kofi" and a single "Oui".
  await press(kofi, 'Envoyer');
  await read(awa, 'Oui', { exact: true });
  expect(countMessages()).toBe(2);

  await awa.setOnline(false);
  // Restarted while offline, the app can show "Oui" again only from what the phone itself has
  // kept.
  await awa.restart();
  await openTalk(awa, talk.id, awaShop);
  await read(awa, 'Oui', { exact: true });
  await say(awa, 'Trois pagnes');
  await read(awa, /Connexion impossible/);
  await photograph(awa, 'conversation-offline');
  await press(awa, 'OK');
  await awa.setOnline(true);
  await press(awa, 'Envoyer');
  await read(kofi, 'Trois pagnes', { exact: true });

  // Only one POST to this conversation is refused. "Cent pagnes" must then stay in the field and
  // out of the table, where the 3 messages are "Bonjour Kofi", "Oui" and "Trois pagnes".
  fail({ ...posting, status: 403, body: { error: 'Refusé.' }, times: 1 });
  await say(kofi, 'Cent pagnes');
  await read(kofi, 'Refusé.', { exact: true });
  await press(kofi, 'OK');
  expect(await kofi.page.getByPlaceholder(WRITE).inputValue()).toBe('Cent pagnes');
  expect(countMessages()).toBe(3);
  await photograph(kofi, 'conversation');
  expect(await unfitControls(kofi.page)).toEqual([]);
});

test('an owner speaks for the open one of two shops that trade with each other, an employee for themselves', async () => {
  const { db } = await openService();
  const shop = await addShop('Chez Awa');
  const depot = await addShop('Dépôt Awa', {}, shop);
  const trade = findOrStartConversation(db, { from: shop.businessId, to: depot.businessId });
  const owner = await openSignedIn(shop);
  await openTalk(owner, trade.id, shop);
  await talksWith(owner, 'Dépôt Awa');
  await say(owner, 'Dix sacs de riz');
  // The first message has to be sent before the owner leaves, as the order of the two senders is
  // compared below.
  await read(owner, 'Envoyé');
  await press(owner, 'Retour');
  // The same owner opens the same conversation, now with the businessId of the other shop. That
  // alone decides who speaks: the name shown changes sides, and so must sender_id.
  await openTalk(owner, trade.id, depot);
  await talksWith(owner, 'Chez Awa');
  await say(owner, 'Ils sont partis');
  await read(owner, 'Ils sont partis', { exact: true });
  expect(
    db
      .prepare('SELECT sender_id FROM messages WHERE conversation_id = ? ORDER BY number')
      .pluck()
      .all(trade.id),
  ).toEqual([shop.businessId, depot.businessId]);
  await press(owner, 'Retour');

  const identifier = await addEmployee(shop, { role: 'SELLER' });
  const employeeId = db
    .prepare<[string], string>('SELECT user_id FROM accounts WHERE pseudo = ?')
    .pluck()
    .get(identifier)!;
  const work = findOrStartConversation(db, { from: shop.businessId, to: employeeId });
  const employee = await openSignedIn({ identifier });
  // The employee opens the talk under the shop's businessId but with their own user id, so ownerId
  // is replaced here although they own nothing.
  await openTalk(employee, work.id, { ...shop, ownerId: employeeId });
  await talksWith(employee, 'Chez Awa');
  await openTalk(owner, work.id, shop);
  await say(employee, 'Je serai là à 8 h');
  await read(owner, 'Je serai là à 8 h', { exact: true });
  await talksWith(owner, 'Kofi');
  await read(employee, 'Lu');
});

test('5,000 messages: it opens at the end, reaches what was never drawn, and is still while nothing new comes', async () => {
  const { db } = await openService();
  const [shop, other] = [await addShop('Chez Awa'), await addShop('Tissus Kofi')];
  const talk = findOrStartConversation(db, { from: shop.businessId, to: other.businessId });
  // One transaction around 5,000 inserts spares a commit for each. The index in ids is the number
  // in the text, so ids[42] belongs to "Message 42.". Texts carry 0 to 6 extra sentences (1234 % 7
  // = 2, 42 % 7 = 0), so the rows differ in height and a position can't be reckoned from the
  // number alone.
  const ids = db.transaction(() =>
    Array.from({ length: 5_000 }, (_, number) => {
      const senderId = number % 3 ? shop.businessId : other.businessId;
      const content = `Message ${number}. ${'Il faut encore du riz. '.repeat(number % 7)}`;
      return postMessage(db, talk, { senderId, content }).id;
    }),
  )();
  const phone = await openSignedIn(shop);
  const { page } = phone;
  const isInView = async (text: RegExp) => {
    const box = await page.getByText(text).boundingBox();
    // Looks at the upper edge of the text only. A box of null means that the text isn't visible,
    // as for a row the list hasn't drawn.
    return box !== null && box.y > 60 && box.y < 760;
  };
  /** The list may still be on its way, or pass by. */
  const comesToRestAt = (text: RegExp) =>
    waitUntil(async () => {
      if (!(await isInView(text))) return false;
      await page.waitForTimeout(800);
      return isInView(text);
    });
  await openTalk(phone, talk.id, shop);
  await read(phone, /^Message 4999\./);
  await comesToRestAt(/^Message 4999\./);

  await press(phone, 'Rechercher');
  // With its full stop the search fits one message of the 5,000, hence "1/1". The small "m" also
  // shows that case doesn't count.
  await page.getByPlaceholder('Rechercher dans la conversation').fill('message 1234.');
  await read(phone, '1/1');
  await read(phone, /^Message 1234\./);
  await comesToRestAt(/^Message 1234\./);
  await photograph(phone, 'conversation-search');
  await press(phone, 'Retour');

  const isStill = await page.evaluate(async () => {
    const begun = performance.now();
    let lastChange = begun;
    const observer = new MutationObserver(() => {
      lastChange = performance.now();
    });
    observer.observe(document.body, {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
    });
    // For two polls, once what the press on "Retour" has started is over.
    const stillFor = () => performance.now() - lastChange;
    // Ends after 9 seconds without a change, or once a change comes 30 seconds or more after the
    // start. A last change at 5 s gives true at about 14 s; a page that keeps changing leaves the
    // loop soon after 30 s with stillFor near 0, and gives false.
    while (stillFor() < 9_000 && lastChange - begun < 30_000) {
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
    observer.disconnect();
    return stillFor() >= 9_000;
  });
  expect(isStill).toBe(true);

  await press(phone, 'Retour');
  await openRoute(phone, 'InteractionDetail', {
    interactionId: talk.id,
    businessId: shop.businessId,
    userId: shop.ownerId,
    targetMessageId: ids[42],
  });
  await read(phone, /^Message 42\./);
  await comesToRestAt(/^Message 42\./);
  await photograph(phone, 'conversation-target');
});

test('a received document opens beside the app, a page that claims to be one only in a closed frame', async () => {
  const { db, fail } = await openService();
  const [shop, other] = [await addShop('Chez Awa'), await addShop('Tissus Kofi')];
  const talk = findOrStartConversation(db, { from: shop.businessId, to: other.businessId });
  // Sent under the name of a PDF, this is HTML whose script tries to rename both its own document
  // and the one around it.
  const page = `<p>Payez ici</p><script>parent.document.title = document.title = 'Pris'</script>`;
  const files = {
    'Prix.pdf': smallPdf(['Pagne : 5 000 F']),
    'Recu.pdf': Buffer.from(page).toString('base64'),
  };
  for (const [attachmentName, attachment] of Object.entries(files)) {
    postMessage(db, talk, { senderId: other.businessId, content: 'Voici', attachment, attachmentName });
  }
  const phone = await openSignedIn(shop);
  await openTalk(phone, talk.id, shop);
  fail({ path: `/network/interactions/${talk.id}/attachments/*`, status: 500, times: 1 });
  await press(phone, 'Prix.pdf');
  await read(phone, 'Impossible de télécharger le fichier.', { exact: true });
  await press(phone, 'OK');
  // The wait begins before the press, or the new page could open unnoticed. It isn't awaited here,
  // since nothing opens until the button is pressed.
  const opened = phone.page.context().waitForEvent('page');
  await press(phone, 'Prix.pdf');
  await (await opened).close();

  await press(phone, 'Recu.pdf');
  // The text in the frame proves that the page was drawn; only then does it mean something that
  // the app's title is unchanged.
  await phone.page.frameLocator('iframe').getByText('Payez ici').waitFor();
  expect(await phone.page.title()).not.toBe('Pris');
  // Looked up inside the dialog, because the conversation behind it has a "Retour" of its own.
  await phone.page.getByRole('dialog').getByRole('button', { name: 'Retour' }).click();
  await phone.page.getByRole('dialog').waitFor({ state: 'hidden' });
});
