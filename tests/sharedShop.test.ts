import { hoursColumnsFromWeek, type Week } from '@/services/profile/weeklyHours';
import { findRecord } from '../local-service/records';
import { withService } from './support/service';
import {
  CODE,
  closeTheDay,
  nextMoment,
  openShop,
  pullEverything,
  sendEverything,
  signIn,
  whoWorks,
} from './twoPhones/days';
import type { Phone } from './twoPhones/phone';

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

test('opening hours that two phones change apart are those of one of them', async () => {
  const shop = await openShop(service, 5);
  const [first, second] = shop.phones;
  const { userId, businessId } = (await whoWorks(first!))!;
  const open = { open: true, start: '08:00', end: '18:00' };
  const week: Week = { MON: open, TUE: open, WED: open, THU: open, FRI: open, SAT: open, SUN: open };
  const set = ({ app }: Phone, changed: Partial<Week>) =>
    app.updateBusinessProfile(businessId, userId, hoursColumnsFromWeek({ ...week, ...changed }));
  for (const phone of shop.phones) phone.clockAheadMs = 0;
  await set(first!, {});
  await closeTheDay(shop);
  await signIn(second!, shop.owner);
  await pullEverything(shop);

  await set(first!, { SUN: { ...open, open: false } });
  await nextMoment();
  await set(second!, { MON: { ...open, start: '07:00' } });
  await closeTheDay(shop);

  for (const { app } of shop.phones) {
    const { weekly_hours, open_days, opening_time } = (await app.getBusinessById(businessId))!;
    expect(open_days).toBe('MON,TUE,WED,THU,FRI,SAT,SUN');
    expect(JSON.parse(weekly_hours!)).toMatchObject({ MON: { start: opening_time }, SUN: { open: true } });
  }
});

test('a colleague who sees no customers sends what the owner has left unsent, and takes nothing back', async () => {
  const shop = await openShop(service, 5);
  const [first, second] = shop.phones;
  await closeTheDay(shop);
  const { userId, businessId } = (await whoWorks(first!))!;
  const owner = { businessId, createdByUserId: userId };
  const { id } = await first!.app.createCustomer({ ...owner, fullName: 'Afi' });
  await closeTheDay(shop);

  const phoneNumber = '+22890112233';
  await first!.app.updateCustomer(id, { fullName: 'Afi Mensah' }, userId);
  await second!.app.updateCustomer(id, { fullName: 'Afi', phoneNumber }, userId);
  await sendEverything(second!);
  await signIn(first!, shop.people.at(-1)!);
  await sendEverything(first!);

  expect(findRecord(service.db, 'CUSTOMER', id)?.row).toMatchObject({
    full_name: 'Afi Mensah',
    phone_number: phoneNumber,
  });
});
