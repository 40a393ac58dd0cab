import { getDatabase } from '@/db/connection';
import { readNote, writeNote } from '@/db/notes';
import { matches } from '@/services/search';
import { insertArticle } from './articles';
import { TRADE_CATALOGS, type TradeCatalog } from './tradeCatalogs';

/** The starter catalogue for a trade in the owner's own words, or null when they name none we know. */
export function matchTradeCatalog(specialty: string | null | undefined): TradeCatalog | null {
  const words = specialty ?? '';
  return TRADE_CATALOGS.find(({ keywords }) => keywords.some((keyword) => matches(words, keyword))) ?? null;
}

/**
 * Creates the trade's articles one by one. After a failure, or when the app was closed on the way, the next call
 * goes on with the item that is missing.
 */
export async function createStarterCatalogue(
  trade: TradeCatalog,
  businessId: string,
  userId: string,
): Promise<void> {
  const db = await getDatabase();
  const place = `starter_catalogue:${businessId}:${trade.key}`;
  const done = Number((await readNote(db, place)) ?? 0);
  for (const [index, item] of trade.items.entries()) {
    if (index < done) continue;
    await db.transaction(async (tx) => {
      await insertArticle(tx, {
        businessId,
        createdByUserId: userId,
        articleType: item.type,
        name: item.name,
        sellingPrice: item.price,
      });
      await writeNote(tx, place, String(index + 1 === trade.items.length ? 0 : index + 1));
    });
  }
}
