import { getDatabase, type Tx } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import { nextReadableNumber } from '@/db/readableNumbers';
import type { CustomerRow } from '@/db/rows';
import { addRecord, changeRecord } from '@/db/syncedRecords';
import { logAction } from '@/services/accounts/auditLog';
import { spellingsOf } from '@/services/phoneNumbers';
import { matches, matchesPhone } from '@/services/search';
import { OPEN_CHANGE_DUES, OPEN_DEBTS } from './owed';

export interface CustomerWithStats extends CustomerRow {
  totalPurchasesCount: number;
  totalPurchasesAmount: number;
  currentDebt: number;
  currentChangeDue: number;
  lastPurchaseDate: string | null;
}

export interface CustomerPurchase {
  saleId: string;
  saleDate: string;
  articlesSummary: string;
  totalAmount: number;
}

export interface CustomerEngagement {
  type: 'DEBT' | 'CHANGE_DUE';
  id: string;
  remainingAmount: number;
  createdAt: string;
}

export interface NewCustomer {
  businessId: string;
  fullName: string;
  phoneNumber?: string | null;
  createdByUserId: string;
}

const SEARCH_LIMIT = 20;

export async function createCustomer(input: NewCustomer): Promise<CustomerRow> {
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const now = nowISO();
    const customer: CustomerRow = {
      id: generateId(),
      customer_reference: await nextReadableNumber(tx, input.businessId, 'CLI', 'customers'),
      business_id: input.businessId,
      full_name: input.fullName,
      phone_number: input.phoneNumber ?? null,
      status: 'ACTIVE',
      created_by_user_id: input.createdByUserId,
      created_at: now,
      updated_at: now,
    };
    await addRecord(tx, customer.business_id, 'CUSTOMER', customer);
    await logAction(tx, {
      businessId: customer.business_id,
      userId: customer.created_by_user_id,
      entityType: 'CUSTOMER',
      entityId: customer.id,
      actionType: 'CREATE',
      newData: customer,
    });
    return customer;
  });
}

export async function updateCustomer(
  customerId: string,
  changes: { fullName: string; phoneNumber?: string | null },
  userId: string,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const stored = await findCustomer(tx, customerId);
    if (!stored) throw new Error('Client introuvable.');
    const written = {
      full_name: changes.fullName,
      phone_number: changes.phoneNumber ?? null,
      updated_at: nowISO(),
    };
    await changeRecord(tx, stored.business_id, 'CUSTOMER', customerId, written);
    await logAction(tx, {
      businessId: stored.business_id,
      userId,
      entityType: 'CUSTOMER',
      entityId: customerId,
      actionType: 'UPDATE',
      previousData: stored,
      newData: { ...stored, ...written },
    });
  });
}

const findCustomer = (tx: Tx, customerId: string): Promise<CustomerRow | null> =>
  tx.first<CustomerRow>('SELECT * FROM customers WHERE id = ?', [customerId]);

export const getCustomerById = async (customerId: string): Promise<CustomerRow | null> =>
  findCustomer(await getDatabase(), customerId);

/** The customer with this number, as the phone field gives it, however it was written then. */
export async function findCustomerByPhone(
  businessId: string,
  phoneNumber: string,
): Promise<CustomerRow | null> {
  const db = await getDatabase();
  return db.first<CustomerRow>(
    `SELECT customers.* FROM json_each(?) spelling JOIN customers ON phone_number = spelling.value
     WHERE business_id = ? AND status = 'ACTIVE' ORDER BY spelling.key LIMIT 1`,
    [JSON.stringify(spellingsOf(phoneNumber)), businessId],
  );
}

/** The first customers by name whose name or number contains the text. */
export async function searchCustomers(businessId: string, text: string): Promise<CustomerRow[]> {
  if (text.trim() === '') return [];
  const db = await getDatabase();
  const customers = await db.all<CustomerRow>(
    `SELECT * FROM customers WHERE business_id = ? AND status = 'ACTIVE' ORDER BY full_name`,
    [businessId],
  );
  return customers
    .filter(({ full_name, phone_number }) => matches(full_name, text) || matchesPhone(phone_number, text))
    .slice(0, SEARCH_LIMIT);
}

