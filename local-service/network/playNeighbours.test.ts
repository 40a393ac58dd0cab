/*
 * Plays a customer with a shop of her own against a wholesaler of the neighbourhood, from the
 * first contact to the delivery. Turns are taken by hand, without a timer. Each step builds on
 * what the earlier ones left in the database, so their order counts.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson } from '../../tests/support/servicePerson';
import { atMoment } from '../demo/otherTime';
import { saveRecord } from '../records';
import { listShownArticles } from './businesses';
import { findOrStartConversation } from './conversations';
import { addNeighbourhood, neighbourId } from './neighbourhood';
import { playNeighbours } from './playNeighbours';

const service = withService();
const wholesaler = neighbourId('Grossiste Akossombo');

test('a neighbour agrees to talk, answers once, orders when asked to and delivers what was ordered', async () => {
  const { db } = service;
  addNeighbourhood(db);
  const awa = addPerson(service, 'Awa');
  const shop = addBusiness(service, awa, 'Chez Awa');
  // The only good that this shop shows, so the neighbour's order can hold nothing else.
  const rice = {
    id: randomUUID(),
    business_id: shop,
    name: 'Riz',
    selling_price: 700,
    article_type: 'PRODUCT',
  };
  const shown = { boutique_visible: 1, status: 'ACTIVE' as const };
  saveRecord(db, 'ARTICLE', { ownerId: shop, row: { ...rice, ...shown } });
  const { id } = findOrStartConversation(db, { from: shop, to: wholesaler, needsAcceptance: true });
  const path = `/network/interactions/${id}`;
  const say = (content: string, orderData?: object[]) =>
    awa.ask('POST', `${path}/messages`, { content, actingIdentityId: shop, orderData });
  const read = async () => (await awa.ask('GET', `${path}/messages`)).messages;
  const turn = async () => {
    playNeighbours(db);
    return (await read()).at(-1);
  };

  expect(await turn()).toMatchObject({ sender_identity_id: wholesaler });
  await say('Avez-vous du riz ?');
  expect(await turn()).toMatchObject({ content: expect.stringMatching(/^Oui/) });
  // Nothing new has been said, so one more turn must not add a message.
  const before = (await read()).length;
  await turn();
  expect(await read()).toHaveLength(before);

  await say('Passez-moi une commande');
  // Two pieces at 700 make 1400.
  expect(await turn()).toMatchObject({
    card_data: { kind: 'ORDER', total: 1400, clientName: 'Grossiste Akossombo' },
  });

  const [article] = listShownArticles(db, wholesaler);
  await say('2 sacs', [{ articleId: article!.id, quantity: 2 }]);
  await turn();
  const kinds: string[] = [];
  // An order moves on only when its last event is more than 15 seconds old. The clock is therefore
  // set one minute ahead, then two, and each turn takes a single step.
  for (const minutes of [1, 2]) {
    atMoment(new Date(Date.now() + minutes * 60_000), () => playNeighbours(db));
    kinds.push((await read()).at(-1).card_data.kind);
  }
  expect(kinds).toEqual(['DELIVERY_STARTED', 'DELIVERED']);
});
