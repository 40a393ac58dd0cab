import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import BetterSqlite, { type Database } from 'better-sqlite3';
import { getDatabase } from '@/db/connection';
import { forceFullResync } from '@/sync/pull';
import { saveRecord } from '../../local-service/records';
import { switchToFile } from '../fullShop';
import type { MakeMeasure } from '../run';
import { openService, readRecords, upsertBare } from '../service';

const SALES = 5_500;

const measure: MakeMeasure = async (shop) => {
  const service = await openService(shop);
  const sample = readRecords(shop, SALES);
  service.transaction(() => {
    for (const [type, rows] of sample) {
      if (type === 'USER') continue;
      for (const row of rows) saveRecord(service, type, { ownerId: shop.businessId, row });
    }
  })();
  // Of the people, the service knows only the one who is signed in.
  const count = sample.reduce((sum, [type, rows]) => sum + (type === 'USER' ? 1 : rows.length), 0);

  const folder = mkdtempSync(join(tmpdir(), 'phone-'));
  let phones = 0;
  let newPhone: Database;
  let longestWait = 0;

  /** Asks for something small again and again, as a screen would, until the work has ended. */
  async function workMeanwhile(work: Promise<unknown>): Promise<void> {
    let isRunning = true;
    void work.finally(() => {
      isRunning = false;
    });
    const db = await getDatabase();
    for (let last = performance.now(); isRunning; last = performance.now()) {
      await new Promise((resolve) => setTimeout(resolve, 0));
      await db.first('SELECT name FROM articles LIMIT 1');
      longestWait = Math.max(longestWait, performance.now() - last);
    }
  }

  return {
    name: `First pull, ${count} rows`,
    rounds: 5,
    prepare: async () => {
      const path = join(folder, `${phones++}.db`);
      await switchToFile(path);
      newPhone = new BetterSqlite(path);
    },
    app: async () => {
      const pull = forceFullResync(shop.businessId, shop.userId);
      await workMeanwhile(pull);
      const { entitiesReceived = 0, errorMessage } = await pull;
      if (entitiesReceived < count) throw new Error(errorMessage ?? `${entitiesReceived} rows came`);
    },
    bare: () => upsertBare(newPhone, sample),
    finish: async () => {
      await switchToFile(shop.bare.name);
      return `others waited up to ${longestWait.toFixed()} ms`;
    },
  };
};

export default measure;
