/*
 * Takes and applies referral codes through the service's paths, with Awa and Kofi made anew before
 * each test. Who became the sponsor is read from the database with sponsorOf.
 */
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { sponsorOf } from './codes';

const service = withService();

let awa: ServicePerson;
let kofi: ServicePerson;
beforeEach(() => {
  [awa, kofi] = [addPerson(service, 'Awa'), addPerson(service, 'Kofi')];
});

const take = (person: ServicePerson, code: string, sponsorCode?: string) =>
  person.ask('POST', '/me/referral-code', { code, sponsorCode });

test('a person has one code for good, and the sponsor who was named with it', async () => {
  expect((await take(awa, ' awa25 ')).status).toBe(200);
  expect(await awa.ask('GET', '/me/referral-code')).toMatchObject({ hasCode: true, code: 'AWA25' });
  expect((await kofi.ask('GET', '/referral-code/awa25/check')).available).toBe(false);
  // Her own code counts as taken too, because takeCode looks for a holder before it looks whether
  // she has one. A free code is then refused for that second reason.
  expect((await take(awa, 'AWA25')).error).toContain('deja utilise');
  expect((await take(awa, 'AWA26')).status).toBe(409);

  // An unknown sponsor stops everything before a row is written, so Kofi still has no code and can
  // take the same one on the next try.
  expect((await take(kofi, 'KOFI', 'NOBODY')).status).toBe(404);
  expect(await kofi.ask('GET', '/me/referral-code')).toMatchObject({ hasCode: false, code: null });
  await take(kofi, 'KOFI', 'AWA25');
  expect(sponsorOf(service.db, kofi.userId)).toBe(awa.userId);
});

test('a business names one sponsor, who exists and is not its owner', async () => {
  const shop = addBusiness(service, awa, 'Chez Awa');
  await take(awa, 'CHEZAWA');
  await take(kofi, 'KOFI2');
  await take(addPerson(service, 'Ama'), 'AMA2');
  const apply = async (code: string) =>
    (await awa.ask('POST', `/businesses/${shop}/apply-referral`, { code })).status;
  expect(await apply('CHEZAWA')).toBe(409);
  expect(await apply('NOBODY')).toBe(404);
  expect(await apply('kofi2')).toBe(200);
  // As the phone asks again when the first reply was lost.
  expect(await apply('KOFI2')).toBe(200);
  // Ama's code exists, but another sponsor is already running.
  expect(await apply('AMA2')).toBe(409);
  expect(sponsorOf(service.db, shop)).toBe(kofi.userId);
});
