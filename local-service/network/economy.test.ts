/*
 * Checks how capacities, needs, opportunities, processes and first contacts fit together, through
 * requests to a running service. Before each test Komi declares a capacity and makes a publication
 * of it, which others cannot see until a test publishes it. When it fits a need of Awa, both get
 * an opportunity, from which a conversation and then a process can follow. A third person tries
 * the same paths from outside and should be refused.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { saveRecord } from '../records';
import { addNeed } from './opportunities';

const service = withService();

let komi: ServicePerson;
let awa: ServicePerson;
let stranger: ServicePerson;
/** Paths of Komi's capacity and of its publication. */
let capacity: string;
let publication: string;

beforeEach(async () => {
  [komi, awa, stranger] = ['Komi', 'Awa', 'Sena'].map((name) => addPerson(service, name)) as [
    ServicePerson,
    ServicePerson,
    ServicePerson,
  ];
  // Leaves only the needs that a test adds itself, so the opportunities it counts can come from
  // nothing else.
  service.db.exec('DELETE FROM needs');
  const declared = await komi.ask('POST', '/network/capacities', { name: 'Plomberie' });
  capacity = `/network/capacities/${declared.id}`;
  // Takes the id of the capacity, so it comes second. This only makes the publication; publishing
  // is a call of its own.
  const made = await komi.ask('POST', '/network/publications', { capacityId: declared.id });
  publication = `/network/publications/${made.id}`;
});

const listOf = async (person: ServicePerson, state = '') => {
  // The status of the answer sits beside the items, so it is taken out and the values that remain
  // are the list. The status is not checked: the fields of an error would pass for items.
  const { status, ...items } = await person.ask('GET', `/network/opportunities${state}`);
  return Object.values(items);
};
const findEachOther = async () => {
  // The need is there before the capacity is published, so the list read right afterwards holds
  // the match. With no match, taking the first item apart throws and the test stops here.
  addNeed(service.db, { identityId: awa.userId, description: 'Je cherche un plombier à Bè' });
  await komi.ask('POST', `${publication}/publish`);
  const [{ id, needId }] = await listOf(awa);
  return { path: `/network/opportunities/${id}`, id, need: `/network/needs/${needId}` };
};

test('what is published and fits a need is an opportunity for the two, once, with a status for each', async () => {
  // Does not fit plumbing, so its owner must end up with an empty list.
  addNeed(service.db, { identityId: stranger.userId, description: 'Une robe sur mesure' });
  const { path, need } = await findEachOther();
  // Publishing a second time must not make a second opportunity for the same need.
  await komi.ask('POST', `${publication}/publish`);
  expect(await listOf(stranger)).toEqual([]);
  expect(await listOf(komi)).toHaveLength(1);

  await awa.ask('PATCH', `${path}/state`, { targetState: 'REVEALED' });
  // Each of the two has a status of their own: Awa has moved on from DETECTED, while Komi still
  // finds it there.
  expect(await listOf(awa, '?state=DETECTED')).toEqual([]);
  expect(await listOf(komi, '?state=DETECTED')).toHaveLength(1);
  await awa.ask('PATCH', `${path}/state`, { targetState: 'CLOSED' });
  // Nothing leaves CLOSED. The last value is no state but a name that every plain object inherits,
  // so looking it up in a table of moves without care would find something.
  for (const targetState of ['REVEALED', 'FULFILLED', 'toString']) {
    const refused = await awa.ask('PATCH', `${path}/state`, { targetState });
    expect(refused.status).toBeGreaterThanOrEqual(400);
  }
  // The other party to an opportunity may read the need behind it; outsiders may not, as the loop
  // below shows.
  expect(await komi.ask('GET', need)).toMatchObject({ identityId: awa.userId });
  for (const each of [path, need, `${path}/interactions`]) {
    expect(await stranger.ask('GET', each)).toMatchObject({ status: 403 });
  }
});

test('the two have one conversation about it, and a process that ends for good', async () => {
  const { id: opportunityId, path } = await findEachOther();
  const byAwa = await awa.ask('POST', '/network/interactions', {
    opportunityId,
    participantIds: [komi.userId],
  });
  // Nobody is named here: the opportunity already tells who the two are, and the conversation that
  // Awa started is found again.
  const byKomi = await komi.ask('POST', '/network/interactions', { opportunityId, participantIds: [] });
  expect(byKomi.id).toBe(byAwa.id);
  // Awa has a part in the opportunity, but cannot bring in somebody who has none.
  const invited = { opportunityId, participantIds: [stranger.userId] };
  expect(await awa.ask('POST', '/network/interactions', invited)).toMatchObject({ status: 403 });

  const asked = { opportunityIds: [opportunityId], interactionIds: [byAwa.id], processFamily: 'ENGAGEMENT' };
  expect(await stranger.ask('POST', '/network/processes', asked)).toMatchObject({ status: 403 });
  const { id } = await awa.ask('POST', '/network/processes', asked);
  const process = `/network/processes/${id}`;
  expect(await stranger.ask('GET', process)).toMatchObject({ status: 403 });
  for (const targetState of ['IN_PROGRESS', 'FINISHED']) {
    // Komi moves a process that Awa started, so either of them may. The status compared here is
    // that of the process, not of the response.
    const moved = await komi.ask('PATCH', `${process}/state`, { targetState });
    expect(moved.status).toBe(targetState);
  }
  expect(await awa.ask('PATCH', `${process}/state`, { targetState: 'CLOSED' })).toMatchObject({
    status: 409,
  });
  // Finishing the process has also fulfilled the opportunity it came from.
  expect(await awa.ask('GET', path)).toMatchObject({ status: 'FULFILLED' });
});

