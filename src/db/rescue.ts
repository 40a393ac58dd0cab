import { openSqlite } from '@/platform/sqlite';
import { sqlitePath } from '@/platform/sqliteFiles';
import { IS_CHANGE_NOTE, NOTED_ENTRY } from './changedColumns';
import { type Database, isDamage, LARGE_CACHE, whileClosed } from './connection';
import { beginFile, findCurrentFile, finishFile, giveUpFile, takeNewestFile } from './files';
import { suspendIndexes } from './furtherIndexes';
import { noteLoss, settleWaiting } from './lostEntries';
import { noteUpdate } from './newColumns';
import { deleteNotes } from './notes';
import { PULL_TIMES } from './pullTimes';
import { IS_NUMBERING } from './readableNumbers';
import { addStandIns } from './standIns';
import { initDatabase } from './start';
import { queueStatements } from './statementQueue';
import { ENTITY_TABLE_MAP, IS_UNSENT } from './syncQueue';

// A page that can't be read makes SQLite refuse every statement that comes across it, though all others are well. So the
// records move into a new file, with all that can be read. The damaged one is only ever read: whatever happens on the
// way, the rescue can begin again from it.

/**
 * Gives the phone a new file with what can still be read of its records. `prepare` is for what has to be done before the
 * app works with it. Throws, with everything as it was, when there is no room.
 */
export const rescueRecords = (prepare: (db: Database) => Promise<void>): Promise<void> =>
  whileClosed(async () => {
    const isFileKnown = await readable(findCurrentFile, null);
    if (!isFileKnown) await takeNewestFile();
    const damaged = await findCurrentFile();
    const name = await beginFile();
    try {
      const db = queueStatements(await openSqlite(name), () => {});
      try {
        await db.exec(`PRAGMA journal_mode = WAL; ${LARGE_CACHE}`);
        await initDatabase(db);
        // What the rows name may be lost, or come later.
        await db.exec('PRAGMA foreign_keys = OFF');
        const isAttached = await attach(db, damaged);
        if (isAttached) await copyRecords(db);
        // The newest file may be what a rescue had only begun.
        if (!isAttached || !isFileKnown) await noteLoss(db, 'unknown');
        await prepare(db);
      } finally {
        await db.close();
      }
      await finishFile();
    } catch (error) {
      await giveUpFile().catch(() => {});
      throw error;
    }
  });

/** False when the file is no database at all. */
async function attach(db: Database, damaged: string): Promise<boolean> {
  // Without this, a file that has lost its end isn't read at all, nor one whose list of tables has a hole.
  await db.exec('PRAGMA writable_schema = ON');
  return readable(async () => {
    await db.run('ATTACH ? AS damaged', [sqlitePath(damaged)]);
    await db.first('SELECT 1 FROM damaged.sqlite_master LIMIT 1');
    return true;
  }, false);
}

async function copyRecords(db: Database): Promise<void> {
  const bringIndexesBack = await suspendIndexes(db);
  // What waits for the service is nowhere else: it comes first. What was sent needs an entry only while it is noted.
  await copyTable(db, 'schema_meta', `key <> 'schema_version' AND NOT ${IS_NUMBERING}`);
  // They hold for what the damaged file had.
  await deleteNotes(db, PULL_TIMES);
  const version = await readable(
    () => db.first<{ value: string }>(`SELECT value FROM damaged.schema_meta WHERE key = 'schema_version'`),
    null,
  );
  await noteUpdate(db, Number(version?.value));
  const noted = `SELECT ${NOTED_ENTRY} FROM main.schema_meta WHERE ${IS_CHANGE_NOTE}`;
  await copyTable(db, 'sync_queue', `${IS_UNSENT} OR id IN (${noted})`);
  for (const [type, table] of Object.entries(ENTITY_TABLE_MAP)) await copyWaiting(db, type, table);
  const tables = await db.all<{ name: string }>(
    `SELECT name FROM main.sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'
       AND name NOT IN ('sync_queue', 'schema_meta')`,
  );
  for (const { name } of tables) await copyTable(db, name);
  await bringIndexesBack();
  await settleWaiting(db);
  await addStandIns(db);
}

/** All of a type that wait, or none: then they come with their table. */
async function copyWaiting(db: Database, type: string, table: string): Promise<void> {
  const columns = await findColumns(db, table);
  if (!columns) return;
  const statement = `INSERT OR IGNORE INTO main.${table} (${columns}) SELECT ${columns} FROM damaged.${table}
    WHERE id IN (SELECT entity_id FROM main.sync_queue WHERE entity_type = ?)`;
  await readable(() => db.run(statement, [type]), null);
}

const ROWS_AT_ONCE = 1000;

/** Copies a table in small ranges: a page that can't be read costs only its own rows. */
async function copyTable(db: Database, table: string, which = 'true'): Promise<void> {
  const columns = await findColumns(db, table);
  if (!columns) return;
  const source = `damaged.${table} NOT INDEXED`;

  /** The last of so many rows from a place on; null when there are none. */
  const findLast = async (first: number, rows: number): Promise<number | null> => {
    const found = await db.first<{ last: number | null }>(
      `SELECT max(place) AS last FROM (SELECT rowid AS place FROM ${source} WHERE rowid >= ? ORDER BY rowid LIMIT ?)`,
      [first, rows],
    );
    return found?.last ?? null;
  };

  const copyRange = async (first: number, last: number): Promise<void> => {
    // At the end of a range SQLite looks at the next row too, which may lie on a bad page.
    const span = first === last ? `rowid = ${first}` : `rowid BETWEEN ${first} AND ${last}`;
    const isCopied = await readable(async () => {
      await db.run(
        `INSERT OR IGNORE INTO main.${table} (${columns})
         SELECT ${columns} FROM ${source} WHERE ${span} AND (${which})`,
      );
      return true;
    }, false);
    if (isCopied || first === last) return;
    const middle = Math.floor((first + last) / 2);
    await copyRange(first, middle);
    await copyRange(middle + 1, last);
  };

  /** A place behind the damage, or null when nothing there can be read. */
  const findBehind = async (place: number): Promise<number | null> => {
    for (let step = 1; place + step < Number.MAX_SAFE_INTEGER; step *= 2) {
      if ((await readable(() => findLast(place + step, 1), undefined)) !== undefined) return place + step;
    }
    return null;
  };

  let first = 0;
  let rows = ROWS_AT_ONCE;
  for (;;) {
    const last = await readable(() => findLast(first, rows), undefined);
    if (last === null) return;
    if (last !== undefined) {
      await copyRange(first, last);
      first = last + 1;
      rows = ROWS_AT_ONCE;
    } else if (rows > 1) {
      rows = Math.floor(rows / 10);
    } else {
      const behind = await findBehind(first);
      if (behind === null) return;
      await copyRange(first, behind - 1);
      first = behind;
    }
  }
}

/** The columns that both files have: the damaged one may be of an older version. Null when it lacks the table. */
async function findColumns(db: Database, table: string): Promise<string | null> {
  const list = async (file: string) =>
    (await db.all<{ name: string }>(`PRAGMA ${file}.table_info(${table})`)).map(({ name }) => name);
  const stored = await list('damaged');
  return (await list('main')).filter((name) => stored.includes(name)).join(', ') || null;
}

/** What was read, or the other value where the file is damaged. Any other failure, such as a full phone, is one. */
async function readable<Read, Otherwise>(
  read: () => Promise<Read>,
  otherwise: Otherwise,
): Promise<Read | Otherwise> {
  try {
    return await read();
  } catch (error) {
    if (isDamage(error)) return otherwise;
    throw error;
  }
}
