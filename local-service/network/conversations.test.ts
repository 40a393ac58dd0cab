/*
 * Checks who may read, write and answer in a conversation by sending requests to a running service
 * as different people. Before each test, two owners get a shop each and one open conversation
 * between the two. Its path is kept in talk, which the helpers read at the moment they are called,
 * so a test that turns to another conversation sets talk first. Some tests write to the database
 * directly to set up members, a photo or a request for contact.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';
import { changeRecord } from '../records';
import { findOrStartConversation } from './conversations';

const service = withService();

let awa: ServicePerson;
let kofi: ServicePerson;
/**
 * Has no part in either business until a test makes her a member.
 */
let stranger: ServicePerson;
let shop: string;
let supplier: string;
let talk: string;

beforeEach(async () => {
  [awa, kofi, stranger] = ['Awa', 'Kofi', 'Sena'].map((name) => addPerson(service, name)) as [
    ServicePerson,
    ServicePerson,
    ServicePerson,
  ];
  // The owners have to exist before their businesses, and both businesses before the conversation
  // between them.
  shop = addBusiness(service, awa, 'Chez Awa');
  supplier = addBusiness(service, kofi, 'Kofi en gros');
  const pair = { businessId: shop, otherBusinessId: supplier };
  const { id } = await awa.ask('POST', '/network/interactions/start-between-businesses', pair);
  talk = `/network/interactions/${id}`;
});

/**
 * A key passed twice stands for the same request sent again; without one, each call is a message
 * of its own.
 */
const say = (person: ServicePerson, actingIdentityId: string, content: string, key?: string) =>
  person.ask('POST', `${talk}/messages`, { content, actingIdentityId }, key);
const listOf = async (person: ServicePerson, identityId?: string) =>
  (await person.ask('GET', `/network/me/conversations${identityId ? `?identityId=${identityId}` : ''}`))
    .items;
const unreadOf = async (person: ServicePerson) =>
  (await person.ask('GET', '/network/me/unread-messages-count')).unread;

// The list cuts the text to 1000 characters, while the conversation itself gives all 100,008: the
// 8 of "Bonjour " and 100,000 more.
test('the list holds the beginning of a long message, and the address of a photo', async () => {
  const photo = `data:image/jpeg;base64,${Buffer.from('a face').toString('base64')}`;
  changeRecord(service.db, 'BUSINESS', supplier, { logo_uri: photo });
  await say(kofi, supplier, `Bonjour ${'x'.repeat(100_000)}`);
  const [{ lastMessage, otherPhotoUri }] = await listOf(awa, shop);
  expect([lastMessage.slice(0, 8), lastMessage.length]).toEqual(['Bonjour ', 1000]);
  expect(await (await fetch(otherPhotoUri)).text()).toBe('a face');
  const { messages } = await awa.ask('GET', `${talk}/messages`);
  expect(messages.at(-1).content).toHaveLength(100_008);
});

test('two businesses get one conversation, and each sees what the other has written and read', async () => {
  const back = { businessId: supplier, otherBusinessId: shop };
  // The ids are sorted before they are stored, so asking from the other side finds the same row.
  const again = await kofi.ask('POST', '/network/interactions/start-between-businesses', back);
  expect(talk).toContain(again.id);

  await say(awa, shop, 'Bonjour');
  await say(kofi, supplier, 'Bonjour Awa');
  await say(kofi, supplier, 'Que vous faut-il ?');
  // Three messages were written, but the one from her own shop does not count for her.
  expect(await unreadOf(awa)).toBe(2);
  expect(await listOf(awa, shop)).toMatchObject([
    { otherName: 'Kofi en gros', lastMessage: 'Que vous faut-il ?', unreadCount: 2, myIdentityId: shop },
  ]);
  // The conversation belongs to her shop, so it is not in the list of her own person.
  expect(await listOf(awa, awa.userId)).toEqual([]);
  await awa.ask('POST', `${talk}/mark-read`, { actingIdentityId: shop });
  expect(await unreadOf(awa)).toBe(0);
  const { messages } = await kofi.ask('GET', `${talk}/messages`);
  // Kofi has answered but never marked anything as read, so the message from Awa stays unread; his
  // own two were read by her.
  expect(messages.map((message: { is_read: boolean }) => message.is_read)).toEqual([false, true, true]);
});

