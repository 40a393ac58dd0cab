import { cpSync, existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import BetterSqlite from 'better-sqlite3';
import { type App, loadApp } from './app';
import { notingHands } from './hands';

/**
 * One phone: what outlives a start of the app, and the app while it runs. Each start loads the app's modules
 * anew, so that two phones share nothing, and a start after a death knows only what was stored.
 */
export interface Phone {
  name: string;
  files: Map<string, BetterSqlite.Database>;
  items: Map<string, string>;
  /** Takes the place of the items on a phone with a secure storage of its own. */
  storage?: object;
  /** Where its databases lie when they are files; else they are in memory. */
  folder?: string;
  /** How many pages one of them may have, when the phone is full. */
  mostPages?: number;
  /** How far its clock is ahead. */
  clockAheadMs: number;
  /** What is written leaves without being asked to, also after the next start. */
  sendsByItself?: true;
  app: App;
  power: Power;
}

/** Runs out when the phone dies; what the dead app still tries then fails. */
interface Power {
  statementsLeft: number;
}

export async function buyPhone(name: string, clockAheadMs = 0, hasFiles = false): Promise<Phone> {
  const phone = { name, files: new Map(), items: new Map(), clockAheadMs } as unknown as Phone;
  if (hasFiles) phone.folder = mkdtempSync(join(tmpdir(), 'phone-'));
  await switchOn(phone);
  return phone;
}

export const isDead = (phone: Phone): boolean => phone.power.statementsLeft <= 0;

/** Ends the app without a warning. */
export function switchOff(phone: Phone): void {
  if (phone.power) phone.power.statementsLeft = 0;
  if (!phone.folder) {
    for (const file of phone.files.values()) if (file.inTransaction) file.exec('ROLLBACK');
    return;
  }
  // As they lie there, before a close could tidy up.
  const left = mkdtempSync(join(tmpdir(), 'phone-'));
  cpSync(phone.folder, left, { recursive: true, filter: (path) => !path.endsWith('-shm') });
  for (const file of phone.files.values()) file.close();
  phone.files.clear();
  rmSync(phone.folder, { recursive: true });
  phone.folder = left;
}

/** Starts the app, after a death too: an open transaction is lost then. */
export async function switchOn(phone: Phone): Promise<void> {
  switchOff(phone);
  const power = { statementsLeft: Number.POSITIVE_INFINITY };
  phone.power = power;
  jest.isolateModules(() => {
    jest.doMock('@/platform/sqlite', () => sqliteOf(phone, power));
    jest.doMock('@/platform/sqliteFiles', () => sqliteFilesOf(phone, power));
    jest.doMock('@/platform/storage', () => phone.storage ?? storageOf(phone, power));
    jest.doMock('@/db/ids', () => ({
      ...jest.requireActual('@/db/ids'),
      nowISO: () => new Date(Date.now() + phone.clockAheadMs).toISOString(),
    }));
    phone.app = notingHands(phone, loadApp());
  });
  // A damaged file is for the rescue.
  await phone.app.initDatabase().catch((error) => {
    if (!phone.app.isDamage(error)) throw error;
  });
  if (phone.sendsByItself) letSendByItself(phone);
}

/** As the app does it for people, but sooner: here the next thing happens a moment later. */
export function letSendByItself(phone: Phone): void {
  phone.sendsByItself = true;
  phone.app.sendWhatIsWritten(phone.app.httpTransport, 3);
}

async function use<T>(power: Power, work: () => T): Promise<T> {
  if (power.statementsLeft-- <= 0) throw new Error('the phone is off');
  return work();
}

const sqliteOf = (phone: Phone, power: Power) => ({
  openSqlite: async (name: string) => {
    const file = phone.files.get(name) ?? new BetterSqlite(phone.folder && join(phone.folder, name));
    // As on a phone: it may read what is not in order.
    file.unsafeMode();
    if (phone.mostPages) file.pragma(`max_page_count = ${phone.mostPages}`);
    phone.files.set(name, file);
    const all = (sql: string, params: unknown[]) =>
      use(power, () => {
        const statement = file.prepare(sql);
        if (statement.reader) return statement.all(...params);
        statement.run(...params);
        return [];
      });
    return {
      close: () =>
        use(power, () => {
          phone.files.delete(name);
          file.close();
        }),
      exec: async (sql: string) => {
        // It follows what was written for good: a phone that dies here has still told of that.
        if (sql === 'PRAGMA foreign_keys = ON') file.exec(sql);
        else await use(power, () => file.exec(sql));
      },
      run: (sql: string, params: unknown[]) => use(power, () => file.prepare(sql).run(...params)),
      all,
      first: async (sql: string, params: unknown[]) => (await all(sql, params))[0] ?? null,
    };
  },
});

/** An empty one stands for damage in both copies. */
export const NOTE = 'files.json';

const sqliteFilesOf = (phone: Phone, power: Power) => {
  const pathOf = (name: string) => join(phone.folder ?? '', name);
  return {
    sqlitePath: pathOf,
    deleteSqlite: (name: string) =>
      use(power, () => {
        for (const ending of ['', '-wal', '-shm', '-journal']) rmSync(pathOf(name + ending), { force: true });
      }),
    listSqlite: () => (phone.folder ? readdirSync(phone.folder) : []),
    readFilesNote: async () => {
      if (!phone.folder || !existsSync(pathOf(NOTE))) return null;
      const note = readFileSync(pathOf(NOTE), 'utf8');
      if (!note) throw new Error('file is not a database');
      return note;
    },
    writeFilesNote: (text: string) => use(power, () => writeFileSync(pathOf(NOTE), text)),
  };
};

const storageOf = (phone: Phone, power: Power) => ({
  readItem: (key: string) => use(power, () => phone.items.get(key) ?? null),
  writeItem: (key: string, value: string) => use(power, () => void phone.items.set(key, value)),
  deleteItem: (key: string) => use(power, () => void phone.items.delete(key)),
});
