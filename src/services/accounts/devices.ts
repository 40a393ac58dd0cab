import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { getLocalDeviceId } from '@/db/readableNumbers';
import type { UserDeviceRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import { phoneBrand, phoneModel } from '@/platform/device';

/** The version that sign-in and device registration tell the server; not the app's own. */
const REGISTERED_VERSION = '0.1.0';

/** Notes that the user works on this phone, with the id that the server gave the phone at sign-in. */
export async function registerDevice(userId: string, serverDeviceId?: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const deviceIdentifier = await getLocalDeviceId(tx);
    const now = nowISO();
    const seen = {
      device_brand: phoneBrand,
      device_model: phoneModel,
      last_seen_at: now,
      status: 'ACTIVE' as const,
      updated_at: now,
    };
    const known = await tx.first<Pick<UserDeviceRow, 'id'>>(
      'SELECT id FROM user_devices WHERE user_id = ? AND device_identifier = ?',
      [userId, deviceIdentifier],
    );
    if (known) return changeRecord(tx, userId, 'USER_DEVICE', known.id, seen);
    await addRecord(tx, userId, 'USER_DEVICE', {
      id: serverDeviceId ?? generateId(),
      user_id: userId,
      device_identifier: deviceIdentifier,
      platform: 'ANDROID',
      app_version: REGISTERED_VERSION,
      created_at: now,
      ...seen,
    });
  });
}
