import { randomUUID } from 'node:crypto';
import { withService } from '../../tests/support/service';
import { addBusiness, addPerson } from '../../tests/support/servicePerson';
import { findRecord, type RecordRow, saveRecord } from '../records';

const service = withService();
const NOW = new Date().toISOString();

/** What the service answers, and what it holds afterwards. */
async function push(entityType: 'BUSINESS' | 'ARTICLE' | 'AUDIT_LOG', columns: object, before?: object) {
  const awa = addPerson(service, 'Awa');
  const id = (columns as { id?: string }).id ?? randomUUID();
  const businessId = entityType === 'BUSINESS' ? id : addBusiness(service, awa, 'Chez Awa');
  const row = {
    id,
    ...(entityType === 'BUSINESS' ? { owner_user_id: awa.userId } : { business_id: businessId }),
  };
  if (before) saveRecord(service.db, entityType, { ownerId: businessId, row: { ...row, ...before } });
  const payload = { ...row, updated_at: NOW, ...columns };
  const body = { businessId, entityType, entityId: id, operationType: 'CREATE', payload };
  const { status, permanent } = await awa.ask('POST', '/sync/push', body);
  return { status, permanent, row: findRecord(service.db, entityType, id)?.row as RecordRow | undefined };
}

test('a shop called 5 is called "5", and what is counted stays a number', async () => {
  const { row } = await push('BUSINESS', { business_name: 5, latitude: 6.1 });
  expect(row).toMatchObject({ business_name: '5', latitude: 6.1 });
});

test.each([
  ['BUSINESS', { business_name: { toLowerCase: 1 } }],
  ['BUSINESS', { id: '../wallet' }],
  ['BUSINESS', { id: '+22890112233' }],
  ['ARTICLE', { name: ['Riz'] }],
  ['ARTICLE', { updated_at: 'zzzz' }],
  ['ARTICLE', { updated_at: '2100-01-01T00:00:00.000Z' }],
] as const)('what no phone writes is refused for good: %s %j', async (type, columns) => {
  expect(await push(type, columns)).toEqual({ status: 400, permanent: true, row: undefined });
});

test('a phone whose clock is wrong by years still sells', async () => {
  for (const updated_at of ['1970-01-02T00:00:00.000Z', '2071-01-01T00:00:00.000Z']) {
    expect(await push('ARTICLE', { updated_at })).toMatchObject({ status: 200, row: { updated_at } });
  }
});

test.each(['zzzz', '2099-12-31T23:59:59.999Z'])(
  'a record dated %s can be changed again',
  async (updated_at) => {
    const { row } = await push('ARTICLE', { name: 'Riz long' }, { name: 'Riz', updated_at });
    expect(row).toMatchObject({ name: 'Riz long', updated_at: NOW });
  },
);

test('what stands in the activity log stays, and is not asked for again', async () => {
  const { status, row } = await push('AUDIT_LOG', { new_data: '{}' }, { new_data: '{"price":500}' });
  expect(status).toBe(200);
  expect(row).toMatchObject({ new_data: '{"price":500}' });
});
