import { loginPseudo } from '@/api/auth';
import { saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import { pullFromServer } from '@/sync/pull';
import { purgeOutOfScopeLocalData } from '@/sync/purge';
import { emptyDatabase } from '../../tests/support/database';
import { withService } from '../../tests/support/service';
import { addPerson, type ServicePerson } from '../../tests/support/servicePerson';
import { listBusinessIds, setMember } from '../access';
import { findAccount } from '../accounts/accounts';
import { DEMO_OWNER } from '../demo/people';
import { addDemoShop } from '../demo/shop';
import { seeded } from '../seededRandom';

const service = withService();

jest.setTimeout(120_000);

/** The types that a phone may have to remove. */
const TYPES: EntityType[] = [
  'CUSTOMER',
  'CUSTOMER_NOTE',
  'CUSTOMER_DEBT',
  'ECONOMIC_OBSERVATION',
  'CHANGE_DUE',
  'SALE',
  'SALE_ITEM',
  'SALE_PAYMENT',
  'CHANGE_RETURN',
  'QUOTE',
  'QUOTE_ITEM',
  'EXPENSE',
  'FINANCIAL_MOVEMENT',
  'RECEIPT',
  'STOCK_MOVEMENT',
  'AUDIT_LOG',
];

async function listOnPhone(): Promise<string[]> {
  const db = await getDatabase();
  const rows = await db.all<{ id: string }>(
    TYPES.map((type) => `SELECT '${type} ' || id AS id FROM ${ENTITY_TABLE_MAP[type]}`).join(' UNION ALL '),
  );
  return rows.map(({ id }) => id);
}

async function listPulled({ ask }: ServicePerson, businessId: string): Promise<string[]> {
  const { entities } = await ask('GET', `/sync/pull?businessId=${businessId}`);
  return TYPES.flatMap((type) => (entities[type] ?? []).map(({ id }: { id: string }) => `${type} ${id}`));
}

const without = (some: string[], others: string[]): string[] => {
  const known = new Set(others);
  return some.filter((one) => !known.has(one));
};

/** A month of a shop, of which each record was made by the seller or by somebody else, as chance will have it. */
async function openMixedShop() {
  await addDemoShop(service.db);
  const seller = addPerson(service, 'Sena');
  const random = seeded(52);
  const give = service.db.prepare(
    `UPDATE records SET body = json_set(body, '$.created_by_user_id', ?) WHERE type = ? AND id = ?`,
  );
  const made = service.db.prepare<[], { type: string; id: string }>(
    `SELECT type, id FROM records WHERE body ->> 'created_by_user_id' IS NOT NULL ORDER BY id`,
  );
  for (const { type, id } of made.all()) if (random.chance(0.5)) give.run(seller.userId, type, id);
  const owner = findAccount(service.db, 'pseudo', DEMO_OWNER.pseudo)!;
  const [businessId] = listBusinessIds(service.db, owner.user_id);
  return { businessId: businessId!, seller };
}

/** The phone of the shop, on which its owner has seen everything. */
async function pullEverything(businessId: string): Promise<void> {
  await emptyDatabase();
  const { token } = await loginPseudo(DEMO_OWNER.pseudo, DEMO_OWNER.password);
  await saveSession(token!, DEMO_OWNER.phoneNumber);
  expect(await pullFromServer(businessId)).toMatchObject({ success: true, rowFailures: [] });
}

test('the service keeps from a seller what the phone would remove, and no more', async () => {
  const { businessId, seller } = await openMixedShop();
  await pullEverything(businessId);
  const counts: number[] = [];
  for (const permissions of [['CLIENTS_VOIR_TOUS', 'TRANSACTIONS_VOIR_TOUTES'], ['CLIENTS_VOIR_TOUS'], []]) {
    setMember(service.db, { businessId, person: seller.userId, permissions });
    const pulled = await listPulled(seller, businessId);
    await purgeOutOfScopeLocalData(businessId, seller.userId, { isOwner: false, permissions });
    const kept = await listOnPhone();
    expect({ kept: without(kept, pulled), sent: without(pulled, kept) }).toEqual({ kept: [], sent: [] });
    counts.push(kept.length);
  }
  expect(new Set(counts).size).toBe(3);
});
