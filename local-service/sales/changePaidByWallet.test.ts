import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson } from '../../tests/support/servicePerson';
import { setMember } from '../access';
import { changeRecord, saveRecord } from '../records';
import { accounts, balanceOf, giveMoney } from '../wallet/ledger';

const service = withService();

test('only who holds the till pays change into a wallet; the answer to an earlier payment stays theirs', async () => {
  const { db } = service;
  const [awa, kofi] = [addPerson(service, 'Awa'), addPerson(service, 'Kofi')];
  const shop = addBusiness(service, awa, 'Chez Awa');
  giveMoney(db, accounts.business(shop), 200_000);
  const allow = (permissions: string[]) =>
    setMember(db, { businessId: shop, person: kofi.userId, permissions });

  // Kofi sells for 100, types in 150,100 as received and makes himself the customer.
  const [customer, changeDue] = [randomUUID(), randomUUID()];
  const save = (type: 'CUSTOMER' | 'CHANGE_DUE', row: { id: string } & Record<string, unknown>) =>
    saveRecord(db, type, { ownerId: shop, row: { ...row, business_id: shop } });
  save('CUSTOMER', { id: customer, full_name: 'Kofi', phone_number: kofi.phoneNumber });
  const owed = { amount_due: 150_000, remaining_due: 150_000, status: 'OPEN' };
  save('CHANGE_DUE', { id: changeDue, customer_id: customer, ...owed });
  const pay = (amount: number, key: string) =>
    kofi.ask('POST', `/change-dues/${changeDue}/pay-wallet`, { amount }, key);

  allow(['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES']);
  expect((await pay(150_000, randomUUID())).status).toBe(403);
  expect(balanceOf(db, accounts.business(shop))).toBe(200_000);

  allow(['TRESORERIE_GERER']);
  const key = randomUUID();
  const first = await pay(1000, key);
  expect(first).toMatchObject({ status: 200, amountReturned: 1000, netAmount: 950 });
  allow([]);
  // Refused, whoever missed the first answer would hand the change over in cash too.
  expect(await pay(1000, key)).toEqual(first);
  expect((await pay(1000, randomUUID())).status).toBe(403);
  expect(balanceOf(db, accounts.business(shop))).toBe(199_000);

  // Older apps ask for it in any currency: 1,000 cedis are no 1,000 francs.
  allow(['TRESORERIE_GERER']);
  changeRecord(db, 'BUSINESS', shop, { default_currency: 'GHS' });
  expect((await pay(1000, randomUUID())).status).toBe(409);
  expect(balanceOf(db, accounts.business(shop))).toBe(199_000);
});
