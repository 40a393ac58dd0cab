/*
 * Fills a service with the demo shop, then signs in and reads it over HTTP as the app would, to
 * prove that accounts, membership and records fit together.
 */
import { loginPseudo, loginWithPassword } from '@/api/auth';
import { withService } from '../../tests/support/service';
import type { RecordRow } from '../records';
import { findMissingParent } from '../sync/parents';
import { DEMO_OWNER, DEMO_SELLER } from './people';
import { addDemoShop } from './shop';

const service = withService();

test('the demo shop opens with the printed passwords and has sold for a month', async () => {
  await addDemoShop(service.db);
  // The second call must find the owner's account and leave everything as it is.
  await addDemoShop(service.db);
  const owner = await loginPseudo(DEMO_OWNER.pseudo, DEMO_OWNER.password);
  const seller = await loginWithPassword(DEMO_SELLER.phoneNumber, DEMO_SELLER.password);

  const read = async (path: string, token = owner.token) =>
    (await fetch(service.address + path, { headers: { Authorization: `Bearer ${token}` } })).json();
  const { businesses } = await read('/businesses/mine', seller.token);
  expect(businesses).toMatchObject([{ business_name: 'Boutique Awa', membership_role: 'SELLER' }]);

  const { entities } = await read(`/sync/pull?businessId=${businesses[0].id}`);
  expect(entities.SALE.length).toBeGreaterThan(300);
  // Looks up the parent of every pulled row, whatever its type; the cast to `'SALE'` only
  // satisfies the compiler.
  const missing = Object.entries<RecordRow[]>(entities).flatMap(([type, rows]) =>
    rows.map((row) => findMissingParent(service.db, type as 'SALE', row)).filter((parent) => parent !== null),
  );
  expect(missing).toEqual([]);
});
