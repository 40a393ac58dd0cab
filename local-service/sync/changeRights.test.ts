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

test('who was removed adds what they did before, cancels sales, and changes nothing else', async () => {
  const { seller, businessId } = openShop(['RESEAU_REFERENCER']);
  const person = seller.userId;
  const customer = { id: randomUUID(), business_id: businessId, created_at: daysAgo(2), full_name: 'Afi' };
  const sale = { id: randomUUID(), business_id: businessId, created_at: daysAgo(2), sale_status: 'ACTIVE' };
  for (const [type, row] of [
    ['CUSTOMER', customer],
    ['SALE', sale],
  ] as const) {
    saveRecord(service.db, type, { ownerId: businessId, row: { ...row, updated_at: daysAgo(2) } });
  }
  setMember(service.db, { businessId, person, status: 'INACTIVE', permissions: [] });

  const send = async (type: EntityType, operationType: string, columns: object) => {
    const row = { id: randomUUID(), business_id: businessId, updated_at: daysAgo(1), ...columns };
    const sent = { businessId, entityType: type, entityId: row.id, operationType, payload: row };
    const { status } = await seller.ask('POST', '/sync/push', sent);
    return [status, stored(type, row.id) !== undefined];
  };
  const [before, after] = [{ created_at: daysAgo(1) }, { created_at: daysAgo(-1) }];
  expect(await send('CUSTOMER', 'CREATE', before)).toEqual([200, true]);
  expect(await send('RECEIPT', 'CREATE', { generated_at: daysAgo(1) })).toEqual([200, true]);
  expect(await send('CUSTOMER', 'CREATE', after)).toEqual([403, false]);
  expect(await send('CUSTOMER', 'CREATE', {})).toEqual([403, false]);
  expect(await send('OPPORTUNITY', 'CREATE', before)).toEqual([403, false]);
  const owner = { ...before, user_id: person, role: 'OWNER', status: 'ACTIVE' };
  expect(await send('BUSINESS_USER', 'CREATE', owner)).toEqual([403, false]);
  expect(await send('CUSTOMER', 'CREATE', { ...before, business_id: randomUUID() })).toEqual([403, false]);

  expect(await send('CUSTOMER', 'UPDATE', { ...customer, full_name: 'Esi' })).toEqual([403, true]);
  expect(await send('CUSTOMER', 'CREATE', { ...customer, full_name: 'Esi' })).toEqual([200, true]);
  expect(stored('CUSTOMER', customer.id)).toMatchObject({ full_name: 'Afi' });
  const cancelled = { ...sale, sale_status: 'CANCELLED', total_amount: 0 };
  expect(await send('SALE', 'UPDATE', { ...cancelled, updated_at: daysAgo(-1) })).toEqual([403, true]);
  expect(await send('SALE', 'UPDATE', cancelled)).toEqual([200, true]);
  expect(stored('SALE', sale.id)).toMatchObject({ sale_status: 'CANCELLED' });
  expect(stored('SALE', sale.id)).not.toHaveProperty('total_amount');
});

test('an offer that was withdrawn stays so, also for a phone that has not heard of it', async () => {
  const { owner, businessId, offer } = openShop();
  await push(owner, businessId, 'OPPORTUNITY', { ...offer, status: 'CANCELLED', updated_at: daysAgo(2) });
  await push(owner, businessId, 'OPPORTUNITY', { ...offer, title: 'Riz long', updated_at: daysAgo(1) });
  expect(stored('OPPORTUNITY', offer.id)).toMatchObject({ title: 'Riz long', status: 'CANCELLED' });
});
