import {
  cpSync,
  mkdtempSync,
  openSync,
  readdirSync,
  rmSync,
  statSync,
  truncateSync,
  writeFileSync,
  writeSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import BetterSqlite from 'better-sqlite3';
import { setMember } from '../local-service/access';
import { createAccount } from '../local-service/accounts/accounts';
import { seeded } from '../local-service/seededRandom';
import { withService } from './support/service';
import { buyPhone, isDead, NOTE, type Phone, switchOff, switchOn } from './twoPhones/phone';

const CODE = '123456';
const PHONE = '+22890112233';
const service = withService({ code: CODE });
const random = seeded(Number(process.env.SEED ?? 1));

jest.setTimeout(600_000);
beforeEach(() => jest.spyOn(console, 'warn').mockImplementation(() => {}));

/** How often the app is closed at random moments; more with `ROUNDS=100`. */
const ROUNDS = Number(process.env.ROUNDS ?? 8);
const SENT = 150;
const WAITING = 30;
const PAGE = 4096;

let shop: { userId: string; businessId: string };
/** The phone as it lay there before its file broke. */
let before: Phone;
const phones: Phone[] = [];
/** What the service had by then. */
let heard: Set<string>;

const listHeard = (): string[] =>
  service.db.prepare<[], string>('SELECT id FROM records').pluck().all() as string[];

async function sell({ app }: Phone, count: number): Promise<void> {
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const [article] = await app.getArticlesByBusiness(shop.businessId);
  for (let sold = 0; sold < count; sold++) {
    const encaissements = [{ amount: 1000, method: 'CASH' as const }];
    await app.createSale({ ...made, items: [{ article: article!, quantity: 1 }], encaissements });
  }
}

async function sendEverything({ app }: Phone): Promise<void> {
  for (let pass = 0; pass < 20; pass++) {
    await app.runSyncCycle(app.httpTransport);
    await new Promise((resolve) => setTimeout(resolve, 10));
  }
}

beforeAll(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const phone = await buyPhone('first', 0, true);
  const { app } = phone;
  await app.requestOtp(PHONE);
  const { token, ...reply } = await app.verifyOtp(PHONE, CODE);
  const { user, business } = await app.completeLocalLogin(PHONE, { ...reply, token: token! });
  await app.saveSignedInUserId(user.id);
  shop = { userId: user.id, businessId: business.id };
  const made = { businessId: business.id, createdByUserId: user.id };
  await app.createArticle({ ...made, articleType: 'SERVICE', name: 'Coupe', sellingPrice: 1000 });
  const { user_id: colleague } = createAccount(service.db, { firstName: 'Kofi' });
  setMember(service.db, { businessId: business.id, person: colleague });
  await sell(phone, SENT);
  await sendEverything(phone);
  await app.pullForUser(business.id, user.id);
  heard = new Set(listHeard());
  await sell(phone, WAITING);
  switchOff(phone);
  before = phone;
  phones.push(phone);
});
afterAll(() => {
  for (const phone of phones) {
    switchOff(phone);
    rmSync(phone.folder!, { recursive: true });
  }
});

/** The same phone, broken another way, and a service that has heard nothing since. */
async function breakPhone(breakFile: (path: string) => void, isWritten = true): Promise<Phone> {
  const forget = service.db.prepare('DELETE FROM records WHERE id = ?');
  for (const id of listHeard()) if (!heard.has(id)) forget.run(id);
  const phone = await buyPhone('first', 0, true);
  phones.push(phone);
  switchOff(phone);
  rmSync(phone.folder!, { recursive: true });
  phone.folder = copyOf(before.folder!);
  phone.items = new Map(before.items);
  const path = join(phone.folder!, 'sorimo.db');
  if (isWritten) readFile(path, (file) => file.pragma('wal_checkpoint(TRUNCATE)'));
  breakFile(path);
  return phone;
}

function copyOf(folder: string): string {
  const copy = mkdtempSync(join(tmpdir(), 'phone-'));
  cpSync(folder, copy, { recursive: true });
  return copy;
}

