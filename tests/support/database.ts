import { type Database, getDatabase } from '@/db/connection';
import { createFurtherIndexes } from '@/db/furtherIndexes';
import { generateId, nowISO } from '@/db/ids';
import { initDatabase } from '@/db/start';
import { insertRow } from '@/db/writeRow';

/** The started database without rows. Call it before each test. */
export async function emptyDatabase(): Promise<Database> {
  await initDatabase();
  await createFurtherIndexes();
  const db = await getDatabase();
  const tables = await db.all<{ name: string }>(
    `SELECT name FROM sqlite_master WHERE type = 'table' AND name <> 'schema_meta'`,
  );
  await db.transactionWithoutForeignKeys(async (tx) => {
    for (const { name } of tables) await tx.run(`DELETE FROM ${name}`);
    await tx.run(`DELETE FROM schema_meta WHERE key NOT IN ('schema_version', 'local_device_id')`);
  });
  return db;
}

/** Keeps everybody else waiting for the records. Returns what lets them go on. */
export async function holdDatabase(): Promise<() => Promise<void>> {
  const db = await getDatabase();
  let letGo = () => {};
  const isFree = new Promise<void>((resolve) => (letGo = resolve));
  const held = db.transaction(() => isFree);
  return () => {
    letGo();
    return held;
  };
}

export interface Shop {
  userId: string;
  businessId: string;
}

/** Somebody who works in the shop without owning it, signing in with this number. */
export async function hire({ businessId }: Shop, phoneNumber: string): Promise<string> {
  const db = await getDatabase();
  const userId = generateId();
  const times = { created_at: nowISO(), updated_at: nowISO() };
  await insertRow(db, 'users', { id: userId, first_name: 'Kofi', phone_number: phoneNumber, ...times });
  await insertRow(db, 'business_users', {
    id: generateId(),
    business_id: businessId,
    user_id: userId,
    role: 'SELLER',
    ...times,
  });
  return userId;
}

/** An owner with a business, as after sign-up, without anything queued. */
export async function createShop(): Promise<Shop> {
  const db = await getDatabase();
  const shop = { userId: generateId(), businessId: generateId() };
  const times = { created_at: nowISO(), updated_at: nowISO() };
  await db.transaction(async (tx) => {
    await insertRow(tx, 'users', {
      id: shop.userId,
      first_name: 'Awa',
      phone_number: '+22890112233',
      ...times,
    });
    await insertRow(tx, 'businesses', {
      id: shop.businessId,
      owner_user_id: shop.userId,
      business_name: 'Chez Awa',
      business_type: 'Commerce',
      ...times,
    });
    await insertRow(tx, 'business_settings', { id: generateId(), business_id: shop.businessId, ...times });
    await insertRow(tx, 'business_users', {
      id: generateId(),
      business_id: shop.businessId,
      user_id: shop.userId,
      ...times,
    });
  });
  return shop;
}
