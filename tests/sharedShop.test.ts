import { withService } from './support/service';
import { CODE, closeTheDay, openShop, pullEverything, signIn, whoWorks } from './twoPhones/days';

const service = withService({ code: CODE });

jest.setTimeout(60_000);

test('a phone whose clock is ahead opens the shop online, and still hears how another one renames it', async () => {
  const shop = await openShop(service, 5);
  const [first, second] = shop.phones;
  await closeTheDay(shop);
  await signIn(second!, shop.owner);
  await pullEverything(shop);
  const { userId, businessId } = (await whoWorks(first!))!;

  first!.clockAheadMs = 3_600_000;
  second!.clockAheadMs = 0;
  await first!.app.setBoutiqueStatus(businessId, true, 'chez-awa');
  await second!.app.updateBusinessName(businessId, userId, 'Chez Awa');
  await closeTheDay(shop);

  expect(await first!.app.getBusinessById(businessId)).toMatchObject({ business_name: 'Chez Awa' });
});
