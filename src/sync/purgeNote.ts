import { getDatabase, type Tx } from '@/db/connection';

/** For whom records of a business were last removed: anybody else has to receive them again. */
const keyOf = (businessId: string): string => `purged_for:${businessId}`;

export async function notePurge(tx: Tx, businessId: string, userId: string): Promise<void> {
  await tx.run('INSERT OR REPLACE INTO schema_meta (key, value) VALUES (?, ?)', [keyOf(businessId), userId]);
}

export async function getPurgedFor(businessId: string): Promise<string | null> {
  const db = await getDatabase();
  const note = await db.first<{ value: string }>('SELECT value FROM schema_meta WHERE key = ?', [
    keyOf(businessId),
  ]);
  return note?.value ?? null;
}

export async function forgetPurge(businessId: string): Promise<void> {
  await (await getDatabase()).run('DELETE FROM schema_meta WHERE key = ?', [keyOf(businessId)]);
}
