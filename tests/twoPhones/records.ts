import type { FinancialMovementRow, SalePaymentRow, SaleRow } from '@/db/rows';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import type { Columns } from '@/db/writeRow';
import type { Shop } from './days';
import type { Phone } from './phone';

/** What is wrong with the shop's records, in words; nothing when both phones and the service agree. */
export function findFaults(shop: Shop): string[] {
  const server = serverRecords(shop);
  return [
    ...shop.phones.flatMap((phone) => [...unsent(phone), ...differences(phone, server)]),
    ...repeatedNumbers(server),
    ...ledgerFaults(server),
  ];
}

type Records = Map<EntityType, Columns[]>;

function serverRecords({ service, businessId }: Shop): Records {
  const records: Records = new Map();
  const rows = service.db
    .prepare<string[], { type: EntityType; body: string }>(
      'SELECT type, body FROM records WHERE owner_id = ?',
    )
    .all(businessId);
  for (const { type, body } of rows) records.set(type, [...(records.get(type) ?? []), JSON.parse(body)]);
  return records;
}

const tableRows = <Row>(phone: Phone, table: string): Row[] =>
  phone.files.get('sorimo.db')!.prepare(`SELECT * FROM ${table}`).all() as Row[];

const unsent = (phone: Phone): string[] =>
  tableRows<Columns>(phone, 'sync_queue')
    .filter((entry) => entry.sync_status !== 'COMPLETED')
    .map((entry) => `${phone.name} did not send ${entry.entity_type}: ${entry.error_message}`);

/** A phone keeps its own id for these. */
const KEYS: Partial<Record<EntityType, string>> = {
  BUSINESS_USER: 'user_id',
  BUSINESS_SETTINGS: 'business_id',
};

/** Records of people: the phone knows of others only what concerns the business. */
const PERSONAL: EntityType[] = ['USER', 'USER_DEVICE', 'FAVORITE'];

function differences(phone: Phone, server: Records): string[] {
  const types = (Object.keys(ENTITY_TABLE_MAP) as EntityType[]).filter((type) => !PERSONAL.includes(type));
  return types.flatMap((type) => {
    const key = KEYS[type] ?? 'id';
    const byKey = (rows: Columns[]) => new Map(rows.map((row) => [row[key], row]));
    const here = byKey(
      tableRows<Columns>(phone, ENTITY_TABLE_MAP[type]).filter((row) => row.business_id !== null),
    );
    const there = byKey(server.get(type) ?? []);
    return [...new Set([...here.keys(), ...there.keys()])].flatMap((id) => {
      const difference = compare(here.get(id), there.get(id), key);
      return difference ? [`${phone.name}, ${type} ${id}: ${difference}`] : [];
    });
  });
}

function compare(here: Columns | undefined, there: Columns | undefined, key: string): string | null {
  if (!here) return 'only on the service';
  if (!there) return 'only on the phone';
  const columns = Object.keys(here).filter((name) => name in there && (name !== 'id' || key === 'id'));
  const different = columns.filter((name) => here[name] !== there[name]);
  return different.map((name) => `${name} ${here[name]} here, ${there[name]} there`).join(', ') || null;
}

const NUMBERS: Partial<Record<EntityType, string>> = {
  SALE: 'sale_number',
  RECEIPT: 'receipt_number',
  CUSTOMER: 'customer_reference',
};

const repeatedNumbers = (server: Records): string[] =>
  Object.entries(NUMBERS).flatMap(([type, column]) => {
    const numbers = (server.get(type as EntityType) ?? []).map((row) => row[column]);
    return numbers
      .filter((number, index) => numbers.indexOf(number) !== index)
      .map((number) => `${number} was given twice`);
  });

/** The money ledger holds what was paid for the sales that stand. */
function ledgerFaults(server: Records): string[] {
  const rows = <Row>(type: EntityType) => (server.get(type) ?? []) as unknown as Row[];
  const standing = new Set(
    rows<SaleRow>('SALE')
      .filter((sale) => sale.sale_status === 'ACTIVE')
      .map((sale) => sale.id),
  );
  const paid = rows<SalePaymentRow>('SALE_PAYMENT')
    .filter((payment) => standing.has(payment.sale_id))
    .reduce((sum, payment) => sum + payment.amount, 0);
  const ledger = rows<FinancialMovementRow>('FINANCIAL_MOVEMENT').reduce(
    (sum, { direction, amount }) => sum + (direction === 'IN' ? amount : -amount),
    0,
  );
  return ledger === paid ? [] : [`the ledger holds ${ledger}, the sales ${paid}`];
}
