/*
 * Drives the team's paths through the service as people would: an owner sets up a role and a
 * position, invites by phone number, and the invited person answers. Each test starts from a new
 * business with one role and one position, kept in shared variables that `beforeEach` fills.
 * Replies show what the app would see, while `getGrants` and `openBusiness` look directly at the
 * access that results.
 */
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { getGrants, openBusiness, setMember } from '../access';
import { keepCode } from '../accounts/accounts';

const service = withService();

let owner: ServicePerson;
let kofi: ServicePerson;
let shop: string;
let businessId: string;
let roleId: string;
let positionId: string;
beforeEach(async () => {
  [owner, kofi] = [addPerson(service, 'Awa'), addPerson(service, 'Kofi')];
  businessId = addBusiness(service, owner, 'Chez Awa');
  shop = `/businesses/${businessId}`;
  const role = { name: 'Vendeur', permissions: ['DEVIS_GERER'] };
  // The order matters: the position needs the id of a role that exists, and the invitations need
  // the id of the position.
  roleId = (await owner.ask('POST', `${shop}/permission-roles`, role)).id;
  positionId = (await owner.ask('POST', `${shop}/job-positions`, { label: 'Vendeur', roleId })).id;
});

const invite = ({ phoneNumber }: ServicePerson) =>
  owner.ask('POST', `${shop}/invite-employee`, { phoneNumber, positionId, role: 'SELLER' });
const invitationsOf = async (invited: ServicePerson) =>
  (await invited.ask('GET', '/me/pending-invitations')).invitations;
/**
 * Takes the first waiting invitation, so it suits a person who has no other one open. The id
 * returned is that of the invitation and also of the employment that it begins, which is why tests
 * can pass it to the employees' path.
 */
async function hire(invited: ServicePerson): Promise<string> {
  await invite(invited);
  const [{ id }] = await invitationsOf(invited);
  await invited.ask('POST', `/me/pending-invitations/${id}/accept`);
  return id;
}
const grants = () => getGrants(service.db, businessId, kofi.userId);

test('who is invited twice has one invitation, which nobody else can accept, and works once', async () => {
  await invite(kofi);
  // The second invitation updates the one that waits and succeeds, so the list below has one
  // entry.
  expect((await invite(kofi)).status).toBe(200);
  const waiting = await invitationsOf(kofi);
  expect(waiting).toMatchObject([{ business_name: 'Chez Awa', position_label: 'Vendeur', role: 'SELLER' }]);
  const accept = (by: ServicePerson) => by.ask('POST', `/me/pending-invitations/${waiting[0].id}/accept`);
  // Somebody else gets 404, as if the invitation didn't exist.
  expect((await accept(addPerson(service, 'Ama'))).status).toBe(404);
  // A repeated acceptance succeeds without doing the work again: the next check still finds one
  // employee.
  expect([(await accept(kofi)).status, (await accept(kofi)).status]).toEqual([200, 200]);
  expect((await owner.ask('GET', `${shop}/employees`)).employees).toHaveLength(1);
  expect(grants()).toEqual(['DEVIS_GERER']);
});

test('an invitation reaches its holder however the number is written, and nobody whose number looks alike', async () => {
  // Puts 01 after the country code: +22997001122 becomes +2290197001122.
  const inNewForm = ({ phoneNumber }: ServicePerson) => phoneNumber.replace('+229', '+22901');
  await invite(kofi);
  await invite({ ...kofi, phoneNumber: inNewForm(kofi) });
  // Both spellings lead to the same waiting invitation, so the second one adds no row.
  expect(await invitationsOf(kofi)).toHaveLength(1);

  // In old data somebody else has the other form.
  const ama = addPerson(service, 'Ama');
  service.db
    .prepare('UPDATE accounts SET phone_number = ? WHERE user_id = ?')
    .run(inNewForm(kofi), ama.userId);
  // Ama's account now holds the longer form, yet the invitation meant for Kofi must not show up
  // for her.
  expect(await invitationsOf(ama)).toEqual([]);
  await invite({ ...ama, phoneNumber: inNewForm(kofi) });
  // Each of them has one: the invitation to Ama's number neither replaced Kofi's nor reached him.
  expect([await invitationsOf(ama), await invitationsOf(kofi)]).toMatchObject([[{}], [{}]]);
});

test('a changed role counts for its holders; what is the owner’s alone comes into none', async () => {
  await hire(kofi);
  const change = (permissions: string[]) =>
    owner.ask('PATCH', `${shop}/permission-roles/${roleId}`, { permissions });
  expect((await change(['SOLDES_VOIR'])).status).toBe(200);
  // A known code that is reserved gives 403, and an unknown one gives 400.
  expect((await change(['SOLDES_VOIR', 'TRESORERIE_GERER'])).status).toBe(403);
  expect((await change(['TOUT_FAIRE'])).status).toBe(400);
  // Neither refused change has left a trace in the grants, although the first also held a
  // permitted code.
  expect(grants()).toEqual(['SOLDES_VOIR']);
});

test('who is removed has no access; who comes back has it, with a second time of work', async () => {
  const first = await hire(kofi);
  const remove = (id: string) => owner.ask('PATCH', `${shop}/employees/${id}`, { status: 'INACTIVE' });
  await remove(first);
  expect(() => openBusiness(service.db, kofi.userId, businessId)).toThrow();
  // An acceptance that arrives again doesn't bring back the work that has ended.
  await kofi.ask('POST', `/me/pending-invitations/${first}/accept`);
  expect(() => openBusiness(service.db, kofi.userId, businessId)).toThrow();
  await hire(kofi);
  // The first employment has already ended. Ending it again must not touch the access that comes
  // from the second.
  await remove(first);
  expect(openBusiness(service.db, kofi.userId, businessId).membership?.status).toBe('ACTIVE');
  // Both times of work stay in the history, the ended one too.
  expect((await kofi.ask('GET', `/users/${kofi.userId}/cv`)).history).toHaveLength(2);
  expect((await owner.ask('GET', `/users/${kofi.userId}/cv`)).status).toBe(403);
});

test('the team is managed by the owner and by whoever may; the owner is none of it', async () => {
  const seller = addPerson(service, 'Ama');
  // A right in the business is not enough for the team's paths: they ask for `ACCES_GERER`.
  setMember(service.db, { businessId, person: seller.userId, permissions: ['DEVIS_GERER'] });
  expect((await seller.ask('GET', `${shop}/employees`)).status).toBe(403);
  setMember(service.db, { businessId, person: seller.userId, permissions: ['ACCES_GERER'] });
  expect((await seller.ask('GET', `${shop}/employees`)).status).toBe(200);
  expect((await invite(owner)).status).toBe(409);

  // Nobody has this number yet, so the check at inviting can't recognise the owner. The owner then
  // moves to it, and the acceptance has to refuse instead.
  const spareNumber = '+22997001122';
  await invite({ ...kofi, phoneNumber: spareNumber });
  keepCode(service.db, spareNumber, '123456');
  await owner.ask('POST', '/auth/change-phone', { phoneNumber: spareNumber, code: '123456' });
  const [{ id }] = await invitationsOf(owner);
  expect((await owner.ask('POST', `/me/pending-invitations/${id}/accept`)).status).toBe(409);
});

test('a shop keeps its address', async () => {
  const { slug } = await owner.ask('POST', `${shop}/boutique/activate`);
  await owner.ask('POST', `${shop}/boutique/deactivate`);
  // The slug outlives the closing of the shop and is returned unchanged.
  expect((await owner.ask('POST', `${shop}/boutique/activate`)).slug).toBe(slug);
});
