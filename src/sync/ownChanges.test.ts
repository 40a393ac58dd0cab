import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import type { OpportunityRow } from '@/db/rows';
import { changeRecord } from '@/db/syncedRecords';
import type { EntityType } from '@/db/syncQueue';
import { insertRow } from '@/db/writeRow';
import { createShop, emptyDatabase, type Shop } from '../../tests/support/database';
import { withScriptedServer } from '../../tests/support/scriptedServer';
import { noteSent } from './justSent';
import { pullFromServer } from './pull';

const server = withScriptedServer();

let now: number;
/** So many minutes from now. */
const at = (minutes: number): string => new Date(now + minutes * 60_000).toISOString();
const MILLISECOND = 1 / 60_000;

let db: Database;
let shop: Shop;
let offer: OpportunityRow;
beforeEach(async () => {
  now = Date.now();
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  offer = {
    ...{ id: 'offer', business_id: shop.businessId, type: 'EVENT', title: 'Foire', price_amount: 500 },
    ...{ action_type: 'CONTACTER', created_by_user_id: shop.userId, created_at: at(-500) },
    updated_at: at(-500),
  } as OpportunityRow;
  await insertRow(db, 'opportunities', { ...offer });
});

const change = (minutes: number, changes: Partial<OpportunityRow>) =>
  changeRecord(db, shop.businessId, 'OPPORTUNITY', 'offer', { ...changes, updated_at: at(minutes) });

async function send(minutes: number): Promise<void> {
  await db.run(`UPDATE sync_queue SET sync_status = 'COMPLETED', last_attempt_at = ?`, [at(minutes)]);
  if (minutes === 0)
    for (const { id } of await db.all<{ id: string }>('SELECT id FROM sync_queue')) noteSent(id);
}

const pullRecord = (type: EntityType, row: object) => {
  const body = { success: true, entities: { [type]: [row] }, serverTime: at(0) };
  server.answer = () => ({ body });
  return pullFromServer(shop.businessId);
};
const pull = (minutes: number, changes: Partial<OpportunityRow>) =>
  pullRecord('OPPORTUNITY', { ...offer, ...changes, updated_at: at(minutes) });

const MINE = { title: 'Marché' };

test.each<[string, () => Promise<unknown>, [title: string, price: number, waiting: number]]>([
  [
    'stays when another phone has changed another column',
    async () => {
      await change(-90, MINE);
      await pull(-60, { price_amount: 800 });
    },
    ['Marché', 800, 1],
  ],
  [
    'gives way to a later change of the same column',
    async () => {
      await change(-90, MINE);
      await pull(-60, { title: 'Braderie' });
    },
    ['Braderie', 500, 1],
  ],
  [
    'is no later for having been made anew',
    async () => {
      await change(-90, MINE);
      await pull(-60, { price_amount: 800 });
      await pull(-60 + MILLISECOND, { price_amount: 800, title: 'Braderie' });
    },
    ['Braderie', 800, 1],
  ],
  [
    'stays when the service has an earlier one of this phone',
    async () => {
      await change(-90, { title: 'Bazar' });
      await send(-80);
      await change(-70, MINE);
      await pull(-60, { title: 'Bazar', price_amount: 800 });
    },
    ['Marché', 800, 1],
  ],
  [
    'comes back when somebody sends the record at the same moment, without knowing of it',
    async () => {
      await change(-90, MINE);
      await send(0);
      await pull(-90, MINE);
      await pull(1, { price_amount: 800 });
    },
    ['Marché', 800, 1],
  ],
  [
    'comes back when a record written before it was sent is heard of much later',
    async () => {
      await change(-90, MINE);
      await send(-30);
      await pull(-31, { price_amount: 800 });
    },
    ['Marché', 800, 1],
  ],
  [
    'is taken back by whoever knew of it',
    async () => {
      await change(-90, MINE);
      await send(-30);
      await pull(-29, { price_amount: 800 });
    },
    ['Foire', 800, 0],
  ],
  [
    'comes back when a phone whose clock is ahead sends the record along with a change of its own',
    async () => {
      await change(-90, MINE);
      await send(-0.7);
      await pull(60, { price_amount: 800 });
    },
    ['Marché', 800, 1],
  ],
  [
    'is taken back by a phone whose clock is ahead, too',
    async () => {
      await change(-90, MINE);
      await send(-0.7);
      await pull(60, {});
    },
    ['Foire', 500, 0],
  ],
  [
    'comes back once: two phones would otherwise take turns for good',
    async () => {
      await change(-90, MINE);
      await send(0);
      await pull(1, {});
      await send(0);
      await pull(2, {});
    },
    ['Foire', 500, 0],
  ],
])('a change %s', async (_, happens, expected) => {
  await happens();
  const stored = (await db.first<OpportunityRow>('SELECT * FROM opportunities'))!;
  const waiting = await db.all(`SELECT id FROM sync_queue WHERE sync_status <> 'COMPLETED'`);
  expect([stored.title, stored.price_amount, waiting.length]).toEqual(expected);
});

test('what is left of a debt and its status are those of one phone', async () => {
  const debt = {
    id: 'debt',
    business_id: shop.businessId,
    customer_id: 'afi',
    sale_id: 'sale',
    original_amount: 500,
    remaining_amount: 400,
    debt_status: 'PARTIALLY_PAID',
    created_by_user_id: shop.userId,
    created_at: at(-500),
    updated_at: at(-500),
  };
  await pullRecord('CUSTOMER_DEBT', debt);
  const mine = { remaining_amount: 300, updated_at: at(-60) };
  await changeRecord(db, shop.businessId, 'CUSTOMER_DEBT', 'debt', mine);
  await pullRecord('CUSTOMER_DEBT', {
    ...debt,
    remaining_amount: 0,
    debt_status: 'PAID',
    updated_at: at(-90),
  });
  const stored = await db.first('SELECT remaining_amount, debt_status FROM customer_debts');
  expect(stored).toEqual({ remaining_amount: 300, debt_status: 'PARTIALLY_PAID' });
});

test('what the service leaves out of a newer row, as it never had it, still looks newer there', async () => {
  await change(-90, { description: 'Samedi' });
  const { description: _, ...without } = offer;
  await pullRecord('OPPORTUNITY', { ...without, price_amount: 800, updated_at: at(-60) });
  const row = await db.first<OpportunityRow>('SELECT * FROM opportunities');
  expect(row).toMatchObject({ description: 'Samedi', price_amount: 800 });
  expect(row!.updated_at > at(-60)).toBe(true);
});
