/*
 * Runs the sales history queries on an emptied database with one shop and five sales of known age.
 * A table of filters checks the list and the count side by side, so that both agree on what a
 * filter finds, and a second test looks up receipts by number. Sales are told apart by their
 * article summaries, so the goods of each sale have to differ.
 */
import type { Database } from '@/db/connection';
import { insertRow } from '@/db/writeRow';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { addSale } from '../../../tests/support/sales';
import { createCustomer } from './customers';
import { countSales, getReceiptSourceId, getSalesHistory, type HistoryOptions } from './salesHistory';

let db: Database;
let shop: Shop;

const HOUR = 3_600_000;
/**
 * ISO strings in UTC sort as text in order of time, which the period filter's comparison with
 * `sale_date` relies on.
 */
const hoursAgo = (hours: number) => new Date(Date.now() - hours * HOUR).toISOString();

/**
 * The name doubles as the id, so the goods of a sale refer to the article rows inserted under the
 * same names.
 */
const article = (name: string) => ({ id: name, name, article_type: 'PRODUCT' as const });

/** Sales of an hour, 23 hours, 25 hours, 30 and 32 days ago; the second is Élodie's. */
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await db.transactionWithoutForeignKeys(async (tx) => {
    for (const name of ['Riz', 'Huile', 'Sucre', 'Sel']) {
      await insertRow(tx, 'articles', {
        ...article(name),
        business_id: shop.businessId,
        selling_price: 1,
        created_by_user_id: shop.userId,
        created_at: hoursAgo(0),
        updated_at: hoursAgo(0),
      });
    }
  });
  const goods = [['Riz', 'Huile', 'Sucre', 'Sel'], ['Riz', 'Huile'], ['Sel'], [], ['Riz']];
  // The ages straddle the limits of the periods: 23 and 25 hours lie on either side of the 24
  // hours of TODAY, 30 and 32 days on either side of the 31 of MONTH.
  for (const [index, hours] of [1, 23, 25, 30 * 24, 32 * 24].entries()) {
    await addSale(shop, goods[index]!.map(article), { date: hoursAgo(hours) });
  }
  const { id } = await createCustomer({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    fullName: 'Élodie',
  });
  await db.run(`UPDATE sales SET sale_number = 'V-2026-0A1B-00000' || rowid`);
  // The numbers end in the rowid, so this pattern picks the second sale alone.
  await db.run(`UPDATE sales SET customer_id = ? WHERE sale_number LIKE '%2'`, [id]);
});

const find = async (options?: HistoryOptions) =>
  (await getSalesHistory(shop.businessId, options)).map(({ articlesSummary }) => articlesSummary);

// A period is counted back from now, not from midnight. A percent sign finds nothing, because
// `instr` looks for it literally where LIKE would match every sale.
test.each<[HistoryOptions, string[]]>([
  [{}, ['Riz, Huile +2', 'Riz, Huile', 'Sel', '', 'Riz']],
  [{ limit: 2 }, ['Riz, Huile +2', 'Riz, Huile']],
  [{ period: 'TODAY' }, ['Riz, Huile +2', 'Riz, Huile']],
  [{ period: 'WEEK' }, ['Riz, Huile +2', 'Riz, Huile', 'Sel']],
  [{ period: 'MONTH' }, ['Riz, Huile +2', 'Riz, Huile', 'Sel', '']],
  [{ search: ' ÉLO ' }, ['Riz, Huile']],
  [{ search: 'v-2026-0a1b-000003' }, ['Sel']],
  [{ search: 'v-2026', period: 'TODAY', limit: 1 }, ['Riz, Huile +2']],
  [{ search: '%' }, []],
])('%j finds %j', async (options, expected) => {
  expect(await find(options)).toEqual(expected);
  const { limit, ...filter } = options;
  // The count knows no limit, so it can equal the length of the list only where the list wasn't
  // cut.
  if (!limit) expect(await countSales(shop.businessId, filter)).toBe(expected.length);
});

test('of a receipt number that occurs twice, the newest counts', async () => {
  // The newer receipt goes in first, so a lookup that took the row inserted last would return the
  // wrong source.
  for (const [id, generated_at] of [
    ['new', hoursAgo(1)],
    ['old', hoursAgo(2)],
  ] as const) {
    await db.transaction((tx) =>
      insertRow(tx, 'receipts', {
        id,
        business_id: shop.businessId,
        receipt_type: 'SALE',
        source_entity_id: `source of ${id}`,
        receipt_number: 'R-1',
        generated_at,
        created_by_user_id: shop.userId,
      }),
    );
  }
  expect(await getReceiptSourceId(shop.businessId, 'R-1')).toBe('source of new');
  expect(await getReceiptSourceId(shop.businessId, 'R-2')).toBeNull();
});
