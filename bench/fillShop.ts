import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Database, Statement } from 'better-sqlite3';
import type { Shop } from '../tests/support/database';

export const OPENING = Date.UTC(2026, 0, 1);

/** The shop while it is filled. Each file of `fill/` adds to it, in the order of their names. */
export interface Filling {
  insert: (table: string, row: Record<string, string | number | null>) => void;
  /** Columns of every record that the owner makes in the business. */
  made: { business_id: string; created_by_user_id: string };
  /** Columns of what has been there since the opening. */
  opened: { created_at: string; updated_at: string };
  articles: { id: string; name: string; selling_price: number }[];
  /** Their ids. */
  customers: string[];
}

/** What each file of `fill/` exports as default. */
export type Fill = (shop: Filling) => void;

const FOLDER = join(__dirname, 'fill');
const FILES = readdirSync(FOLDER).sort();

/** Changes with what the shop is filled with. */
export const FILLED_WITH = createHash('sha256')
  .update(FILES.map((name) => readFileSync(join(FOLDER, name), 'utf8')).join())
  .digest('hex')
  .slice(0, 8);

/** Gives the shop a busy year: so many rows that only bare SQL writes them in reasonable time. */
export function fillShop(file: Database, { businessId, userId }: Shop): void {
  const opening = new Date(OPENING).toISOString();
  const shop: Filling = {
    insert: insertsInto(file),
    made: { business_id: businessId, created_by_user_id: userId },
    opened: { created_at: opening, updated_at: opening },
    articles: [],
    customers: [],
  };
  file.transaction(() => {
    for (const name of FILES) {
      const fill: Fill = require(join(FOLDER, name)).default;
      fill(shop);
    }
  })();
}

/** Inserts by column name; the statement for a table's columns is prepared once. */
function insertsInto(file: Database) {
  const statements = new Map<string, Statement>();
  return (table: string, row: Record<string, string | number | null>): void => {
    const names = Object.keys(row);
    const place = `${table} (${names.join(', ')})`;
    let statement = statements.get(place);
    if (!statement) {
      const values = names.map((name) => `@${name}`);
      statement = file.prepare(`INSERT INTO ${place} VALUES (${values.join(', ')})`);
      statements.set(place, statement);
    }
    statement.run(row);
  };
}
