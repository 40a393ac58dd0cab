import { getDatabase } from '@/db/connection';
import { idFor, nowISO } from '@/db/ids';
import type { FavoriteRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';

// Shops and articles that a person, or a business, has marked. A mark that is taken back keeps its row.

type OwnerType = FavoriteRow['owner_type'];
type MarkedType = FavoriteRow['entity_type'];

const OF_THING = 'owner_id = ? AND owner_type = ? AND entity_type = ? AND entity_id = ?';

export async function isFavorited(
  ownerId: string,
  ownerType: OwnerType,
  entityType: MarkedType,
  entityId: string,
): Promise<boolean> {
  const db = await getDatabase();
  const marked = await db.first(`SELECT id FROM favorites WHERE ${OF_THING} AND status = 'ACTIVE'`, [
    ownerId,
    ownerType,
    entityType,
    entityId,
  ]);
  return marked !== null;
}

/** The ids of all shops and articles that an owner has marked. */
export async function getFavoriteIds(ownerId: string, ownerType: OwnerType): Promise<ReadonlySet<string>> {
  const db = await getDatabase();
  const marked = await db.all<Pick<FavoriteRow, 'entity_id'>>(
    `SELECT entity_id FROM favorites WHERE owner_id = ? AND owner_type = ? AND status = 'ACTIVE'`,
    [ownerId, ownerType],
  );
  return new Set(marked.map((row) => row.entity_id));
}

/** Marks a shop or an article, or takes the mark back. Returns whether it is marked now. */
export async function toggleFavorite(
  ownerId: string,
  ownerType: OwnerType,
  entityType: MarkedType,
  entityId: string,
): Promise<boolean> {
  const thing = [ownerId, ownerType, entityType, entityId] as const;
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const now = nowISO();
    const known = await tx.first<Pick<FavoriteRow, 'id' | 'status'>>(
      `SELECT id, status FROM favorites WHERE ${OF_THING}`,
      [...thing],
    );
    if (known) {
      const status = known.status === 'ACTIVE' ? 'CANCELLED' : 'ACTIVE';
      await changeRecord(tx, ownerId, 'FAVORITE', known.id, { status, updated_at: now });
      return status === 'ACTIVE';
    }
    await addRecord(tx, ownerId, 'FAVORITE', {
      // Another phone of this person may mark the same: it must be the same row on the server too.
      id: idFor('favorite', ...thing),
      owner_id: ownerId,
      owner_type: ownerType,
      entity_type: entityType,
      entity_id: entityId,
      status: 'ACTIVE',
      created_at: now,
      updated_at: now,
    });
    return true;
  });
}
