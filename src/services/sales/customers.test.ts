import type { Database } from '@/db/connection';
import { createArticle } from '@/services/catalogue/articles';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import {
  createCustomer,
  findCustomerByPhone,
  getCustomerById,
  getCustomerEngagements,
  getCustomerPurchases,
  getCustomersWithStats,
  searchCustomers,
  updateCustomer,
} from './customers';
import { cancelSale, createSale } from './sales';

let db: Database;
let shop: Shop;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
});

const add = (fullName: string, phoneNumber?: string) =>
  createCustomer({ businessId: shop.businessId, fullName, phoneNumber, createdByUserId: shop.userId });

test('customers are numbered, found by name and number, and edited', async () => {
  const kofi = await add('Kofi Mensah', '+2290112345678');
  const afi = await add('Afi');
  expect(kofi.customer_reference).toMatch(/^CLI-[0-9A-F]{4}-000001$/);
  expect(afi.customer_reference).toMatch(/-000002$/);
  const found = async (text: string) =>
    (await searchCustomers(shop.businessId, text)).map((customer) => customer.full_name);
  expect(await found(' fi ')).toEqual(['Afi', 'Kofi Mensah']);
  expect(await found('12 34')).toEqual(['Kofi Mensah']);
  expect(await found('  ')).toEqual([]);
  expect(await findCustomerByPhone(shop.businessId, '+2290112345678')).toMatchObject({ id: kofi.id });
  expect(await findCustomerByPhone(shop.businessId, '+22912345678')).toMatchObject({ id: kofi.id });
  expect(await findCustomerByPhone(shop.businessId, '0112345678')).toBeNull();
  const ama = await add('Ama', '+22912345678');
  expect(await findCustomerByPhone(shop.businessId, '+22912345678')).toMatchObject({ id: ama.id });

  await updateCustomer(kofi.id, { fullName: 'Kofi M.' }, shop.userId);
  expect(await getCustomerById(kofi.id)).toMatchObject({ full_name: 'Kofi M.', phone_number: null });
  await expect(updateCustomer('nobody', { fullName: '?' }, shop.userId)).rejects.toThrow(
    'Client introuvable.',
  );
});

test('a customer is written with its queue entry or not at all', async () => {
  const kofi = await add('Kofi');
  await db.exec(`CREATE TRIGGER full_phone BEFORE INSERT ON sync_queue WHEN new.entity_type = 'CUSTOMER'
    BEGIN SELECT RAISE(ABORT, 'database or disk is full'); END`);
  try {
    await expect(add('Afi')).rejects.toThrow('disk is full');
    await expect(updateCustomer(kofi.id, { fullName: 'Ama' }, shop.userId)).rejects.toThrow('disk is full');
  } finally {
    await db.exec('DROP TRIGGER full_phone');
  }
  expect(await db.all('SELECT full_name FROM customers')).toEqual([{ full_name: 'Kofi' }]);
  expect(await db.all(`SELECT id FROM audit_log WHERE entity_type = 'CUSTOMER'`)).toHaveLength(1);
});

test('figures count open amounts and sales that stand, the latest buyer first', async () => {
  const [never, early, late] = [await add('Never'), await add('Early'), await add('Late')];
  const article = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Savon',
    sellingPrice: 300,
  });
  const sell = async (customerId: string, received: number) => {
    await new Promise((resolve) => setTimeout(resolve, 2));
    return createSale({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      items: [{ article, quantity: 1 }],
      encaissements: [{ amount: received, method: 'CASH' }],
      customerId,
      changeHandling: 'TO_RETURN_LATER',
    });
  };
  await sell(early.id, 100);
  await sell(late.id, 500);
  const { sale } = await sell(early.id, 200);
  await cancelSale(sale.id, shop.userId);

  expect(await getCustomersWithStats(shop.businessId)).toMatchObject([
    { id: late.id, totalPurchasesCount: 1, totalPurchasesAmount: 300, currentDebt: 0, currentChangeDue: 200 },
    { id: early.id, totalPurchasesCount: 1, currentDebt: 200, currentChangeDue: 0 },
    { id: never.id, totalPurchasesCount: 0, totalPurchasesAmount: 0, lastPurchaseDate: null },
  ]);
  expect(await getCustomerPurchases(early.id)).toMatchObject([
    { articlesSummary: 'Savon', totalAmount: 300 },
  ]);
  expect(await getCustomerEngagements(early.id)).toMatchObject([{ type: 'DEBT', remainingAmount: 200 }]);
  expect(await getCustomerEngagements(late.id)).toMatchObject([{ type: 'CHANGE_DUE', remainingAmount: 200 }]);
});