test('a message sent again with its key stays one', async () => {
  const key = randomUUID();
  const first = await say(awa, shop, 'Bonjour', key);
  expect((await say(awa, shop, 'Bonjour', key)).id).toBe(first.id);
  expect((await kofi.ask('GET', `${talk}/messages`)).messages).toHaveLength(1);
});

test('nobody speaks in the name of another, or reads what others write each other', async () => {
  expect(await say(awa, supplier, 'Offert !')).toMatchObject({ status: 403, code: 'FORBIDDEN' });
  // Owning the shop does not make her person a side: she has to speak as the shop.
  expect(await say(awa, awa.userId, 'Bonjour')).toMatchObject({ status: 403 });
  // The attachment id is made up, and still the answer is 403 and not 404: access is checked
  // before the attachment is looked for.
  for (const path of ['', '/messages', '/other-participant', `/attachments/${randomUUID()}`]) {
    expect(await stranger.ask('GET', talk + path)).toMatchObject({ status: 403 });
  }
  expect(await stranger.ask('GET', `/network/me/conversations?identityId=${shop}`)).toMatchObject({
    status: 403,
  });
});

test('an employee writes with the employer as a person, and colleagues do not read it', async () => {
  // Kofi is now both the owner of the supplier and a seller in the shop, so the two roles can be
  // told apart below.
  for (const { userId } of [kofi, stranger]) {
    setMember(service.db, { businessId: shop, person: userId, role: 'SELLER', permissions: [] });
  }
  const employee = { businessId: shop, employeeUserId: kofi.userId };
  const { id } = await awa.ask('POST', '/network/interactions/start-with-employee', employee);
  talk = `/network/interactions/${id}`;
  await say(kofi, kofi.userId, 'Je serai en retard.');
  expect(await unreadOf(kofi)).toBe(0);
  // As a seller he sees the shop's conversation with his own business, but not the one the shop
  // has with him as a person. The array has to match in length, so a second entry would fail.
  expect(await listOf(kofi, shop)).toMatchObject([{ otherName: 'Kofi en gros' }]);
  // Being a member of the shop does not let him answer himself in its name.
  expect(await say(kofi, shop, 'Pas grave.')).toMatchObject({ status: 403 });
  expect(await stranger.ask('GET', `${talk}/messages`)).toMatchObject({ status: 403 });
  expect(await unreadOf(awa)).toBe(1);
});

test('without the right to read everything, an employee reads what is unanswered and what they have written in', async () => {
  const [ama, yao] = [stranger, addPerson(service, 'Yao')];
  for (const { userId } of [ama, yao]) {
    setMember(service.db, { businessId: shop, person: userId, role: 'SELLER', permissions: [] });
  }
  // Reads one conversation in two ways and requires that they agree: it is in the list exactly
  // when its messages can be opened.
  const sees = async (person: ServicePerson) => {
    const { status } = await person.ask('GET', `${talk}/messages`);
    const [listed] = await listOf(person, shop);
    expect(Boolean(listed)).toBe(status === 200);
    return status === 200;
  };
  await say(kofi, supplier, 'Vous ouvrez à quelle heure ?');
  expect([await sees(ama), await sees(yao)]).toEqual([true, true]);
  await say(ama, shop, 'À 8 h.');
  await say(kofi, supplier, 'Merci !');
  // Ama has written in it and keeps reading after the new message. Yao has not, and the question
  // he could see has been answered. The owner reads everything.
  expect([await sees(ama), await sees(yao), await sees(awa)]).toEqual([true, false, true]);
  expect(await yao.ask('POST', `${talk}/mark-read`, { actingIdentityId: shop })).toMatchObject({
    status: 403,
  });
  // Both messages from Kofi are still unread for the owner, as an answer by Ama without a look
  // before it marks nothing; Yao has nothing to count in what he cannot open.
  expect([await unreadOf(yao), await unreadOf(awa)]).toEqual([0, 2]);
  const permissions = ['MESSAGERIE_VOIR_TOUTE'];
  setMember(service.db, { businessId: shop, person: yao.userId, permissions });
  expect(await sees(yao)).toBe(true);
});

