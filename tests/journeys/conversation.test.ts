import { findOrStartConversation } from '../../local-service/network/conversations';
import { addShop, type ServerShop } from './support/employees';
import { signIn } from './support/people';
import { openPhone, openRoute, openService, type Phone, photograph } from './support/world';

const WRITE = 'Écrire un message...';

async function openTalk(phone: Phone, interactionId: string, shop: ServerShop): Promise<void> {
  await openRoute(phone, 'InteractionDetail', {
    interactionId,
    businessId: shop.businessId,
    userId: shop.ownerId,
  });
  await phone.page.getByPlaceholder(WRITE).waitFor();
}

async function openShopPhone(shop: ServerShop): Promise<Phone> {
  const phone = await openPhone();
  await signIn(phone, shop.identifier);
  await phone.page.getByRole('button', { name: /^Vendre/ }).waitFor();
  return phone;
}

const press = ({ page }: Phone, name: string) => page.getByRole('button', { name }).click();

async function say(phone: Phone, text: string): Promise<void> {
  await phone.page.getByPlaceholder(WRITE).fill(text);
  await press(phone, 'Envoyer');
}

const sees = ({ page }: Phone, text: string) => page.getByText(text, { exact: true }).waitFor();

test('two shops talk: read marks, a lost reply, a dead line, a refusal', async () => {
  const { db, address, fail, recover } = await openService();
  const [awaShop, kofiShop] = [await addShop('Chez Awa'), await addShop('Tissus Kofi')];
  const talk = findOrStartConversation(db, { from: awaShop.businessId, to: kofiShop.businessId });
  const countMessages = () =>
    db.prepare('SELECT count(*) FROM messages WHERE conversation_id = ?').pluck().get(talk.id);
  const [awa, kofi] = await Promise.all([openShopPhone(awaShop), openShopPhone(kofiShop)]);
  await Promise.all([openTalk(awa, talk.id, awaShop), openTalk(kofi, talk.id, kofiShop)]);
  await sees(awa, 'Tissus Kofi');

  await say(awa, 'Bonjour Kofi');
  await sees(kofi, 'Bonjour Kofi');
  await awa.page.getByText(/Lu/).waitFor();

  // The service has the message, but the phone doesn't know: the second press must not say it twice.
  const messages = `${address}/network/interactions/${talk.id}/messages`;
  await kofi.page.route(messages, async (route) => {
    if (route.request().method() === 'POST') await route.fetch();
    await route.abort();
  });
  await say(kofi, 'Oui');
  await press(kofi, 'OK');
  await kofi.page.unroute(messages);
  await press(kofi, 'Envoyer');
  await sees(awa, 'Oui');
  expect(countMessages()).toBe(2);

  await awa.setOnline(false);
  await awa.restart();
  await openTalk(awa, talk.id, awaShop);
  await sees(awa, 'Oui');
  await say(awa, 'Trois pagnes');
  await awa.page.getByText(/Connexion impossible/).waitFor();
  await photograph(awa, 'conversation-offline');
  await press(awa, 'OK');
  await awa.setOnline(true);
  await press(awa, 'Envoyer');
  await sees(kofi, 'Trois pagnes');

  fail({ path: `/network/interactions/${talk.id}/messages`, status: 403, body: { error: 'Refusé.' } });
  await say(kofi, 'Cent pagnes');
  await sees(kofi, 'Refusé.');
  await press(kofi, 'OK');
  recover();
  expect(await kofi.page.getByPlaceholder(WRITE).inputValue()).toBe('Cent pagnes');
  expect(countMessages()).toBe(3);
  await photograph(kofi, 'conversation');
});
