import { type Database, getDatabase, type Tx } from './connection';
import { nowISO } from './ids';
import { MIGRATIONS, SCHEMA_VERSION } from './migrations';
import type { Migration } from './migrations/steps';
import { noteUpdate } from './newColumns';
import { CREATE_INDEX_STATEMENTS, CREATE_TABLE_STATEMENTS } from './schema';

export interface DatabaseStart {
  tablesCreated: number;
  indexesCreated: number;
  schemaVersion: number;
  alreadyInitialized: boolean;
}

/**
 * Brings the file to the current layout. The app starts nothing that reads records before this has ended.
 *
 * All of it is one transaction: a start cut short leaves the file as it was, and a new file is there in a
 * moment, where hundreds of statements on their own would each wait for the phone's storage.
 */
export async function initDatabase(file?: Database): Promise<DatabaseStart> {
  const db = file ?? (await getDatabase());
  const alreadyInitialized = await db.transactionWithoutForeignKeys(async (tx) => {
    const hadSchema = await hasSchema(tx);
    await tx.exec([...CREATE_TABLE_STATEMENTS, ...CREATE_INDEX_STATEMENTS].join(';\n'));
    const stored = await getStoredVersion(tx);
    for (const migration of MIGRATIONS) {
      if (migration.version > stored) await migrate(tx, migration);
    }
    await noteUpdate(tx, stored);
    if (stored !== SCHEMA_VERSION) await storeVersion(tx);
    return hadSchema;
  });
  await completeKnownDevices(db).catch(() => {});
  return {
    tablesCreated: CREATE_TABLE_STATEMENTS.length,
    indexesCreated: CREATE_INDEX_STATEMENTS.length,
    schemaVersion: SCHEMA_VERSION,
    alreadyInitialized,
  };
}

const hasSchema = async (tx: Tx): Promise<boolean> =>
  (await tx.first(`SELECT name FROM sqlite_master WHERE type = 'table' AND name = 'schema_meta'`)) !== null;

/** An error counts as an error, not as a file without a version: old rebuilds would drop newer columns. */
async function getStoredVersion(tx: Tx): Promise<number> {
  const row = await tx.first<{ value: string }>(`SELECT value FROM schema_meta WHERE key = 'schema_version'`);
  return Number.parseInt(row?.value ?? '', 10) || 0;
}

const storeVersion = (tx: Tx) =>
  tx.run(`INSERT OR REPLACE INTO schema_meta (key, value) VALUES ('schema_version', ?)`, [
    String(SCHEMA_VERSION),
  ]);

async function migrate(tx: Tx, { version, steps }: Migration): Promise<void> {
  for (const step of steps) {
    try {
      await (typeof step === 'string' ? tx.exec(step) : step(tx));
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
async function completeKnownDevices(tx: Tx): Promise<void> {
  await tx.run(
    `UPDATE sync_queue SET sync_status = 'COMPLETED', updated_at = ?
     WHERE entity_type = 'USER_DEVICE' AND sync_status = 'FAILED' AND error_message LIKE '%duplicate key%'`,
    [nowISO()],
  );
}