test('an employee who only looks at a question leaves it unread for the others, until they answer', async () => {
  setMember(service.db, { businessId: shop, person: stranger.userId, role: 'SELLER', permissions: [] });
  const look = () => stranger.ask('POST', `${talk}/mark-read`, { actingIdentityId: shop });
  await say(kofi, supplier, 'Vous ouvrez à quelle heure ?');
  expect(await look()).toMatchObject({ status: 200 });
  expect([await unreadOf(stranger), await unreadOf(awa)]).toEqual([1, 1]);
  await say(kofi, supplier, 'Et dimanche ?');
  await say(stranger, shop, 'À 8 h.');
  // Of two questions one is left. The answer settles the first, which she had looked at; the
  // second came after that look and stays unread for both.
  expect([await unreadOf(stranger), await unreadOf(awa)]).toEqual([1, 1]);
  // She has answered by now, so this look counts for the whole shop.
  await look();
  expect([await unreadOf(stranger), await unreadOf(awa)]).toEqual([0, 0]);
});

test('a first message opens no conversation that a colleague has', async () => {
  setMember(service.db, { businessId: shop, person: stranger.userId, role: 'SELLER', permissions: [] });
  const write = (person: ServicePerson) =>
    person.ask('POST', '/network/interactions/contact-request', {
      fromIdentityId: shop,
      toUserId: kofi.userId,
      content: 'Bonjour',
    });
  const { interactionId } = await write(awa);
  talk = `/network/interactions/${interactionId}`;
  // Accepted first, so that the refusal below comes from the colleague's conversation and not from
  // a request that is still waiting.
  await kofi.ask('POST', `${talk}/respond-contact-request`, { actingIdentityId: kofi.userId, accept: true });
  expect(await write(stranger)).toMatchObject({ status: 403 });
  expect(await stranger.ask('GET', `${talk}/messages`)).toMatchObject({ status: 403 });
  expect(await write(awa)).toMatchObject({ interactionId });
});

test('two shops of one owner talk, each with its own unread messages', async () => {
  const second = addBusiness(service, awa, 'Awa bis');
  const pair = { businessId: shop, otherBusinessId: second };
  const { id } = await awa.ask('POST', '/network/interactions/start-between-businesses', pair);
  talk = `/network/interactions/${id}`;
  await say(awa, shop, 'Il reste du riz ?');
  // The empty object stands for the conversation with the supplier, which is also in this list;
  // without it the lengths would differ.
  expect(await listOf(awa, shop)).toMatchObject([{ unreadCount: 0, otherName: 'Awa bis' }, {}]);
  expect(await listOf(awa, second)).toMatchObject([{ unreadCount: 1, otherName: 'Chez Awa' }]);
});

test('only who is asked for contact answers, and nobody writes before; a refusal closes it quietly', async () => {
  // Started directly in the database, so there is a request but no first message in it.
  const { id } = findOrStartConversation(service.db, {
    from: stranger.userId,
    to: shop,
    needsAcceptance: true,
  });
  talk = `/network/interactions/${id}`;
  const answer = (person: ServicePerson, actingIdentityId: string, accept: boolean) =>
    person.ask('POST', `${talk}/respond-contact-request`, { actingIdentityId, accept });
  expect(await say(stranger, stranger.userId, 'Alors ?')).toMatchObject({ status: 409 });
  expect(await answer(stranger, stranger.userId, true)).toMatchObject({ status: 403 });
  expect(await answer(awa, shop, false)).toMatchObject({ status: 200 });
  expect(await listOf(awa, shop)).toHaveLength(1);
  // The refused conversation is gone from the shop's list, yet the one who asked still sees it and
  // is not told.
  expect(await listOf(stranger)).toMatchObject([{ interactionId: id }]);

  // She changes her mind and writes first.
  const { id: same } = findOrStartConversation(service.db, { from: shop, to: stranger.userId });
  // The old row is found and opened again, because writing first counts as agreeing for the side
  // that was asked.
  expect(same).toBe(id);
  expect(await say(stranger, stranger.userId, 'Merci !')).toMatchObject({ status: 200 });
  // Nothing is waiting any more, so this late answer succeeds without changing anything.
  expect(await answer(awa, shop, true)).toMatchObject({ status: 200 });
});
