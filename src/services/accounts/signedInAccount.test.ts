import { clearStoredSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { insertRow } from '@/db/writeRow';
import { emptyDatabase } from '../../../tests/support/database';
import { createBusiness, getBusinessesForUser } from './businesses';
import { claimAccountByPhone, correctPhoneNumber, updateUserPhoneNumber } from './signedInAccount';
import { createUser, getUserById } from './users';

const [OLD_FORM, TODAY] = ['+22990112233', '+2290190112233'];

let db: Database;
beforeEach(async () => {
  db = await emptyDatabase();
  await clearStoredSession();
});

/** Somebody who began on this phone without asking the service, with a shop. */
async function begin(phoneNumber: string): Promise<string> {
  const { id } = await createUser({ firstName: '', phoneNumber, phoneVerified: false });
  await createBusiness({ ownerUserId: id });
  return id;
}

/** Somebody whom the service has told this phone about. */
async function meet(id: string, phoneNumber: string): Promise<string> {
  const times = { created_at: nowISO(), updated_at: nowISO() };
  await insertRow(db, 'users', { id, first_name: 'Kofi', phone_number: phoneNumber, ...times });
  return id;
}

const numberOf = async (id: string) => (await getUserById(id))?.phone_number;
const countShops = async (id: string) => (await getBusinessesForUser(id)).length;

describe('a number that the service has given to somebody', () => {
  test.each([OLD_FORM, TODAY])('takes along what was begun here under %s', async (number) => {
    const awa = await meet('awa', '+22890000001');
    const begun = await begin(number);
    await updateUserPhoneNumber(awa, TODAY);
    expect([await numberOf(awa), await numberOf(begun)]).toEqual([TODAY, undefined]);
    expect(await countShops(awa)).toBe(1);
  });

  test('leaves its former holder, who stays who they are', async () => {
    const awa = await meet('awa', '+22890000001');
    const kofi = await meet('kofi', TODAY);
    // Just signed up by identifier: the phone has not told the service of the new record yet.
    const ama = await createUser({ id: 'ama', firstName: 'Ama', pseudo: 'ama.k', phoneNumber: TODAY });
    await updateUserPhoneNumber(awa, TODAY);
    expect([await numberOf(awa), await numberOf(kofi), await numberOf(ama.id)]).toEqual([TODAY, '', '']);
    await expect(updateUserPhoneNumber('nobody', TODAY)).rejects.toThrow('Utilisateur introuvable.');
  });
});

describe('a number that nobody has confirmed', () => {
  test('is corrected, and brings the second shop that was begun with the right one', async () => {
    const [first, second] = [await begin('+2290190112234'), await begin(TODAY)];
    await correctPhoneNumber(first, TODAY);
    expect([await numberOf(first), await numberOf(second)]).toEqual([TODAY, undefined]);
    expect(await countShops(first)).toBe(2);
  });

  test.each([OLD_FORM, TODAY])('is never that of somebody whom the service knows by %s', async (number) => {
    const begun = await begin('+2290190112234');
    await meet('kofi', number);
    await expect(correctPhoneNumber(begun, TODAY)).rejects.toThrow(/^Ce numéro est déjà associé/);
    expect([await numberOf(begun), await numberOf('kofi')]).toEqual(['+2290190112234', number]);
  });
});

test('two people whose numbers differ only in their form are not merged: the one that was typed counts', async () => {
  await meet('kofi', OLD_FORM);
  expect(await claimAccountByPhone(TODAY, { serverId: 'awa' })).toMatchObject({ id: 'awa' });
  expect(await numberOf('kofi')).toBe(OLD_FORM);

  const [first, second] = [await begin('+22997112233'), await begin('+2290197112233')];
  await claimAccountByPhone('+2290197112233', { serverId: 'ama' });
  expect([await numberOf(first), await getUserById(second)]).toEqual(['+22997112233', null]);
});
