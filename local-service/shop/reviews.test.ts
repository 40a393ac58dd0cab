import { withService } from '../../tests/support/service';
import { addBusiness, addPerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';
import { findOrStartConversation } from '../network/conversations';
import { postMessage } from '../network/messages';
import { saveRecord } from '../records';

const service = withService();

test('a purchase is rated by its customer and by nobody who works for the shop', async () => {
  const [owner, seller, buyer] = ['Awa', 'Yao', 'Kofi'].map((name) => addPerson(service, name));
  const shop = addBusiness(service, owner!, 'Chez Awa');
  setMember(service.db, { businessId: shop, person: seller!.userId });
  saveRecord(service.db, 'SALE', { ownerId: shop, row: { id: 'sale', business_id: shop } });
  const conversation = findOrStartConversation(service.db, { from: buyer!.userId, to: shop });
  const review = { businessName: 'Chez Awa', boutiqueSlug: 'awa', saleId: 'sale', employeeName: null };
  postMessage(service.db, conversation, {
    senderId: shop,
    content: 'Merci !',
    review: { ...review, lines: [] },
  });
  const rate = (person: typeof buyer, rating: number) =>
    person!.ask('POST', '/avis/awa/submit', { saleId: 'sale', rating });
  expect(await rate(seller, 5)).toMatchObject({ status: 403 });
  expect(await rate(buyer, 2)).toMatchObject({ status: 200 });
  expect(await rate(owner, 5)).toMatchObject({ status: 403 });
  const { reviews } = await owner!.ask('GET', `/businesses/${shop}/boutique-reviews`);
  expect(reviews).toMatchObject([{ rating: 2, reviewer_name: 'Kofi' }]);
});
