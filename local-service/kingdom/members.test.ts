/*
 * Runs the kingdom's paths against a service where Kofi came in through Awa 90 days ago and Kossi
 * owns the shops. Sponsorships and sales are written straight into the database with dates counted
 * back from now, and then the answers are asked for as one of the three. This way the tests cover
 * both the figures and who may see them.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { findRecord, saveRecord } from '../records';
import { accounts, post } from '../wallet/ledger';
import { addSponsorship } from './codes';

const service = withService();
const DAY = 86_400_000;
/**
 * Sales are placed relative to the moment of the run, so a sale 1 day old falls in the last 30
 * days and one 40 days old in the 30 before, on whatever day the tests run.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * DAY).toISOString();

let awa: ServicePerson;
let kofi: ServicePerson;
let kossi: ServicePerson;
beforeEach(() => {
  [awa, kofi, kossi] = [addPerson(service, 'Awa'), addPerson(service, 'Kofi'), addPerson(service, 'Kossi')];
  addSponsorship(service.db, {
    id: kofi.userId,
    sourceType: 'USER',
    sponsorId: awa.userId,
    beganAt: daysAgo(90),
  });
});

/** Sales as [days ago, amount], or cancelled as [days ago, amount, true]. */
function addShop(
  name: string,
  sponsor: ServicePerson,
  sales: [number, number, boolean?][],
  { joined = 90, currency = 'XOF' } = {},
): string {
  // Kossi owns the shops but sponsors none of them, so a test can tell the rights of an owner from
  // those of a sponsor.
  const id = addBusiness(service, kossi, name, { default_currency: currency, business_type: 'Commerce' });
  addSponsorship(service.db, {
    id,
    sourceType: 'BUSINESS',
    sponsorId: sponsor.userId,
    beganAt: daysAgo(joined),
  });
  for (const [days, total_amount, cancelled] of sales) {
    const sale_status = cancelled ? 'CANCELLED' : 'ACTIVE';
    const row = { id: randomUUID(), business_id: id, sale_date: daysAgo(days), total_amount, sale_status };
    saveRecord(service.db, 'SALE', { ownerId: id, row });
  }
  return id;
}

test('each business has the state that its sales tell', async () => {
  // A name, the expected state, the sales and the options of addShop. With 1000 in the earlier 30
  // days, 700 in the last 30 is still ACTIVE and 699 is SLOWING, which fixes the limit at 70 %.
  // The cancelled 5000 must not save its shop from INACTIVE.
  const cases: [string, string, Parameters<typeof addShop>[2], Parameters<typeof addShop>[3]?][] = [
    ['Nouveau', 'NEW', [], { joined: 0 }],
    [
      'Stable',
      'ACTIVE',
      [
        [1, 700],
        [40, 1000],
      ],
    ],
    [
      'Ralentit',
      'SLOWING',
      [
        [1, 699],
        [40, 1000],
      ],
    ],
    [
      'Arrêté',
      'INACTIVE',
      [
        [1, 5000, true],
        [40, 1000],
      ],
    ],
    ['Premier mois', 'ACTIVE', [[2, 100]]],
  ];
  for (const [name, , sales, more] of cases) addShop(name, awa, sales, more);
  const { businesses } = await awa.ask('GET', '/me/royaume/members');
  const states = businesses.map((one: { businessName: string; state: string }) => [
    one.businessName,
    one.state,
  ]);
  // Compared as maps, so the order in which the businesses are listed doesn't matter.
  expect(new Map(states)).toEqual(new Map(cases.map(([name, state]) => [name, state])));
  // The one user is Kofi. A new and a slowing business both count as active, which makes 4 of 5.
  // The sales run over the whole time, 40-day-old ones included, without the cancelled 5000.
  expect(await awa.ask('GET', '/me/royaume/overview')).toMatchObject({
    userCount: 1,
    businessCount: 5,
    activeBusinessCount: 4,
    inactiveBusinessCount: 1,
    salesGenerated: 700 + 1000 + 699 + 1000 + 1000 + 100,
  });
});

