import type { Tx } from './connection';

/** Older than any real row: what the server knows of the person or business replaces the placeholder. */
export const PLACEHOLDER_TIMESTAMP = '1970-01-01T00:00:00.000Z';

/** Makes an unnamed account for each id that the phone doesn't know, so that records can name it. */
export async function ensureUsers(tx: Tx, ids: string[]): Promise<void> {
  if (ids.length === 0) return;
  await tx.run(
    `INSERT INTO users (id, first_name, phone_number, phone_verified, preferred_language, status, created_at, updated_at)
     SELECT value, '', '', 0, 'fr', 'ACTIVE', ?, ? FROM json_each(?) WHERE true
     ON CONFLICT (id) DO NOTHING`,
    [PLACEHOLDER_TIMESTAMP, PLACEHOLDER_TIMESTAMP, JSON.stringify(ids)],
  );
}

/**
 * Makes a business known only by its id, and by its name and shop where there is one, so that records can name it.
 * It belongs to an account of the same id and has no members, so nobody sees it among their own.
 */
export async function ensureBusiness(
  tx: Tx,
  id: string,
  name = '',
  shopSlug: string | null = null,
): Promise<void> {
  if (await tx.first('SELECT id FROM businesses WHERE id = ?', [id])) {
    // What an earlier placeholder lacks is filled in; of a business that was brought, the server knows more.
    await tx.run(
      `UPDATE businesses SET business_name = coalesce(nullif(business_name, ''), ?),
         boutique_slug = coalesce(boutique_slug, ?) WHERE id = ? AND updated_at = ?`,
      [name, shopSlug, id, PLACEHOLDER_TIMESTAMP],
    );
    return;
  }
  await ensureUsers(tx, [id]);
  await tx.run(
    `INSERT INTO businesses (id, owner_user_id, business_name, business_type, boutique_slug, created_at, updated_at)
     VALUES (?, ?, ?, 'Commerce', ?, ?, ?)`,
    [id, id, name, shopSlug, PLACEHOLDER_TIMESTAMP, PLACEHOLDER_TIMESTAMP],
  );
}