function readFile<T>(path: string, read: (file: BetterSqlite.Database) => T): T {
  const file = new BetterSqlite(path).unsafeMode();
  file.pragma('writable_schema = ON');
  try {
    return read(file);
  } finally {
    file.close();
  }
}

/** The sales that can be read one by one, and those of the service. */
function listHeld({ folder }: Phone): string[] {
  const copy = copyOf(folder!);
  const held = new Set(
    service.db.prepare(`SELECT id FROM records WHERE type = 'SALE'`).pluck().all() as string[],
  );
  try {
    readFile(join(copy, 'sorimo.db'), (file) => {
      const find = file.prepare<number[], string>('SELECT id FROM sales NOT INDEXED WHERE rowid = ?').pluck();
      for (let place = 1; place <= SENT + WAITING; place++) {
        try {
          const id = find.get(place);
          if (id) held.add(id);
        } catch {}
      }
    });
  } catch {}
  rmSync(copy, { recursive: true });
  return [...held].sort();
}

/** The shop has these sales, each once, and the service hears of them; a new one gets a number of its own. */
async function expectShop(phone: Phone, held: string[]): Promise<void> {
  const { app } = phone;
  const db = await app.getDatabase();
  const list = async (column: string) =>
    (await db.all<{ value: string }>(`SELECT ${column} AS value FROM sales`))
      .map(({ value }) => value)
      .sort();
  expect(await list('id')).toEqual(held);
  // Whatever waited is there or has been told of.
  if (held.length < SENT + WAITING) expect(await app.findLoss()).toBeTruthy();
  await sell(phone, 2);
  const numbers = await list('sale_number');
  expect(new Set(numbers).size).toBe(held.length + 2);
  await sendEverything(phone);
  const arrived = new Set(listHeard());
  expect(held.filter((id) => !arrived.has(id))).toEqual([]);
}

async function recover(phone: Phone): Promise<void> {
  const held = listHeld(phone);
  await switchOn(phone);
  await phone.app.recoverShop();
  await expectShop(phone, held);
}

function spoilPage(path: string, page: number): void {
  const noise = Buffer.from(Array.from({ length: PAGE }, () => random.upTo(256)));
  writeSync(openSync(path, 'r+'), noise, 0, PAGE, (page - 1) * PAGE);
}

/** The numbers of the pages that a statement finds. */
const findPages = (path: string, statement: string): number[] =>
  readFile(path, (file) => file.prepare<[], number>(statement).pluck().all());

/** The pages with rows of a table, or with entries of an index. */
const leavesOf = (name: string) => `SELECT pageno FROM dbstat WHERE name = '${name}' AND pagetype = 'leaf'`;

const findLeaf = (path: string, name: string, which: 'min' | 'max' = 'min'): number =>
  findPages(path, `SELECT ${which}(pageno) FROM (${leavesOf(name)})`)[0]!;

const cutTo = (share: number) => (path: string) =>
  truncateSync(path, Math.floor((statSync(path).size * share) / PAGE) * PAGE);

test.each([
  ['is no database', (path: string) => writeFileSync(path, 'no database '.repeat(1000))],
  ['is empty but for its beginning', cutTo(0.02)],
  ['has lost half', cutTo(0.5)],
  ['has lost its end', cutTo(0.95)],
  [
    'has a hole in its list of tables',
    (path: string) => spoilPage(path, findLeaf(path, 'sqlite_schema', 'max')),
  ],
])('a shop is back from a file that %s', async (_, breakFile) => recover(await breakPhone(breakFile)));