/** Every customer with purchases and open amounts, the latest buyer first. */
export async function getCustomersWithStats(businessId: string): Promise<CustomerWithStats[]> {
  const db = await getDatabase();
  const customers = await db.all<CustomerRow>(
    `SELECT * FROM customers WHERE business_id = ? AND status = 'ACTIVE'`,
    [businessId],
  );
  const purchases = await db.all<{ customerId: string; count: number; amount: number; last: string }>(
    `SELECT customer_id AS customerId, COUNT(*) AS count, SUM(total_amount) AS amount, MAX(sale_date) AS last
     FROM sales WHERE business_id = ? AND sale_status = 'ACTIVE' AND customer_id IS NOT NULL GROUP BY customer_id`,
    [businessId],
  );
  const debts = await sumByCustomer(db, businessId, OPEN_DEBTS);
  const changeDues = await sumByCustomer(db, businessId, OPEN_CHANGE_DUES);
  const purchasesOf = new Map(purchases.map((purchase) => [purchase.customerId, purchase]));
  return customers
    .map((customer) => ({
      ...customer,
      totalPurchasesCount: purchasesOf.get(customer.id)?.count ?? 0,
      totalPurchasesAmount: purchasesOf.get(customer.id)?.amount ?? 0,
      currentDebt: debts.get(customer.id) ?? 0,
      currentChangeDue: changeDues.get(customer.id) ?? 0,
      lastPurchaseDate: purchasesOf.get(customer.id)?.last ?? null,
    }))
    .sort((a, b) => compareTexts(b.lastPurchaseDate ?? '', a.lastPurchaseDate ?? ''));
}

const compareTexts = (a: string, b: string): number => (a < b ? -1 : Number(a > b));

async function sumByCustomer(tx: Tx, businessId: string, openRows: string): Promise<Map<string, number>> {
  const rows = await tx.all<{ customerId: string; amount: number }>(
    `SELECT customer_id AS customerId, SUM(still_owed) AS amount
     FROM ${openRows} WHERE business_id = ? AND customer_id IS NOT NULL GROUP BY customer_id`,
    [businessId],
  );
  return new Map(rows.map((row) => [row.customerId, row.amount]));
}

/** The customer's sales that count, newest first. */
export async function getCustomerPurchases(customerId: string): Promise<CustomerPurchase[]> {
  const db = await getDatabase();
  const sales = await db.all<Omit<CustomerPurchase, 'articlesSummary'>>(
    `SELECT id AS saleId, sale_date AS saleDate, total_amount AS totalAmount
     FROM sales WHERE customer_id = ? AND sale_status = 'ACTIVE' ORDER BY sale_date DESC`,
    [customerId],
  );
  const lines = await db.all<{ saleId: string; name: string }>(
    `SELECT i.sale_id AS saleId, i.article_name AS name
     FROM sales s JOIN sale_items i ON i.sale_id = s.id
     WHERE s.customer_id = ? AND s.sale_status = 'ACTIVE' ORDER BY i.rowid`,
    [customerId],
  );
  const names = new Map<string, string[]>(sales.map((sale) => [sale.saleId, []]));
  for (const line of lines) names.get(line.saleId)?.push(line.name);
  return sales.map((sale) => ({ ...sale, articlesSummary: names.get(sale.saleId)!.join(', ') }));
}

/** What is open between the business and the customer: debts, then change due. */
export async function getCustomerEngagements(customerId: string): Promise<CustomerEngagement[]> {
  const db = await getDatabase();
  const debts = await db.all<CustomerEngagement>(
    `SELECT 'DEBT' AS type, id, still_owed AS remainingAmount, created_at AS createdAt
     FROM ${OPEN_DEBTS} WHERE customer_id = ?`,
    [customerId],
  );
  const changeDues = await db.all<CustomerEngagement>(
    `SELECT 'CHANGE_DUE' AS type, id, still_owed AS remainingAmount, created_at AS createdAt
     FROM ${OPEN_CHANGE_DUES} WHERE customer_id = ?`,
    [customerId],
  );
  return [...debts, ...changeDues];
}
