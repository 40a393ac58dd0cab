import { getDatabase } from '@/db/connection';
import { generateId } from '@/db/ids';
import { insertRow, updateRow } from '@/db/writeRow';
import { createArticle } from '@/services/catalogue/articles';
import { receiveRestock } from '@/services/catalogue/stock';
import { returnChange } from '@/services/sales/changeReturns';
import { createCustomer } from '@/services/sales/customers';
import { getOpenDebts, recordDebtPayment } from '@/services/sales/debts';
import { cancelSale, createSale, type SaleItemInput } from '@/services/sales/sales';
import { atTime } from '../../../local-service/demo/otherTime';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { getDashboardSummary, getStockAlerts } from './figures';

let shop: Shop;
let made: { businessId: string; createdByUserId: string };

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
  made = { businessId: shop.businessId, createdByUserId: shop.userId };
});

/** On the phone's own clock. */
const tuesday = (hours: number, minutes = 0) => new Date(2026, 5, 16, hours, minutes);
const monday = (hours: number, minutes = 0) => new Date(2026, 5, 15, hours, minutes);

const readAt = (time: Date) =>
  atTime(time, async () => ({
    today: await getDashboardSummary(shop.businessId, 'TODAY'),
    week: await getDashboardSummary(shop.businessId, 'WEEK'),
    month: await getDashboardSummary(shop.businessId, 'MONTH'),
  }));

test('sales, repayments, returned change and cancellations, before and after midnight', async () => {
  const article = await createArticle({
    ...made,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 10_000,
  });
  const customer = await createCustomer({ ...made, fullName: 'Kofi', phoneNumber: '+22890112233' });
  const sell = (amount: number, more: object = {}) =>
    createSale({
      ...made,
      items: [{ article, quantity: 1 }],
      customerId: customer.id,
      encaissements: [{ amount, method: 'CASH' }],
      ...more,
    });
  const paid = await atTime(monday(23, 50), () => sell(10_000));
  expect(await readAt(monday(23, 55))).toMatchObject({ today: { encaisse: 10_000 } });
  expect(await readAt(tuesday(0, 30))).toMatchObject({
    today: { encaisse: 0 },
    week: { encaisse: 10_000 },
    month: { encaisse: 10_000 },
  });

  await atTime(tuesday(9), () => sell(4000));
  await atTime(tuesday(10), () => sell(10_500, { changeHandling: 'TO_RETURN_LATER' }));
  const [debt] = await getOpenDebts(shop.businessId);
  await atTime(tuesday(11), () =>
    recordDebtPayment({
      debtId: debt!.id,
      amountReceived: 1000,
      paymentMethod: 'CASH',
      createdByUserId: shop.userId,
    }),
  );
  const db = await getDatabase();
  const due = (await db.first<{ id: string }>('SELECT id FROM change_dues'))!;
  await atTime(tuesday(12), () => returnChange(due.id, 200, shop.userId));
  const owed = { dettesEnCours: 5000, monnaiesEnCours: 300 };
  expect(await readAt(tuesday(13))).toMatchObject({
    today: { encaisse: 15_300, ...owed },
    week: { encaisse: 25_300, ...owed },
  });

  await atTime(tuesday(14), () => cancelSale(paid.sale.id, shop.userId));
  expect(await readAt(tuesday(15))).toMatchObject({
    today: { encaisse: 5300 },
    week: { encaisse: 15_300 },
  });
  // Seven days and thirty-one, each with today.
  expect(await readAt(new Date(2026, 5, 22))).toMatchObject({ week: { encaisse: 5300 } });
  expect(await readAt(new Date(2026, 6, 16))).toMatchObject({ month: { encaisse: 5300 } });
  expect(await readAt(new Date(2026, 6, 17))).toMatchObject({ month: { encaisse: 0 } });
});

test('expenses lower the cash only where the business wants it, and never what was paid online', async () => {
  const db = await getDatabase();
  const now = new Date().toISOString();
  for (const [amount, expense_status, network_order_id] of [
    [3000, 'ACTIVE', null],
    [9000, 'CANCELLED', null],
    [20_000, 'ACTIVE', generateId()],
  ] as const) {
    await insertRow(db, 'expenses', {
      id: generateId(),
      business_id: shop.businessId,
      expense_date: now,
      amount,
      description: 'Loyer',
      expense_status,
      network_order_id,
      created_by_user_id: shop.userId,
      created_at: now,
      updated_at: now,
    });
  }
  expect(await getDashboardSummary(shop.businessId, 'TODAY')).toMatchObject({
    encaisse: 0,
    depenses: 23_000,
  });
  await updateRow(db, 'businesses', shop.businessId, { link_expenses_to_cash: 1 });
  expect(await getDashboardSummary(shop.businessId, 'TODAY')).toMatchObject({ encaisse: -3000 });
});

test('alerts begin with what has run out, and leave out what nobody counts or sells', async () => {
  const db = await getDatabase();
  const add = async (name: string, initialStock: number | undefined, threshold: number | null) => {
    const article = await createArticle({
      ...made,
      articleType: 'PRODUCT',
      name,
      sellingPrice: 100,
      initialStock,
    });
    await updateRow(db, 'articles', article.id, { low_stock_threshold: threshold });
    return article;
  };
  const sell = (article: SaleItemInput['article'], quantity: number) =>
    createSale({
      ...made,
      items: [{ article, quantity }],
      encaissements: [{ amount: 100 * quantity, method: 'CASH' }],
    });
  await add('Assez', 6, 5);
  await add('Au seuil', 5, 5);
  await add('Sans seuil', 1, null);
  await sell(await add('Jamais compté', undefined, 5), 3);
  await updateRow(db, 'articles', (await add('Plus vendu', 1, 5)).id, { status: 'ARCHIVED' });
  await sell(await add('Vendu en trop', 1, null), 3);
  await sell(await add('Épuisé', 3, 2), 3);
  const restocked = await add('Réapprovisionné', 1, 3);
  await receiveRestock(restocked.id, 1, shop.userId);

  const alerts = await getStockAlerts(shop.businessId);
  expect(alerts.map((alert) => [alert.articleName, alert.currentStock, alert.isOutOfStock])).toEqual([
    ['Vendu en trop', -2, true],
    ['Épuisé', 0, true],
    ['Réapprovisionné', 2, false],
    ['Au seuil', 5, false],
  ]);
});