test('a capacity is changed by its owner alone, and seen by others once it is published', async () => {
  const own = addBusiness(service, komi, 'Komi Sanitaires');
  const others = addBusiness(service, awa, 'Chez Awa');
  const addArticle = (businessId: string) => {
    const id = randomUUID();
    const row = { id, business_id: businessId, name: 'Robinet', selling_price: 7500 };
    saveRecord(service.db, 'ARTICLE', { ownerId: businessId, row });
    return id;
  };
  const tap = addArticle(own);
  await komi.ask('PUT', `${capacity}/articles`, { articleIds: [tap] });
  // One article of another's business is enough to refuse the whole list, although the other one
  // is Komi's own.
  const taken = { articleIds: [tap, addArticle(others)] };
  expect(await komi.ask('PUT', `${capacity}/articles`, taken)).toMatchObject({ status: 403 });

  expect(await awa.ask('GET', capacity)).toMatchObject({ status: 403 });
  await komi.ask('POST', `${publication}/publish`);
  // Only the tap is there, so the refused list above has left no trace.
  expect(await awa.ask('GET', `${capacity}/articles`)).toMatchObject({ articles: [{ id: tap }] });
  // Publishing opens the capacity for reading only; each way to change it stays closed to others.
  for (const [method, path, body] of [
    ['PATCH', capacity, { name: 'Rien' }],
    ['PUT', `${capacity}/articles`, { articleIds: [] }],
    ['POST', `${publication}/remove`, {}],
  ] as const) {
    expect(await awa.ask(method, path, body)).toMatchObject({ status: 403 });
  }
  const profile = `/network/identities/${komi.userId}/public-profile`;
  expect((await awa.ask('GET', profile)).publishedCapacities).toMatchObject([{ name: 'Plomberie' }]);
  // Removing the publication takes the capacity off the public profile at once.
  await komi.ask('POST', `${publication}/remove`);
  expect((await awa.ask('GET', profile)).publishedCapacities).toEqual([]);
});

test('an address book is compared by digits, and each number comes back as it was sent', async () => {
  const local = awa.phoneNumber.slice('+229'.length);
  // The first three are one number written locally with a space, with 00 before the country code,
  // and with no plus sign but a dash. The rest are the caller's own number, one too short and an
  // empty one, and none of these gives a match.
  const phoneNumbers = [
    `${local.slice(0, 4)} ${local.slice(4)}`,
    `00229${local}`,
    `229-${local}`,
    komi.phoneNumber,
    '123',
    '',
  ];
  const { matches } = await komi.ask('POST', '/contacts/match', { phoneNumbers });
  // Each match carries the spelling that was sent, so the caller can find it again in the address
  // book.
  expect(matches.map((match: { matchedPhoneNumber: string }) => match.matchedPhoneNumber)).toEqual(
    phoneNumbers.slice(0, 3),
  );
  expect(matches[0]).toMatchObject({ userId: awa.userId, name: 'Awa' });
});

test('who signed up without a number has the country of their business', async () => {
  // Without its country code the number can only be completed with the country of whoever asks.
  const friend = awa.phoneNumber.slice('+229'.length);
  const found = async () =>
    (await stranger.ask('POST', '/contacts/match', { phoneNumbers: [friend] })).matches.length;
  service.db.prepare('UPDATE accounts SET phone_number = NULL WHERE user_id = ?').run(stranger.userId);
  expect(await found()).toBe(0);
  // The business number starts with +229, which supplies the country that the account no longer
  // gives.
  addBusiness(service, stranger, 'Chez Sena', { phone_number: '+22901020304' });
  expect(await found()).toBe(1);
});

test('a first message is sent once however often it is asked for, and only by who speaks', async () => {
  const request = { fromIdentityId: komi.userId, toUserId: awa.userId, content: ' Bonjour Awa ' };
  const path = '/network/interactions/contact-request';
  const key = randomUUID();
  const { interactionId } = await komi.ask('POST', path, request, key);
  // The same key gives back the first result; the same request without it counts as a new one and
  // is refused, as the first is still unanswered.
  expect((await komi.ask('POST', path, request, key)).interactionId).toBe(interactionId);
  expect(await komi.ask('POST', path, request)).toMatchObject({ status: 409 });
  expect(await stranger.ask('POST', path, request)).toMatchObject({ status: 403 });

  const talk = `/network/interactions/${interactionId}`;
  const readBy = async (person: ServicePerson) => (await person.ask('GET', `${talk}/messages`)).messages;
  // The spaces around the text were cut off before it was stored.
  expect(await readBy(komi)).toMatchObject([{ content: 'Bonjour Awa' }]);
  expect(await readBy(awa)).toEqual([]);
  const { items } = await awa.ask('GET', '/network/me/conversations');
  // Awa learns that something waits for her, but its text is held back from the list as well until
  // she accepts.
  expect(items).toMatchObject([{ otherName: 'Komi', lastMessage: null, unreadCount: 1 }]);
  await awa.ask('POST', `${talk}/respond-contact-request`, { actingIdentityId: awa.userId, accept: true });
  expect(await readBy(awa)).toHaveLength(1);
});
