import { randomUUID } from 'node:crypto';
import type { EntityType } from '@/db/syncQueue';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';
import { findRecord, type RecordRow, saveRecord } from '../records';

const service = withService();

const daysAgo = (days: number): string => new Date(Date.now() - days * 86_400_000).toISOString();

/** A shop with an offer on sale since last week, and somebody who works there. */
function openShop(permissions: string[] = [], phone: string = randomUUID(), name = 'Chez Awa') {
  const owner = addPerson(service, 'Awa', 'phone of the shop');
  const seller = addPerson(service, 'Kofi', phone);
  const businessId = addBusiness(service, owner, name, { updated_at: daysAgo(7) });
  setMember(service.db, { businessId, person: seller.userId, permissions });
  const add = (type: EntityType, columns: object) => {
    const row = { id: randomUUID(), business_id: businessId, updated_at: daysAgo(7), ...columns };
    saveRecord(service.db, type, { ownerId: businessId, row });
    return row;
  };
  const offer = add('OPPORTUNITY', { title: 'Riz', price_amount: 500, status: 'ACTIVE' });
  const item = add('OPPORTUNITY_ITEM', { opportunity_id: offer.id, price_amount: 500, status: 'ACTIVE' });
  return { owner, seller, businessId, offer, item };
}

type Shop = ReturnType<typeof openShop>;

const push = ({ ask }: ServicePerson, businessId: string, entityType: EntityType, payload: RecordRow) =>
  ask('POST', '/sync/push', {
    businessId,
    entityType,
    entityId: payload.id,
    operationType: 'UPDATE',
    payload,
  });

const stored = (type: EntityType, id: string) =>
  findRecord(service.db, type, id)?.row as RecordRow | undefined;

/** What becomes of a new name, of a price of 0 F for an offer and its article, and of a new offer. */
async function tryEverything(
  { businessId, offer, item }: Shop,
  sender: ServicePerson,
  updated_at = daysAgo(0),
) {
  const send = async (type: EntityType, payload: object) => {
    const row = { business_id: businessId, ...payload, updated_at } as unknown as RecordRow;
    return (await push(sender, businessId, type, row)).status;
  };
  const added = { id: randomUUID(), title: 'Pour un ami', price_amount: 0 };
  const statuses = [
    await send('BUSINESS', { ...stored('BUSINESS', businessId), business_name: 'Chez Kofi' }),
    await send('OPPORTUNITY', { ...offer, price_amount: 0 }),
    await send('OPPORTUNITY_ITEM', { ...item, price_amount: 0 }),
  ];
  // What may not be changed gets to the phone again, and nothing waits there for good.
  expect(statuses).toEqual([200, 200, 200]);
  expect(stored('BUSINESS', businessId)).toMatchObject({ updated_at });
  await send('OPPORTUNITY', added);
  return {
    business: stored('BUSINESS', businessId)!.business_name === 'Chez Kofi',
    offer: stored('OPPORTUNITY', offer.id)!.price_amount === 0,
    item: stored('OPPORTUNITY_ITEM', item.id)!.price_amount === 0,
    added: stored('OPPORTUNITY', added.id) !== undefined,
  };
}

const nothing = { business: false, offer: false, item: false, added: false };
const businessAlone = { ...nothing, business: true };
const everything = { business: true, offer: true, item: true, added: true };

test.each<[PermissionCode[], object]>([
  [[], nothing],
  [
    ['ACCES_GERER', 'TRESORERIE_GERER', 'RESEAU_ACHETER', 'REAPPRO_GERER', 'TRANSACTIONS_VOIR_TOUTES'],
    nothing,
  ],
  [['PARAMETRES_GERER'], businessAlone],
  [['BOUTIQUE_GERER'], businessAlone],
  [['RESEAU_REFERENCER'], everything],
])(
  'a seller with %j changes of a business and its offers what the screens let them',
  async (rights, changed) => {
    const shop = openShop(rights);
    expect(await tryEverything(shop, shop.seller)).toEqual(changed);
  },
);

test('the phone of the shop sends what its owner left unsent, whoever has signed in there since', async () => {
  const shop = openShop([], 'phone of the shop');
  expect(await tryEverything(shop, shop.seller)).toEqual(everything);
});

test('a right counts for what was done before it was withdrawn', async () => {
  const withdrawn = () => {
    const shop = openShop(['RESEAU_REFERENCER']);
    setMember(service.db, { businessId: shop.businessId, person: shop.seller.userId, permissions: [] });
    return shop;
  };
  const [before, after] = [withdrawn(), withdrawn()];
  expect(await tryEverything(before, before.seller, daysAgo(1))).toEqual(everything);
  expect(await tryEverything(after, after.seller, daysAgo(-1))).toEqual(nothing);
});

test('anybody who works there names a shop that has no name, and changes nothing else', async () => {
  const { seller, businessId } = openShop([], undefined, '');
  const row = { ...stored('BUSINESS', businessId)!, city: 'Lomé', updated_at: daysAgo(0) };
  await push(seller, businessId, 'BUSINESS', { ...row, business_name: 'Chez nous' });
  await push(seller, businessId, 'BUSINESS', { ...row, business_name: 'Chez moi' });
  expect(stored('BUSINESS', businessId)).toMatchObject({ business_name: 'Chez nous' });
  expect(stored('BUSINESS', businessId)).not.toHaveProperty('city');
});

test('an offer that was withdrawn stays so, also for a phone that has not heard of it', async () => {
  const { owner, businessId, offer } = openShop();
  await push(owner, businessId, 'OPPORTUNITY', { ...offer, status: 'CANCELLED', updated_at: daysAgo(2) });
  await push(owner, businessId, 'OPPORTUNITY', { ...offer, title: 'Riz long', updated_at: daysAgo(1) });
  expect(stored('OPPORTUNITY', offer.id)).toMatchObject({ title: 'Riz long', status: 'CANCELLED' });
});