test('a spoilt page in any table costs its own rows', async () => {
  const pages = readFile(join(before.folder!, 'sorimo.db'), (file) => {
    file.pragma('wal_checkpoint(TRUNCATE)');
    return file
      .prepare<[], { name: string; page: number }>(
        `SELECT name, pageno AS page FROM dbstat JOIN sqlite_master USING (name)
         WHERE type = 'table' AND pagetype = 'leaf' AND ncell > 0`,
      )
      .all();
  });
  const tables = new Set(pages.map(({ name }) => name));
  expect(tables.size).toBeGreaterThan(12);
  for (const table of tables) {
    const { page } = random.pick(pages.filter(({ name }) => name === table))!;
    await recover(await breakPhone((path) => spoilPage(path, page)));
  }
});

/** The phone has lost a page of sales that were sent and one of the queue. */
const breakTwoPages = (path: string): void => {
  const pages = ['sales', 'sync_queue'].map((table) => findLeaf(path, table));
  for (const page of pages) spoilPage(path, page);
};

test('sales that stand only in the log beside the file are there', async () => {
  const phone = await breakPhone(() => {}, false);
  expect(listHeld(phone)).toHaveLength(SENT + WAITING);
  // The first page is read first, whatever else is looked for.
  await recover(await breakPhone((path) => truncateSync(path, PAGE * 3), false));
});

test('wherever the app is closed during the rescue, the next one ends it', async () => {
  let closed = 0;
  for (let round = 0; round < ROUNDS; round++) {
    const phone = await breakPhone(breakTwoPages);
    const held = listHeld(phone);
    await switchOn(phone);
    do {
      phone.power.statementsLeft = random.upTo(500);
      await phone.app.recoverShop().catch(() => {});
      if (!isDead(phone)) break;
      closed++;
      await switchOn(phone);
    } while (random.chance(0.5));
    phone.power.statementsLeft = Number.POSITIVE_INFINITY;
    // Once the new file counts, it is a start like any other.
    if ((await phone.app.findCurrentFile()) === 'sorimo.db') await phone.app.recoverShop();
    else await phone.app.pullForUser(shop.businessId, shop.userId);
    await expectShop(phone, held);
  }
  expect(closed).toBeGreaterThan(ROUNDS / 2);
});

test('a shop that was rescued before is back when nothing tells any more which file is its own', async () => {
  const phone = await breakPhone(breakTwoPages);
  await switchOn(phone);
  await phone.app.recoverShop();
  await phone.app.forgetLoss();
  // These are in no other file.
  await sell(phone, 2);
  const sales = await (await phone.app.getDatabase()).all<{ id: string }>('SELECT id FROM sales ORDER BY id');
  switchOff(phone);
  writeFileSync(join(phone.folder!, NOTE), '');

  await switchOn(phone);
  await phone.app.recoverShop();
  expect(await phone.app.findLoss()).toBe('unknown');
  await expectShop(
    phone,
    sales.map(({ id }) => id),
  );
});

test('without a line the shop opens with what was read, and the rest follows', async () => {
  const phone = await breakPhone(breakTwoPages);
  const held = listHeld(phone);
  await switchOn(phone);
  service.fail({ path: '/*', lose: 'request' });
  await phone.app.recoverShop();
  const { app } = phone;
  const user = await app.getSignedInUser((await app.loadSession())!);
  expect(await app.getBusinessesForUser(user!.id)).toMatchObject([{ id: shop.businessId }]);
  await sell(phone, 1);
  const [{ count }] = (await (
    await app.getDatabase()
  ).all<{ count: number }>('SELECT count(*) AS count FROM sales')) as [{ count: number }];
  expect(count).toBeGreaterThan(SENT);
  expect(count).toBeLessThan(SENT + WAITING);
  service.recover();
  await app.pullForUser(shop.businessId, shop.userId);
  const ids = await (await app.getDatabase()).all<{ id: string }>('SELECT id FROM sales');
  expect(ids.map(({ id }) => id)).toEqual(expect.arrayContaining(held));
});

