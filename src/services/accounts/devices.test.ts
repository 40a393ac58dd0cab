import type { UserDeviceRow } from '@/db/rows';
import { emptyDatabase } from '../../../tests/support/database';
import { registerDevice } from './devices';
import { createUser } from './users';

test('one row for each person on a phone, refreshed and sent at each registration', async () => {
  const db = await emptyDatabase();
  for (const id of ['awa', 'kofi']) await createUser({ id, firstName: id });
  await db.run('DELETE FROM sync_queue');

  await registerDevice('awa', 'server-device');
  await db.run(`UPDATE user_devices SET last_seen_at = '2026-01-01T00:00:00.000Z'`);
  await registerDevice('awa', 'another-id');
  await registerDevice('kofi');

  const devices = await db.all<UserDeviceRow>('SELECT * FROM user_devices ORDER BY rowid');
  expect(devices.map((device) => device.user_id)).toEqual(['awa', 'kofi']);
  expect(devices[0]).toMatchObject({ id: 'server-device', platform: 'ANDROID', app_version: '0.1.0' });
  expect(devices[0]?.device_identifier).toBe(devices[1]?.device_identifier);
  expect(
    await db.all('SELECT business_id, entity_id, operation_type FROM sync_queue ORDER BY rowid'),
  ).toEqual([
    { business_id: 'awa', entity_id: 'server-device', operation_type: 'CREATE' },
    { business_id: 'awa', entity_id: 'server-device', operation_type: 'UPDATE' },
    { business_id: 'kofi', entity_id: devices[1]?.id, operation_type: 'CREATE' },
  ]);
});
