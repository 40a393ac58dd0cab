import { type Database, getDatabase } from './connection';
import { nowISO } from './ids';
import { MIGRATIONS } from './migrations';
import type { Migration } from './migrations/steps';
import { CREATE_INDEX_STATEMENTS, CREATE_TABLE_STATEMENTS, SCHEMA_VERSION } from './schema';

export interface DatabaseStart {
  tablesCreated: number;
  indexesCreated: number;
  schemaVersion: number;
  alreadyInitialized: boolean;
}

/** Brings the file to the current layout. The app starts nothing that reads records before this has ended. */
export async function initDatabase(): Promise<DatabaseStart> {
  const db = await getDatabase();
  const alreadyInitialized = await hasSchema(db);
  await db.exec(CREATE_TABLE_STATEMENTS.join(';\n'));
  await db.exec(CREATE_INDEX_STATEMENTS.join(';\n'));
  const stored = await getStoredVersion(db);
  for (const migration of MIGRATIONS) {
    if (migration.version > stored) await migrate(db, migration);
  }
  // Only now: a start cut short runs its migrations again.
  await db.run(`INSERT OR REPLACE INTO schema_meta (key, value) VALUES ('schema_version', ?)`, [
    String(SCHEMA_VERSION),
  ]);
  await completeKnownDevices(db).catch(() => {});
  return {
    tablesCreated: CREATE_TABLE_STATEMENTS.length,
    indexesCreated: CREATE_INDEX_STATEMENTS.length,
    schemaVersion: SCHEMA_VERSION,
    alreadyInitialized,
  };
}

const hasSchema = (db: Database): Promise<boolean> =>
  db.first(`SELECT name FROM sqlite_master WHERE type = 'table' AND name = 'schema_meta'`).then(
    (row) => row !== null,
    () => false,
  );

async function getStoredVersion(db: Database): Promise<number> {
  const row = await db
    .first<{ value: string }>(`SELECT value FROM schema_meta WHERE key = 'schema_version'`)
    .catch(() => null);
  return Number.parseInt(row?.value ?? '', 10) || 0;
}

async function migrate(db: Database, { version, steps }: Migration): Promise<void> {
  for (const step of steps) {
    try {
      await (typeof step === 'string' ? db.exec(step) : step(db));
    } catch (error) {
      if (isAlreadyThere(error)) continue;
      console.warn(`[MIGRATION ERREUR] version ${version}:`, error);
      throw error;
    }
  }
}

const isAlreadyThere = (error: unknown): boolean =>
  /duplicate column|already exists/i.test(error instanceof Error ? error.message : String(error));

/** The server knows a device that it refused as a duplicate: there is nothing left to send. */
async function completeKnownDevices(db: Database): Promise<void> {
  await db.run(
    `UPDATE sync_queue SET sync_status = 'COMPLETED', updated_at = ?
     WHERE entity_type = 'USER_DEVICE' AND sync_status = 'FAILED' AND error_message LIKE '%duplicate key%'`,
    [nowISO()],
  );
}
