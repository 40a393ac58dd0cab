import BetterSqlite from 'better-sqlite3';
import { CREATE_INDEX_STATEMENTS, CREATE_TABLE_STATEMENTS } from '@/db/schema';
import { initDatabase } from '@/db/start';
import { breakConnection } from '../fullShop';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = ({ bare }) => ({
  name: 'Open an up-to-date file',
  prepare: breakConnection,
  app: initDatabase,
  bare: () => {
    const file = new BetterSqlite(bare.name);
    file.exec('PRAGMA foreign_keys = ON; PRAGMA journal_mode = WAL; PRAGMA foreign_keys = OFF; BEGIN');
    file.prepare(`SELECT name FROM sqlite_master WHERE type = 'table' AND name = 'schema_meta'`).get();
    file.exec([...CREATE_TABLE_STATEMENTS, ...CREATE_INDEX_STATEMENTS].join(';'));
    file.prepare(`SELECT value FROM schema_meta WHERE key = 'schema_version'`).get();
    file.exec(
      `UPDATE sync_queue SET sync_status = 'COMPLETED' WHERE entity_type = 'USER_DEVICE' AND sync_status = 'FAILED'`,
    );
    file.exec('COMMIT; PRAGMA foreign_keys = ON');
  },
});

export default measure;
