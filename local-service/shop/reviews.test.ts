/*
 * Drives the review routes through a test service and checks who may rate a purchase, when its
 * receipt stops inviting, and where the ratings show up. Before each test a shop gets an owner and
 * a member, and a customer gets a conversation with it. `sell` then writes the sale and its
 * receipt straight to the database, so the tests start from a customer who already holds a
 * receipt.
 */
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';
import { type Conversation, findOrStartConversation } from '../network/conversations';
import { postMessage } from '../network/messages';
import { saveRecord } from '../records';

const service = withService();

let [owner, seller, buyer]: ServicePerson[] = [];
let shop: string;
let conversation: Conversation;

beforeEach(() => {
  [owner, seller, buyer] = ['Awa', 'Yao', 'Kofi'].map((name) => addPerson(service, name));
  shop = addBusiness(service, owner!, 'Chez Awa');
  setMember(service.db, { businessId: shop, person: seller!.userId });
  conversation = findOrStartConversation(service.db, { from: buyer!.userId, to: shop });
});

/** The seller has sold rice, and the receipt invites to a review. */
function sell(saleId: string): void {
  // The creator of the sale is the person an employee rating is stored under, so it has to be the
  // seller's user id.
  const row = { id: saleId, business_id: shop, created_by_user_id: seller!.userId };
  saveRecord(service.db, 'SALE', { ownerId: shop, row });
  // A slug, an employee name and one line make three things to rate: the shop, Yao and the rice.
  // The second test counts on that number.
  const review = { businessName: 'Chez Awa', boutiqueSlug: 'awa', saleId, employeeName: 'Yao' };
  const lines = [{ articleId: 'rice', articleName: 'Riz' }];
  // The shop has to be the sender, since a receipt from anybody but the sale's owner invites to
  // nothing.
  postMessage(service.db, conversation, {
    senderId: shop,
    content: 'Merci !',
    review: { ...review, lines },
  });
}

const rateShop = (person: ServicePerson | undefined, saleId: string, rating: number) =>
  person!.ask('POST', '/avis/awa/submit', { saleId, rating });

test('a purchase is rated by its customer and by nobody who works for the shop', async () => {
  sell('sale');
  expect(await rateShop(seller, 'sale', 5)).toMatchObject({ status: 403 });
  expect(await rateShop(buyer, 'sale', 2)).toMatchObject({ status: 200 });
  expect(await rateShop(owner, 'sale', 5)).toMatchObject({ status: 403 });
  // The list must hold this one entry, which shows that neither refused 5 was stored.
  const { reviews } = await owner!.ask('GET', `/businesses/${shop}/boutique-reviews`);
  expect(reviews).toMatchObject([{ rating: 2, reviewer_name: 'Kofi' }]);
});

test('the invitation stays open until all is rated, or the rest was left out', async () => {
  const invitations = async () =>
    (await buyer!.ask('GET', `/network/interactions/${conversation.id}/messages`)).messages.map(
      ({ reviewed }: { reviewed: boolean }) => reviewed,
    );
  // The receipt of the second has been sent twice.
  for (const saleId of ['whole', 'part', 'part']) sell(saleId);
  await rateShop(buyer, 'whole', 4);
  await buyer!.ask('POST', '/avis-employee/whole/submit', { rating: 4 });
  expect(await invitations()).toEqual([false, false, false]);
  // Shop and employee are rated by now; the rice is the last of the three, so this call closes the
  // invitation by itself.
  await buyer!.ask('POST', '/avis-article/whole/submit', { articleId: 'rice', rating: 5 });
  expect(await invitations()).toEqual([true, false, false]);

  const finish = () => buyer!.ask('POST', '/avis/part/finish');
  // Nothing of this sale is rated yet, so finishing leaves it open. After one rating the same call
  // closes both copies of the receipt.
  await finish();
  expect(await invitations()).toEqual([true, false, false]);
  await rateShop(buyer, 'part', 4);
  await finish();
  expect(await invitations()).toEqual([true, true, true]);
});

test('what customers say of an employee counts on their CV, and on their page in that shop', async () => {
  for (const [saleId, rating] of [
    ['one', 5],
    ['other', 2],
  ] as const) {
    sell(saleId);
    await buyer!.ask('POST', `/avis-employee/${saleId}/submit`, { rating, comment: 'Merci' });
  }
  // (5 + 2) / 2 = 3.5, from two different sales; a second rating for the same sale would replace
  // the first.
  const figures = { reviewCount: 2, averageRating: 3.5 };
  const { userId } = seller!;
  expect(await seller!.ask('GET', `/users/${userId}/cv-summary`)).toMatchObject(figures);
  expect(await owner!.ask('GET', `/businesses/${shop}/employees/${userId}/stats`)).toMatchObject(figures);
  const { reviews } = await seller!.ask('GET', `/users/${userId}/cv`);
  // The 2 was given last and comes first, even if both were written in the same millisecond.
  expect(reviews).toMatchObject([{ business_name: 'Chez Awa', rating: 2, comment: 'Merci' }, { rating: 5 }]);
});
