/*
 * Checks that phones whose local database lacks newer columns don't wipe the values of those
 * columns on the service once they are updated. Before each test, records are made, their newer
 * columns are filled on the service and pulled to the phones, changes are left unsent, and then
 * the columns are cut out of each phone's file. The tests start the phones again one by one, break
 * the sync in different ways and compare the service with the expected values after each attempt.
 * The shop and the ids are shared variables that the setup fills anew for every test.
 */
import { findRecord, changeRecord as writeOnService } from '../local-service/records';
import { withService } from './support/service';
import {
  CODE,
  closeTheDay,
  openShop,
  pullEverything,
  type Shop,
  sendEverything,
  signIn,
} from './twoPhones/days';
import { isDead, type Phone, switchOn } from './twoPhones/phone';
import { findFaults } from './twoPhones/records';

const service = withService({ code: CODE });

jest.setTimeout(120_000);

/** Before these columns came, and the notes about customers. */
const OLDER_VERSION = 57;
/**
 * Each entry holds a table, a column and the value that must survive. The same value is written on
 * the service and expected at the end, so it has to differ from what a freshly made record holds.
 */
const NEWER = {
  ARTICLE: ['articles', 'service_duration_minutes', 45],
  BUSINESS: ['businesses', 'visage', 'baobab'],
  USER: ['users', 'photo_uri', 'data:image/png;base64,AAAA'],
  SALE: ['sales', 'order_id', 'order-1'],
  // Its rows have no time.
  QUOTE_ITEM: ['quote_items', 'is_cancelled', 1],
} as const;

type NewerType = keyof typeof NEWER;

let shop: Shop;
let ids: Record<NewerType, string>;

const fileOf = (phone: Phone) => phone.files.get('sorimo.db')!;

/** All that the phone holds, an app without the newer columns has stored. */
function makeOlder(phone: Phone): void {
  const file = fileOf(phone);
  // With foreign keys on, SQLite deletes a table's rows before dropping it, which can touch or be
  // refused by rows that refer to them.
  file.pragma('foreign_keys = OFF');
  for (const [table, column] of Object.values(NEWER)) {
    // SQLite refuses to drop a column that an index uses, so those indexes go first. They are
    // found by the column name in their SQL text; automatic indexes have no such text and don't
    // match.
    const indexes = file
      .prepare<string[], string>(
        `SELECT name FROM sqlite_master WHERE type = 'index' AND tbl_name = ? AND sql LIKE '%' || ? || '%'`,
      )
      .pluck()
      .all(table, column);
    for (const index of indexes) file.exec(`DROP INDEX ${index}`);
    file.exec(`ALTER TABLE ${table} DROP COLUMN ${column}`);
  }
  file.exec('DROP TABLE customer_notes');
  file.exec(`UPDATE schema_meta SET value = '${OLDER_VERSION}' WHERE key = 'schema_version'`);
}

/**
 * Table and column names can't be bound as parameters, so they are put into the text from NEWER.
 * The query throws while the column is missing, so call this only after the phone has been
 * updated.
 */
const columnOn = (phone: Phone, type: NewerType): unknown => {
  const [table, column] = NEWER[type];
  return fileOf(phone).prepare(`SELECT ${column} FROM ${table} WHERE id = ?`).pluck().get(ids[type]);
};

const TYPES = Object.keys(NEWER) as NewerType[];
const held = Object.fromEntries(TYPES.map((type) => [type, NEWER[type][2]]));
/**
 * A function, because the service has to be read afresh at each check. The result has the shape of
 * held, for example ARTICLE: 45, and a missing record throws.
 */
const onService = () =>
  Object.fromEntries(
    TYPES.map((type) => [
      type,
      (findRecord(service.db, type, ids[type])!.row as Record<string, unknown>)[NEWER[type][1]],
    ]),
  );

