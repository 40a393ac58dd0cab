/*
 * Checks who may change what a commission program pays, and that a person invited under a phone
 * number and under their account ends up as one member. Before each test Awa makes a program at 5
 * % for her shop.
 */
import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';

const service = withService();

let awa: ServicePerson;
let path: string;
let shop: string;
beforeEach(async () => {
  awa = addPerson(service, 'Awa');
  shop = addBusiness(service, awa, 'Chez Awa');
  const programs = `/businesses/${shop}/commission-programs`;
  await awa.ask('POST', programs, { name: 'Amis', commissionRate: 0.05 });
  // Making a program answers without its id, so the path is taken from the list.
  path = `/commission-programs/${(await awa.ask('GET', programs)).programs[0].id}`;
});

test('whoever manages the team renames a program, and neither makes one nor changes what it pays', async () => {
  const manager = addPerson(service, 'Yao');
  // Yao may manage the team but not the treasury, which is the right that setting a rate needs.
  setMember(service.db, { businessId: shop, person: manager.userId, permissions: ['ACCES_GERER'] });
  const own = { name: 'Pour moi', commissionRate: 1 };
  const programs = `/businesses/${shop}/commission-programs`;
  expect((await manager.ask('POST', programs, own)).status).toBe(403);
  expect((await manager.ask('PUT', path, own)).status).toBe(403);
  expect((await manager.ask('PUT', path, { name: 'Amis du port', commissionRate: 0.05 })).status).toBe(200);
  expect((await manager.ask('GET', programs)).programs).toMatchObject([
    { name: 'Amis du port', commission_rate: 0.05 },
  ]);
  // The same terms that Yao was refused: it is the right that was missing, not the terms that are
  // wrong.
  expect((await awa.ask('PUT', path, own)).status).toBe(200);
});

const invite = async (phoneNumber: string) =>
  (await awa.ask('POST', `${path}/members`, { phoneNumber }, randomUUID())).status;

test('who is invited by a number before signing in with it takes part once', async () => {
  const kofi = addPerson(service, 'Kofi');
  const takeNumber = (phoneNumber: string) =>
    service.db
      .prepare('UPDATE accounts SET phone_number = ? WHERE user_id = ?')
      .run(phoneNumber, kofi.userId);
  // The same digits under another country code, a number that no account has yet. The invitation
  // is therefore kept under the number itself.
  const later = kofi.phoneNumber.replace('+229', '+228');
  expect(await invite(later)).toBe(200);
  takeNumber(later);
  // The number now leads to Kofi's account, and the earlier invitation is found through it.
  expect(await invite(later)).toBe(409);

  // With the old number again, the service doesn't know that both are the same person.
  takeNumber(kofi.phoneNumber);
  expect(await invite(kofi.phoneNumber)).toBe(200);
  takeNumber(later);
  // At this point Kofi has two invitations, one under the later number and one under his id.
  // Accepting turns the first into his id and removes the second, which leaves one member.
  expect(await kofi.ask('POST', `${path}/members/respond`, { accept: true })).toMatchObject({ status: 200 });
  expect((await awa.ask('GET', `${path}/members`)).members).toMatchObject([
    { first_name: 'Kofi', status: 'ACTIVE' },
  ]);
});
