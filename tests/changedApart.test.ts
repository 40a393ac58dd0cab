import type { OpportunityRow } from '@/db/rows';
import type { SyncTransport } from '@/sync/pushPass';
import { withService } from './support/service';
import { read } from './twoPhones/area';
import {
  CODE,
  closeTheDay,
  nextMoment,
  openShop,
  pullEverything,
  type Shop,
  signIn,
  whoWorks,
} from './twoPhones/days';
import { type Phone, switchOn } from './twoPhones/phone';

const service = withService({ code: CODE });

jest.setTimeout(60_000);

let shop: Shop;
let first: Phone;
let second: Phone;
let corrected: string;
let withdrawn: string;

/** Two phones of the owner that both know two offers, since a minute. */
beforeEach(async () => {
  shop = await openShop(service, 5);
  [first, second] = shop.phones as [Phone, Phone];
  for (const phone of shop.phones) phone.clockAheadMs = -60_000;
  const { userId, businessId } = (await whoWorks(first))!;
  const publish = () =>
    first.app.createOpportunity({
      ...{ businessId, createdByUserId: userId, type: 'EVENT', title: 'Foire', locationType: 'MY_BUSINESS' },
      ...{ priceType: 'PAID', priceAmount: 500, actionType: 'CONTACTER' },
    });
  corrected = await publish();
  withdrawn = await publish();
  await closeTheDay(shop);
  await signIn(second, shop.owner);
  await pullEverything(shop);
  for (const phone of shop.phones) phone.clockAheadMs = 0;
});

async function findOffer({ app }: Phone, id: string): Promise<OpportunityRow | undefined> {
  const actor = (await whoWorks(first))!;
  return (await read<OpportunityRow>({ ...actor, app }, 'opportunities')).find((offer) => offer.id === id);
}

test.each([
  ['first', false],
  ['last', true],
])('each column keeps its latest change; who worked last syncs %s', async (_order, isReversed) => {
  await second.app.updateOpportunity(corrected, { title: 'Marché', description: 'Samedi' });
  await nextMoment();
  await first.app.updateOpportunity(corrected, { title: 'Grande foire', priceAmount: 800 });
  await first.app.cancelOpportunity(withdrawn);
  await nextMoment();
  await second.app.updateOpportunity(withdrawn, { title: 'Grand marché' });
  if (isReversed) shop.phones.reverse();
  await closeTheDay(shop);

  for (const phone of shop.phones) {
    expect(await findOffer(phone, corrected)).toMatchObject({
      ...{ title: 'Grande foire', description: 'Samedi', price_amount: 800 },
    });
    expect(await findOffer(phone, withdrawn)).toMatchObject({ status: 'CANCELLED' });
  }
});

test.each([0, 5, -5])(
  'both changes stay when two phones send at once, and the clock of one is %d hours ahead',
  async (hours) => {
    first.clockAheadMs = hours * 3_600_000;
    await first.app.updateOpportunity(corrected, { title: 'Marché' });
    let hasBegun = false;
    const whileTheOtherSends: SyncTransport = {
      push: async (entry) => {
        if (!hasBegun) {
          hasBegun = true;
          await second.app.updateOpportunity(corrected, { priceAmount: 800 });
          await second.app.runSyncCycle(second.app.httpTransport);
        }
        return first.app.httpTransport.push(entry);
      },
    };
    await first.app.runSyncCycle(whileTheOtherSends);

    // The next pull of each comes after most of a minute.
    for (const phone of shop.phones) {
      phone.clockAheadMs += 50_000;
      await switchOn(phone);
    }
    await closeTheDay(shop);
    for (const phone of shop.phones) {
      expect(await findOffer(phone, corrected)).toMatchObject({ title: 'Marché', price_amount: 800 });
    }
  },
);
