import { createHash } from 'node:crypto';
import { getDatabase } from './connection';
import * as migrations from './migrations';
import { initDatabase } from './start';

/** What phones in use have: the last migration of the newest published app, and the tables that it leaves. */
const ON_PHONES = {
  version: 99,
  tables: '6f9aae2b5cade831c6488d87ad796714c1dffb789eb95beaa532e5fa43cc7653',
};

test('the tables are as they are on phones in use, but for what new migrations bring', async () => {
  const known = migrations.MIGRATIONS.filter(({ version }) => version <= ON_PHONES.version);
  jest.replaceProperty(migrations, 'MIGRATIONS', known);
  await initDatabase();
  const db = await getDatabase();
  const tables = await db.all<{ sql: string }>(
    `SELECT sql FROM sqlite_master WHERE type = 'table' ORDER BY name`,
  );
  const layout = tables.map(({ sql }) => sql.replace(/\s+/g, ' ')).join(';');
  const found = createHash('sha256').update(layout).digest('hex');
  if (found === ON_PHONES.tables) return;
  throw new Error(
    'A phone in use has its tables already: what changes in db/schema.ts, or in a migration that it has run, never ' +
      'reaches it. Put that back, and write the new column, value or table as a new entry at the end of MIGRATIONS, ' +
      `in db/migrations/index.ts, with a version above ${ON_PHONES.version}. Only if a newer app was just published: its tables are ${found}.`,
  );
});
