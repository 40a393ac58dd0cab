/*
 * Provides the local service that measures sync against, and the records to sync. The first
 * openService call forks the service, waits until it answers, then opens the same database file
 * here to add the owner's account, the session and the business; later calls get that same store.
 * readRecords draws a sample from the full shop, and upsertBare writes such a sample with plain
 * SQL as the yardstick.
 */
import { fork } from 'node:child_process';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Database } from 'better-sqlite3';
import { API_BASE_URL } from '@/api/config';
import { saveSession } from '@/api/sessionStorage';
import type { SqlValue } from '@/db/connection';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import { createAccount, createToken } from '../local-service/accounts/accounts';
import { openServiceDatabase, type ServiceDatabase } from '../local-service/database';
import { type RecordRow, saveRecord } from '../local-service/records';
import type { FullShop } from './fullShop';

let started: Promise<ServiceDatabase> | null = null;

/** The service's store, once the owner of the full shop is signed in there and the shop is known. */
export function openService(shop: FullShop): Promise<ServiceDatabase> {
  // The promise is kept, not its result, so calls made while the service is still starting share
  // that one start.
  started ??= start(shop);
  return started;
}

/** The service runs in a process of its own, as it does for a phone, and shares its file with this one. */
async function start({ bare, userId, businessId }: FullShop): Promise<ServiceDatabase> {
  const file = join(mkdtempSync(join(tmpdir(), 'bench-')), 'service.db');
  // The port comes from the address that the app itself calls, so its requests reach this process.
  const { port } = new URL(API_BASE_URL);
  const service = fork(join(__dirname, '../local-service/main.ts'), ['--port', port, '--data', file], {
    stdio: 'ignore',
  });
  // The child would otherwise outlive the run and keep the port.
  process.on('exit', () => service.kill());
  // Any answer ends the wait, whatever its status: fetch rejects only while nobody can be reached,
  // and then it is tried again after 50 ms.
  while (!(await fetch(`${API_BASE_URL}/app-version`).catch(() => null))) await sleep(50);

  const db = openServiceDatabase(file);
  const phoneNumber = '+22890112233';
  createAccount(db, { userId, firstName: 'Awa', phoneNumber });
  await saveSession(createToken(db, { userId, byCode: true }), phoneNumber);
  const business = bare.prepare('SELECT * FROM businesses').get() as RecordRow;
  saveRecord(db, 'BUSINESS', { ownerId: businessId, row: business });
  return db;
}

export type Sample = [EntityType, RecordRow[]][];

/** The whole catalogue and all customers, with the last sales and all that hangs on them. */
export function readRecords({ bare }: FullShop, sales: number): Sample {
  const saleIds = `SELECT id FROM (SELECT id FROM sales ORDER BY sale_number DESC LIMIT ${sales})`;
  const itemIds = `SELECT id FROM sale_items WHERE sale_id IN (${saleIds})`;
  const paymentIds = `SELECT id FROM sale_payments WHERE sale_id IN (${saleIds})`;
  // Owners come before what refers to them: a sale before its items and payments, these before the
  // movements that name them as their source.
  const conditions: [EntityType, string][] = [
    ['USER', 'id IN (SELECT owner_user_id FROM businesses)'],
    ['BUSINESS', 'true'],
    ['ARTICLE_CATEGORY', 'true'],
    ['ARTICLE', 'true'],
    ['CUSTOMER', 'true'],
    ['SALE', `id IN (${saleIds})`],
    ['SALE_ITEM', `sale_id IN (${saleIds})`],
    ['SALE_PAYMENT', `sale_id IN (${saleIds})`],
    ['STOCK_MOVEMENT', `source_entity_id IN (${itemIds})`],
    ['CUSTOMER_DEBT', `sale_id IN (${saleIds})`],
    ['FINANCIAL_MOVEMENT', `source_entity_id IN (${paymentIds})`],
    ['RECEIPT', `source_entity_id IN (${saleIds})`],
  ];
  return conditions.map(([type, condition]) => [
    type,
    bare.prepare(`SELECT * FROM ${ENTITY_TABLE_MAP[type]} WHERE ${condition}`).all() as RecordRow[],
  ]);
}

/** The same upserts that a pull makes, without the app. */
export function upsertBare(file: Database, sample: Sample): void {
  file.transaction(() => {
    for (const [type, rows] of sample) {
      // The first row sets the columns for all: values are bound by position, so every row needs
      // the same columns in the same order, as SELECT * gives them.
      const columns = Object.keys(rows[0] ?? {});
      const changes = columns.map((column) => `${column} = excluded.${column}`);
      const table = ENTITY_TABLE_MAP[type];
      // A row whose id is taken is overwritten only by a later updated_at; an equal or older one
      // leaves it as it is. Tables without that column keep the row they have.
      const upsert = file.prepare(
        `INSERT INTO ${table} (${columns}) VALUES (${columns.map(() => '?')}) ON CONFLICT (id) DO
         ${columns.includes('updated_at') ? `UPDATE SET ${changes} WHERE excluded.updated_at > ${table}.updated_at` : 'NOTHING'}`,
      );
      for (const row of rows) upsert.run(Object.values(row) as SqlValue[]);
    }
  })();
}
