import { getDatabase, type Tx } from '@/db/connection';
import { changeRecords } from '@/db/syncedRecords';
import type { Article, ArticleType } from './articles';
import { joinCommaList, parseCommaList } from './commaList';

/** Offered when a unit is picked: plain texts, stored and shown as they stand in both languages. */
const SUGGESTED_UNITS: Record<ArticleType, readonly string[]> = {
  PRODUCT: ['Unité', 'Kg', 'Litre'],
  SERVICE: ['Prestation', 'Heure', 'Jour'],
};

/** Codes that articles carry without anyone having chosen them: no choice to offer again. */
const HIDDEN_UNITS = [
  'UNIT',
  'LOT',
  'PRESTATION',
  'HOUR',
  'BAG',
  'CARTON',
  'PACK',
  'BOX',
  'G',
  'TON',
  'ML',
  'CL',
  'SQUARE_METER',
  'OTHER',
];

/** The units to choose from: the usual ones, then those in use on the business's articles of this type. */
export async function getKnownUnits(businessId: string, articleType: ArticleType): Promise<string[]> {
  const db = await getDatabase();
  const rows = await db.all<{ unit: string }>(
    `SELECT unit_of_measure AS unit FROM articles
     WHERE business_id = ? AND article_type = ? AND status = 'ACTIVE'
     GROUP BY unit_of_measure ORDER BY MIN(rowid)`,
    [businessId, articleType],
  );
  const inUse = rows.map((row) => row.unit).filter((unit) => unit !== '' && !HIDDEN_UNITS.includes(unit));
  return [...new Set([...SUGGESTED_UNITS[articleType], ...inUse])];
}

export async function renameKnownUnit(businessId: string, oldUnit: string, newUnit: string): Promise<void> {
  const db = await getDatabase();
  await db.transaction((tx) => replaceValue(tx, businessId, 'unit_of_measure', oldUnit, newUnit));
}

/** Every colour and size that the business's articles come in. */
export async function getKnownColorsAndSizes(
  businessId: string,
): Promise<{ colors: string[]; sizes: string[] }> {
  const db = await getDatabase();
  const articles = await db.all<Pick<Article, 'available_colors' | 'available_sizes'>>(
    `SELECT available_colors, available_sizes FROM articles WHERE business_id = ? AND status = 'ACTIVE'
     GROUP BY available_colors, available_sizes ORDER BY MIN(rowid)`,
    [businessId],
  );
  return {
    colors: [...new Set(articles.flatMap((article) => parseCommaList(article.available_colors)))],
    sizes: [...new Set(articles.flatMap((article) => parseCommaList(article.available_sizes)))],
  };
}

export const renameKnownColor = (businessId: string, oldColor: string, newColor: string): Promise<void> =>
  renameListEntry(businessId, 'available_colors', oldColor, newColor);

export const renameKnownSize = (businessId: string, oldSize: string, newSize: string): Promise<void> =>
  renameListEntry(businessId, 'available_sizes', oldSize, newSize);

/** Renames whole entries: "Bleu" leaves "Bleu ciel" alone. */
async function renameListEntry(
  businessId: string,
  column: 'available_colors' | 'available_sizes',
  oldEntry: string,
  newEntry: string,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const lists = await tx.all<{ list: string }>(
      `SELECT DISTINCT ${column} AS list FROM articles WHERE business_id = ? AND instr(${column}, ?) > 0`,
      [businessId, oldEntry],
    );
    for (const { list } of lists) {
      const entries = parseCommaList(list);
      if (!entries.includes(oldEntry)) continue;
      const renamed = entries.map((entry) => (entry === oldEntry ? newEntry : entry));
      await replaceValue(tx, businessId, column, list, joinCommaList(renamed));
    }
  });
}

/** Gives every article of the business that has exactly this text another one. */
async function replaceValue(
  tx: Tx,
  businessId: string,
  column: 'unit_of_measure' | 'available_colors' | 'available_sizes',
  from: string,
  to: string,
): Promise<void> {
  const articles = await tx.all<Pick<Article, 'id'>>(
    `SELECT id FROM articles WHERE business_id = ? AND ${column} = ?`,
    [businessId, from],
  );
  const renamed = articles.map(({ id }) => ({ id, [column]: to }));
  await changeRecords(tx, businessId, 'ARTICLE', renamed);
}