test('a kingdom holds what came in through others, and is shown to nobody else', async () => {
  const shop = addShop('Euro Kofi', kofi, [[1, 10]], { currency: 'EUR' });
  const { branches } = await awa.ask('GET', '/me/royaume/members');
  // The shop joined 90 days ago, so it isn't new. The branch is progressing because it sold
  // something in the last 30 days and nothing in the 30 before.
  expect(branches).toEqual([
    {
      rootIdentityId: kofi.userId,
      name: 'Kofi',
      businessCount: 1,
      newBusinessCount: 0,
      trend: 'PROGRESSING',
    },
  ]);
  // The sale of 10 euros is shown as 10 × 655.957 = 6559.57 CFA francs. Awa sees the shop through
  // Kofi, so it isn't her direct godchild.
  const sheet = (by: ServicePerson) => by.ask('GET', `/royaume/members/${shop}/business-profile`);
  expect(await sheet(awa)).toMatchObject({ salesGenerated: 6559.57, salesCount: 1, isDirectGodchild: false });
  expect((await sheet(kofi)).isDirectGodchild).toBe(true);
  // Kossi owns this shop, yet owning it doesn't put it in his kingdom.
  expect((await sheet(kossi)).status).toBe(404);

  const node = (by: ServicePerson, { userId }: ServicePerson) =>
    by.ask('GET', `/identities/${userId}/pedigree-node`);
  expect((await node(awa, awa)).children).toMatchObject([{ identityId: kofi.userId, godchildCount: 1 }]);
  expect((await node(awa, kofi)).children).toMatchObject([{ identityId: shop, sourceType: 'BUSINESS' }]);
  // Looking works downwards only: Awa is Kofi's sponsor, so he can't open her node or her stats.
  expect((await node(kofi, awa)).status).toBe(404);
  expect((await kofi.ask('GET', `/identities/${awa.userId}/network-stats`)).status).toBe(404);
});

test('a sponsorship ends once; what was earned stays', async () => {
  const shop = addShop('Chez Kossi', awa, []);
  const wallet = accounts.wallet(awa.userId);
  const earned = { source: 'PURCHASE', buyerId: kofi.userId, sellerId: shop, purchase: 5000 } as const;
  // The two entries add up to zero, as money that moves from outside into the wallet. The purchase
  // that it was earned by goes with the wallet's entry, and the answers further down show it
  // again.
  post(service.db, {
    entries: [
      [accounts.outside, -25],
      [wallet, 25],
    ],
    shown: { [wallet]: { title: 'Commission', earned } },
  });
  const disown = async (by: ServicePerson) =>
    (await by.ask('POST', `/royaume/godchildren/${shop}/disown`)).status;
  // The calls run one after the other. Kofi was not the sponsor, and Awa's second call succeeds
  // without changing anything.
  expect([await disown(kofi), await disown(awa), await disown(awa)]).toEqual([404, 200, 200]);
  expect(findRecord(service.db, 'BUSINESS', shop)?.row.referred_by_code_id).toBeNull();
  expect((await awa.ask('GET', '/me/royaume/members')).businesses).toEqual([]);
  expect(await awa.ask('GET', '/me/referral-balance')).toMatchObject({
    accruedBalance: 25,
    purchaseBalance: 25,
    programBalance: 0,
  });
  expect((await awa.ask('GET', '/me/network-purchases')).purchases).toMatchObject([
    { buyerName: 'Kofi', businessName: 'Chez Kossi', transactionAmount: 5000, commissionAmount: 25 },
  ]);
  // Kofi is still in Awa's kingdom, and the 25 that came from his purchase still counts for him
  // after the shop has left.
  expect((await awa.ask('GET', `/identities/${kofi.userId}/pedigree-node`)).commissionGenerated).toBe(25);
});

test('an owner hears of a business that slows down and of a branch that sells nothing, once', async () => {
  const own = addBusiness(service, awa, 'Chez Awa');
  // 100 after 1000 is far below the 70 % limit.
  addShop('Ralentit', awa, [
    [1, 100],
    [40, 1000],
  ]);
  // This one hangs under Kofi, so Awa hears of his branch rather than of the shop itself.
  addShop('Arrêté', kofi, [[40, 1000]]);
  const advice = async () => {
    const { entities } = await awa.ask('GET', `/sync/pull?businessId=${own}`);
    return entities.ECONOMIC_OBSERVATION.map((row: { rule_id: string; payload: string }) => [
      row.rule_id,
      JSON.parse(row.payload).message,
    ]);
  };
  const expected = [
    ['ROYAUME_BUSINESS_SLOWING', 'Les ventes de Ralentit ont nettement baissé ce mois-ci.'],
    ['ROYAUME_BRANCH_INACTIVE', "La branche de Kofi n'a rien vendu depuis 30 jours."],
  ];
  expect(await advice()).toEqual(expected);
  // A second pull must give the same two observations and not add them again.
  expect(await advice()).toEqual(expected);
});
