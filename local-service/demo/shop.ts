/*
 * Builds a month of trade and copies the result into the service's database. `addDemoShop` first
 * prepares the app's database in this process, then replays each day under a moved clock:
 * `orderGoods` in the morning, then `sell` at each planned time. `shelves` is shared by both and
 * keeps a running stock beside the one in the app's database. At the end `readRecords` collects
 * what was queued for sending, and one transaction stores it with the accounts and the seller's
 * membership. The draws come from one seeded generator, so their order matters.
 */
import { getDatabase } from '@/db/connection';
import { createFurtherIndexes } from '@/db/furtherIndexes';
import { initDatabase } from '@/db/start';
import { type EntityType, getEntityRow } from '@/db/syncQueue';
import { getCurrentStock } from '@/services/catalogue/articles';
import { receiveRestock } from '@/services/catalogue/stock';
import type { Encaissement } from '@/services/sales/saleMoney';
import { cancelSale, createSale, type SaleItemInput } from '@/services/sales/sales';
import { openTradingShop, type TradingShop } from '../../tests/support/shop';
import { setMember } from '../access';
import { createAccount, findAccount, hashPassword } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import { FAMILIES } from '../families';
import { type RecordRow, type StoredRecord, saveRecord } from '../records';
import { type Random, seeded } from '../seededRandom';
import { CUSTOMERS, GOODS, type Good } from './goods';
import { atTime } from './otherTime';
import { DEMO_OWNER, DEMO_SELLER } from './people';

const DAYS = 30;
const DAY_MS = 24 * 60 * 60_000;
/** Makes the readable numbers of the demo the same each time. */
const DEVICE_ID = 'a1b2c3d4-0000-4000-8000-000000000000';

interface Shelf {
  good: Good;
  article: SaleItemInput['article'];
  stock: number;
}

interface Shop extends TradingShop {
  shelves: Shelf[];
}

/**
 * Fills the service with a shop that has sold for a month. It lives that month through the app's own services, on a
 * database in this process, so that the records are always what phones would have sent.
 */
export async function addDemoShop(db: ServiceDatabase): Promise<void> {
  // The owner's account marks a filled store, so a second call does nothing.
  if (findAccount(db, 'pseudo', DEMO_OWNER.pseudo)) return;
  await initDatabase();
  await createFurtherIndexes();
  const phone = await getDatabase();
  // Has to be written before the shop opens and sells, since the readable numbers depend on it.
  await phone.run(`INSERT OR REPLACE INTO schema_meta (key, value) VALUES ('local_device_id', ?)`, [
    DEVICE_ID,
  ]);

  const random = seeded(1);
  // Read outside `atTime`, so this is the real present, where the replay stops.
  const now = Date.now();
  const opening = new Date(now - DAYS * DAY_MS);
  opening.setUTCHours(7, 0, 0, 0);
  const shop = await atTime(opening, openShop);
  // Steps of 24 hours from 07:00 UTC stay at 07:00. Started at 08:00 the loop runs 31 times, the
  // last for today; started at 06:00 it runs 30 times and ends yesterday.
  for (let day = opening.getTime(); day < now; day += DAY_MS) {
    await atTime(new Date(day), () => orderGoods(shop));
    for (const time of planSales(random, day).filter((sale) => sale < now)) {
      await atTime(new Date(time), () => sell(random, shop));
    }
  }
  const accounts = [
    { ...DEMO_OWNER, userId: shop.userId, password: hashPassword(DEMO_OWNER.password) },
    { ...DEMO_SELLER, userId: shop.sellerId, password: hashPassword(DEMO_SELLER.password) },
  ];
  // Read before the transaction, because better-sqlite3 runs a transaction function synchronously
  // and can't wait inside it.
  const records = await readRecords();
  // All or nothing: a half-filled store that already had the owner's account would be skipped by
  // the next call.
  db.transaction(() => {
    for (const account of accounts) createAccount(db, account);
    for (const [type, record] of records) saveRecord(db, type, record);
    setMember(db, {
      businessId: shop.businessId,
      person: DEMO_SELLER.pseudo,
      role: 'SELLER',
      permissions: DEMO_SELLER.permissions,
    });
    for (const { addDemo } of FAMILIES) addDemo?.(db, shop);
  })();
}

async function openShop(): Promise<Shop> {
  const shop = await openTradingShop({ goods: GOODS, customers: CUSTOMERS });
  const shelves: Shelf[] = [];
  for (const [index, article] of shop.articles.entries()) {
    const good = GOODS[index]!;
    // Infinity lets services pass through the same sums: it is never below the reorder limit, and
    // taking 2 from it changes nothing.
    const stock = good.order ? await getCurrentStock(article.id) : Number.POSITIVE_INFINITY;
    shelves.push({ good, article, stock });
  }
  return { ...shop, shelves };
}

