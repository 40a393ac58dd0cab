/*
 * Follows one person's marks through the favourites path: what is listed, what disappears when a
 * shop closes, and who may ask. The steps share one database, so the later expectations depend on
 * the earlier changes.
 */
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson } from '../../tests/support/servicePerson';
import { changeRecord, saveRecord } from '../records';
import { addNeighbourhood, neighbourId } from './neighbourhood';

const service = withService();

test('what somebody has marked is theirs to see, as long as it can be bought', async () => {
  const { db } = service;
  addNeighbourhood(db);
  const [awa, stranger] = [addPerson(service, 'Awa'), addPerson(service, 'Sena')];
  const shop = addBusiness(service, awa, 'Chez Awa');
  const mark = (type: string, id: string, status = 'ACTIVE') => {
    const row = { id: `mark ${id}`, owner_id: awa.userId, entity_type: type, entity_id: id, status };
    saveRecord(db, 'FAVORITE', { ownerId: awa.userId, row });
  };
  mark('BUSINESS', neighbourId('Grossiste Akossombo'));
  // Cancelled, so it must not appear. The expectation below would notice, because toMatchObject
  // also compares the length of lists.
  mark('BUSINESS', neighbourId('Karité du Nord'), 'CANCELLED');
  mark('ARTICLE', neighbourId('Chez Maman Riz', 'Maïs blanc 1 kg'));

  const path = (ownerId: string) => `/favorites?ownerId=${ownerId}&ownerType=USER`;
  expect(await awa.ask('GET', path(awa.userId))).toMatchObject({
    businesses: [{ business_name: 'Grossiste Akossombo', boutique_slug: 'grossiste-akossombo' }],
    articles: [
      { name: 'Maïs blanc 1 kg', business_name: 'Chez Maman Riz', selling_price: 300, currency: 'XOF' },
    ],
  });
  // Only the shop changes, not the article or its mark, so the empty list that follows comes from
  // the shop being closed.
  changeRecord(db, 'BUSINESS', neighbourId('Chez Maman Riz'), { boutique_active: 0 });
  expect((await awa.ask('GET', path(awa.userId))).articles).toEqual([]);
  // Awa may ask for her business, but her marks belong to herself and not to it.
  expect(await awa.ask('GET', path(shop))).toMatchObject({ status: 200, businesses: [] });
  expect(await stranger.ask('GET', path(awa.userId))).toMatchObject({ status: 403 });
});
