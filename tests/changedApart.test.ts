import type { OpportunityRow } from '@/db/rows';
import { withService } from './support/service';
import { read } from './twoPhones/area';
import { CODE, closeTheDay, openShop, pullEverything, signIn, whoWorks } from './twoPhones/days';

const service = withService({ code: CODE });

jest.setTimeout(60_000);

const later = () => new Promise((resolve) => setTimeout(resolve, 5));

test.each([
  ['first', false],
  ['last', true],
])('each column keeps its latest change; who worked last syncs %s', async (_order, isReversed) => {
  const shop = await openShop(service, 5);
  const [first, second] = shop.phones;
  for (const phone of shop.phones) phone.clockAheadMs = 0;
  const actor = (await whoWorks(first!))!;
  const { userId, businessId } = actor;
  const publish = () =>
    first!.app.createOpportunity({
      ...{ businessId, createdByUserId: userId, type: 'EVENT', title: 'Foire', locationType: 'MY_BUSINESS' },
      ...{ priceType: 'PAID', priceAmount: 500, actionType: 'CONTACTER' },
    });
  const [corrected, withdrawn] = [await publish(), await publish()];
  await closeTheDay(shop);
  await signIn(second!, shop.owner);
  await pullEverything(shop);

  await second!.app.updateOpportunity(corrected, { title: 'Marché', description: 'Samedi' });
  await later();
  await first!.app.updateOpportunity(corrected, { title: 'Grande foire', priceAmount: 800 });
  await first!.app.cancelOpportunity(withdrawn);
  await later();
  await second!.app.updateOpportunity(withdrawn, { title: 'Grand marché' });
  if (isReversed) shop.phones.reverse();
  await closeTheDay(shop);

  for (const { app } of shop.phones) {
    const offers = await read<OpportunityRow>({ ...actor, app }, 'opportunities');
    expect(offers.find(({ id }) => id === corrected)).toMatchObject({
      ...{ title: 'Grande foire', description: 'Samedi', price_amount: 800 },
    });
    expect(offers.find(({ id }) => id === withdrawn)).toMatchObject({ status: 'CANCELLED' });
  }
});