/** In the morning the owner orders what runs low, unless she forgets it. */
async function orderGoods({ shelves, userId }: Shop): Promise<void> {
  for (const shelf of shelves) {
    const { order = 0, neglected } = shelf.good;
    if (neglected || shelf.stock >= order / 3) continue;
    await receiveRestock(shelf.article.id, order, userId);
    shelf.stock += order;
  }
}

/** The times of a day's sales, in order: few on a Sunday, more towards the evening. */
function planSales(random: Random, day: number): number[] {
  const count = new Date(day).getUTCDay() === 0 ? 3 + random.upTo(5) : 14 + random.upTo(11);
  // The square root crowds the draws towards the end of 13.5 hours: a draw of 0.25 already gives
  // 6.75 hours, so about a quarter of the sales fall in the first half of the day. From 07:00 the
  // last can come just before 20:30.
  const hours = Array.from({ length: count }, () => 13.5 * Math.sqrt(random.next()));
  return hours.sort((a, b) => a - b).map((hour) => day + Math.round(hour * 3_600_000));
}

async function sell(random: Random, shop: Shop): Promise<void> {
  const items = fillCart(random, shop.shelves);
  if (items.length === 0) return;
  const total = items.reduce((sum, { article, quantity }) => sum + article.selling_price * quantity, 0);
  // Below 1000 the part payment in `payInPart` would come to 0.
  const onCredit = total >= 1000 && random.chance(0.08);
  const keepsChange = !onCredit && random.chance(0.04);
  // Money that stays open on either side needs a customer to whom it belongs.
  const isKnown = onCredit || keepsChange || random.chance(0.15);
  const { sale } = await createSale({
    businessId: shop.businessId,
    createdByUserId: random.chance(0.35) ? shop.sellerId : shop.userId,
    items,
    encaissements: onCredit ? payInPart(random, total) : pay(random, total),
    customerId: isKnown ? random.pick(shop.customers)?.id : null,
    changeHandling: keepsChange ? 'TO_RETURN_LATER' : 'RETURNED_IMMEDIATELY',
    debtDueDate: onCredit ? new Date(Date.now() + (5 + random.upTo(21)) * DAY_MS).toISOString() : null,
  });
  if (random.chance(0.01)) await cancelSale(sale.id, shop.userId);
}

function fillCart(random: Random, shelves: Shelf[]): SaleItemInput[] {
  // Repeats each shelf as often as its demand, so that an even pick favours what sells well.
  const wanted = shelves.flatMap((shelf) => Array<Shelf>(shelf.good.demand ?? 1).fill(shelf));
  // The set drops a shelf that was drawn twice: four draws may give three articles.
  const picked = new Set(Array.from({ length: 1 + random.upTo(4) }, () => random.pick(wanted)!));
  return [...picked].flatMap((shelf) => {
    const most = shelf.good.price < 500 ? 6 : shelf.good.price < 2000 ? 3 : 1;
    // With an empty shelf the quantity is 0 and the item is left out. The cart may thus end up
    // empty, and `sell` then makes no sale. The running stock goes down here, so later carts can't
    // take the same goods.
    const quantity = Math.min(1 + random.upTo(most), shelf.stock);
    shelf.stock -= quantity;
    return quantity > 0 ? [{ article: shelf.article, quantity }] : [];
  });
}

/** By phone to the franc, or with the next round note. */
function pay(random: Random, total: number): Encaissement[] {
  if (random.chance(0.25)) return [{ amount: total, method: 'MOBILE_MONEY' }];
  const note = random.pick([500, 1000, 2000, 5000])!;
  // A total of 1150 with notes of 500 gives 1500, with a note of 2000 gives 2000; the other half
  // of the cash sales is paid exactly.
  return [{ amount: random.chance(0.5) ? total : Math.ceil(total / note) * note, method: 'CASH' }];
}

/**
 * Nothing at first, or at most half in steps of 500: a total of 2700 gives 1000.
 */
const payInPart = (random: Random, total: number): Encaissement[] =>
  random.chance(0.5) ? [] : [{ amount: Math.floor(total / 1000) * 500, method: 'CASH' }];

/** What the phone would push, without the way over the network. */
async function readRecords(): Promise<[EntityType, StoredRecord][]> {
  const phone = await getDatabase();
  // A record that was queued several times comes once, at the place of its first entry.
  const queued = await phone.all<{ business_id: string; entity_type: EntityType; entity_id: string }>(
    'SELECT business_id, entity_type, entity_id FROM sync_queue GROUP BY entity_type, entity_id ORDER BY MIN(rowid)',
  );
  const records: [EntityType, StoredRecord][] = [];
  for (const { business_id: ownerId, entity_type: type, entity_id: id } of queued) {
    const row = (await getEntityRow(phone, type, id)) as RecordRow | null;
    // The row is read as it is now, not as it was when queued; one that no longer exists is left
    // out.
    if (row) records.push([type, { ownerId, row }]);
  }
  return records;
}