test('a full phone says so and keeps its file for another attempt', async () => {
  const phone = await breakPhone(breakTwoPages);
  const held = listHeld(phone);
  await switchOn(phone);
  phone.mostPages = 250;
  // Enough for the tables, not for all rows.
  await expect(phone.app.recoverShop()).rejects.toMatchObject({
    message: expect.stringContaining('disk is full'),
  });
  expect(await phone.app.findCurrentFile()).toBe('sorimo.db');
  expect(readdirSync(phone.folder!).filter((name) => /^sorimo-.*db/.test(name))).toEqual([]);
  phone.mostPages = undefined;
  await switchOn(phone);
  await phone.app.recoverShop();
  await expectShop(phone, held);
});

test('what was noted of requests and changes goes along, and what the phone counted does not', async () => {
  const phone = await breakPhone(breakTwoPages);
  readFile(join(phone.folder!, 'sorimo.db'), (file) => {
    const note = file.prepare('INSERT OR REPLACE INTO schema_meta VALUES (?, ?)');
    for (const key of ['once:change-due:1', 'changed 1', `highest_counter:${shop.businessId}:sales`])
      note.run(key, '7');
  });
  const deviceOf = (name: string) =>
    readFile(join(phone.folder!, name), (file) =>
      file.prepare(`SELECT value FROM schema_meta WHERE key = 'local_device_id'`).pluck().get(),
    );
  const device = deviceOf('sorimo.db');
  await switchOn(phone);
  await phone.app.recoverShop();
  const db = await phone.app.getDatabase();
  const notes = await db.all<{ key: string }>(`SELECT key FROM schema_meta WHERE value = '7'`);
  expect(notes.map(({ key }) => key).sort()).toEqual(['changed 1', 'once:change-due:1']);
  await sell(phone, 1);
  expect(deviceOf(await phone.app.findCurrentFile())).not.toBe(device);
});

test('a file that was damaged before its update is known to lack what that brings', async () => {
  // The update would have copied its payments.
  const phone = await breakPhone((path) => spoilPage(path, findLeaf(path, 'sale_payments')));
  readFile(join(phone.folder!, 'sorimo.db'), (file) =>
    file.exec(`UPDATE schema_meta SET value = '57' WHERE key = 'schema_version'`),
  );
  await switchOn(phone);
  await phone.app.recoverShop();
  expect(await phone.app.listNewColumns(await phone.app.getDatabase())).toMatchObject({
    sales: ['order_id'],
  });
});

const QUEUE = `SELECT rootpage FROM sqlite_master WHERE name IN ('sync_queue', 'idx_sync_queue_status')`;

test.each([
  ['all that said so', QUEUE, 'unknown'],
  ['its place in the queue', leavesOf('sync_queue'), null],
])('a business that the service has never heard of arrives without %s', async (_, spoilt, loss) => {
  const phone = await breakPhone(() => {});
  // Apart from what was written before.
  phone.clockAheadMs = 60_000;
  await switchOn(phone);
  await sendEverything(phone);
  const { business } = await phone.app.createBusiness({ ownerUserId: shop.userId, businessName: 'Atelier' });
  switchOff(phone);
  const path = join(phone.folder!, 'sorimo.db');
  readFile(path, (file) => file.pragma('wal_checkpoint(TRUNCATE)'));
  for (const page of findPages(path, spoilt)) spoilPage(path, page);

  await switchOn(phone);
  await phone.app.recoverShop();
  expect(await phone.app.findLoss()).toBe(loss);
  await sendEverything(phone);
  const mine = service.db
    .prepare<string[], number>('SELECT count(*) FROM records WHERE owner_id = ?')
    .pluck();
  expect(mine.get(business.id)).toBeGreaterThan(1);
  // Nor does anything stay behind that the service takes from nobody, such as the place of a colleague.
  await phone.app.refreshSyncStatus();
  expect(phone.app.getSyncStatus()).toMatchObject({ pending: 0, blocked: 0 });
});