/** Two phones of the owner know the same records; somebody with a newer app has filled in what only that one has. */
beforeEach(async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  shop = await openShop(service, 7);
  const [first] = shop.phones as [Phone];
  const { app } = first;
  const user = (await app.getSignedInUser((await app.loadSession())!))!;
  const made = { businessId: shop.businessId, createdByUserId: user.id };
  const article = await app.createArticle({
    ...made,
    articleType: 'SERVICE',
    name: 'Tresse',
    sellingPrice: 1000,
  });
  const { sale } = await app.createSale({
    ...made,
    items: [{ article, quantity: 1 }],
    encaissements: [{ method: 'CASH', amount: 1000 }],
  });
  const customer = await app.createCustomer({ ...made, fullName: 'Kofi' });
  await app.createCustomerNote({ ...made, customerId: customer.id, title: 'Mèches', content: 'Noires' });
  const { quote } = await app.createQuote({ ...made, items: [{ article, quantity: 2 }] });
  const [line] = await app.getActiveQuoteLines(quote.id);
  ids = {
    ARTICLE: article.id,
    BUSINESS: shop.businessId,
    USER: user.id,
    SALE: sale.id,
    QUOTE_ITEM: line!.id,
  };
  // The order matters from here: the records must reach the service before their newer columns can
  // be filled there, and the phones must pull those values before they lose the columns. The
  // offline changes come before the cut too, while the running app still finds the tables it
  // knows.
  await closeTheDay(shop);
  for (const type of TYPES) writeOnService(service.db, type, ids[type], { [NEWER[type][1]]: NEWER[type][2] });
  for (const phone of shop.phones) await signIn(phone, shop.owner);
  await pullEverything(shop);
  await changeOffline(shop.phones);
  for (const phone of shop.phones) makeOlder(phone);
});

/** What waits to be sent when the update comes. */
async function changeOffline([first, second]: Phone[]): Promise<void> {
  await first!.app.updateUserCity(ids.USER, 'Lomé');
  // Both phones change the same article, one its price and the other its name. expectAllKept wants
  // 1500 and Tresses together, so neither change may overwrite the other.
  await first!.app.updateArticle(ids.ARTICLE, { sellingPrice: 1500 }, ids.USER);
  await second!.app.updateBusinessName(ids.BUSINESS, ids.USER, 'Chez Awa et Afi');
  await second!.app.updateArticle(ids.ARTICLE, { name: 'Tresses' }, ids.USER);
}

/**
 * Expects the sale to be cancelled and everything to be sent, so a test must do both first.
 */
async function expectAllKept(): Promise<void> {
  expect(onService()).toEqual(held);
  for (const phone of shop.phones) {
    expect(Object.fromEntries(TYPES.map((type) => [type, columnOn(phone, type)]))).toEqual(held);
  }
  expect(findRecord(service.db, 'USER', ids.USER)!.row.city).toBe('Lomé');
  expect(findRecord(service.db, 'BUSINESS', ids.BUSINESS)!.row.business_name).toBe('Chez Awa et Afi');
  expect(findRecord(service.db, 'ARTICLE', ids.ARTICLE)!.row).toMatchObject({
    name: 'Tresses',
    selling_price: 1500,
  });
  expect(findRecord(service.db, 'SALE', ids.SALE)!.row.sale_status).toBe('CANCELLED');
  // That order was never made.
  expect(findFaults(shop)).toEqual(['0 orders are 1 sales']);
}

test('phones that are updated one after the other empty no column that they did not know', async () => {
  // The second phone stays old, with its changes unsent, while the first one is updated and syncs.
  for (const phone of shop.phones) {
    await switchOn(phone);
    await phone.app.cancelSale(ids.SALE, ids.USER);
    // Only the pull fails, so the phone can't fetch the missing values during this cycle. The
    // cancelled sale is waiting to be sent, and its order_id must still not be emptied on the
    // service.
    service.fail({ path: '/sync/pull', status: 500 });
    await phone.app.runSyncCycle(phone.app.httpTransport);
    service.recover();
    expect(onService()).toEqual(held);
    await sendEverything(phone);
    expect(onService()).toEqual(held);
  }
  await closeTheDay(shop);
  await expectAllKept();
});

test('wherever the app is closed after its update, the next start goes on with it', async () => {
  let closed = 0;
  for (const phone of shop.phones) {
    await switchOn(phone);
    await phone.app.cancelSale(ids.SALE, ids.USER);
    // The phone may run 5 statements, then 25, 45 and so on up to 385, so each cycle stops at a
    // later point. The loop ends at the first cycle that the phone survives.
    for (let statements = 5; statements < 400; statements += 20) {
      phone.power.statementsLeft = statements;
      // A cycle cut short may reject, so the error is dropped and isDead decides whether the phone
      // went off.
      await phone.app.runSyncCycle(phone.app.httpTransport).catch(() => {});
      expect(onService()).toEqual(held);
      if (!isDead(phone)) break;
      closed++;
      await switchOn(phone);
    }
    // What is left of the last allowance would otherwise run out while the day is closed.
    phone.power.statementsLeft = Number.POSITIVE_INFINITY;
  }
  // Guards against an empty test: if the cycles survived the first allowances, hardly any
  // interruption would have been tried. Dying at 5 to 105 statements makes six closings a phone,
  // twelve in all, which is enough.
  expect(closed).toBeGreaterThan(10);
  await closeTheDay(shop);
  await expectAllKept();
});
