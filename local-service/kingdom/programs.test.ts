import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';

const service = withService();

let awa: ServicePerson;
let path: string;
beforeEach(async () => {
  awa = addPerson(service, 'Awa');
  const programs = `/businesses/${addBusiness(service, awa, 'Chez Awa')}/commission-programs`;
  await awa.ask('POST', programs, { name: 'Amis', commissionRate: 0.05 });
  path = `/commission-programs/${(await awa.ask('GET', programs)).programs[0].id}`;
});

const invite = async (phoneNumber: string) =>
  (await awa.ask('POST', `${path}/members`, { phoneNumber }, randomUUID())).status;

test('who is invited by a number before signing in with it takes part once', async () => {
  const kofi = addPerson(service, 'Kofi');
  const takeNumber = (phoneNumber: string) =>
    service.db
      .prepare('UPDATE accounts SET phone_number = ? WHERE user_id = ?')
      .run(phoneNumber, kofi.userId);
  const later = kofi.phoneNumber.replace('+229', '+228');
  expect(await invite(later)).toBe(200);
  takeNumber(later);
  expect(await invite(later)).toBe(409);

  // With the old number again, the service doesn't know that both are the same person.
  takeNumber(kofi.phoneNumber);
  expect(await invite(kofi.phoneNumber)).toBe(200);
  takeNumber(later);
  expect(await kofi.ask('POST', `${path}/members/respond`, { accept: true })).toMatchObject({ status: 200 });
  expect((await awa.ask('GET', `${path}/members`)).members).toMatchObject([
    { first_name: 'Kofi', status: 'ACTIVE' },
  ]);
});