test('a shop that was opened with a number alone is found when the number is confirmed', async () => {
  const phone = await buyPhone('begun', -100 * 86_400_000, true);
  phones.push(phone);
  const phoneNumber = '+22890112288';
  const begun = await phone.app.createUser({ firstName: 'Afi', phoneNumber, phoneVerified: false });
  const { id: businessId } = await phone.app.openInstantAccount(begun.id, phoneNumber);
  await phone.app.saveSignedInUserId(begun.id);
  const made = { businessId, createdByUserId: begun.id };
  await phone.app.createArticle({ ...made, articleType: 'SERVICE', name: 'Tresse', sellingPrice: 1000 });
  switchOff(phone);
  phone.clockAheadMs = 0;
  const path = join(phone.folder!, 'sorimo.db');
  readFile(path, (file) => file.pragma('wal_checkpoint(TRUNCATE)'));
  for (const page of findPages(path, QUEUE)) spoilPage(path, page);

  await switchOn(phone);
  expect(await phone.app.recoverShop()).toBe(true);
  await phone.app.requestOtp(phoneNumber);
  const { token, ...reply } = await phone.app.verifyOtp(phoneNumber, CODE);
  const { business } = await phone.app.completeLocalLogin(phoneNumber, { ...reply, token: token! });
  expect(business.id).toBe(businessId);
  await sendEverything(phone);
  const arrived = service.db.prepare<string[], string>('SELECT type FROM records WHERE owner_id = ?').pluck();
  expect(arrived.all(businessId)).toEqual(expect.arrayContaining(['BUSINESS', 'ARTICLE']));
  await phone.app.refreshSyncStatus();
  expect(phone.app.getSyncStatus()).toMatchObject({ pending: 0, blocked: 0 });
});

test('an account begun on the phone of somebody else has nothing of their shop sent again', async () => {
  const phone = await breakPhone(() => {});
  await switchOn(phone);
  const countWaiting = async () =>
    (await phone.app.getDatabase()).first(
      `SELECT count(*) AS waiting FROM sync_queue WHERE business_id = ? AND sync_status = 'PENDING'`,
      [shop.businessId],
    );
  const waiting = await countWaiting();
  const phoneNumber = '+22890112277';
  const begun = await phone.app.createUser({ firstName: 'Afi', phoneNumber, phoneVerified: false });
  await phone.app.openInstantAccount(begun.id, phoneNumber);
  await phone.app.saveSignedInUserId(begun.id);
  expect(await phone.app.recoverShop()).toBe(true);
  expect(await countWaiting()).toEqual(waiting);
});

test('sales of an article and to a customer that were lost before they were sent reach the service', async () => {
  const phone = await breakPhone(() => {});
  await switchOn(phone);
  const { app } = phone;
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const article = await app.createArticle({
    ...{ ...made, articleType: 'PRODUCT', name: 'Savon' },
    sellingPrice: 400,
  });
  const customer = await app.createCustomer({ ...made, fullName: 'Afi' });
  const { sale } = await app.createSale({
    ...{ ...made, customerId: customer.id, encaissements: [] },
    items: [{ article, quantity: 2 }],
  });
  switchOff(phone);
  readFile(join(phone.folder!, 'sorimo.db'), (file) => {
    file.pragma('foreign_keys = OFF');
    for (const table of ['articles', 'customers']) {
      file.prepare(`DELETE FROM ${table} WHERE id IN (?, ?)`).run(article.id, customer.id);
    }
  });
  await switchOn(phone);
  await phone.app.recoverShop();
  await sendEverything(phone);
  const arrived = (type: string) =>
    service.db
      .prepare<string[], { body: string }>('SELECT body FROM records WHERE type = ? ORDER BY rowid DESC')
      .get(type)!.body;
  expect(JSON.parse(arrived('ARTICLE'))).toMatchObject({ name: 'Savon', selling_price: 400 });
  expect(JSON.parse(arrived('SALE_ITEM'))).toMatchObject({ article_id: article.id, quantity: 2 });
  expect(JSON.parse(arrived('CUSTOMER_DEBT'))).toMatchObject({
    sale_id: sale.id,
    customer_id: customer.id,
    remaining_amount: 800,
  });
  expect(await phone.app.findLoss()).toBe(2);
});
