import type {
  ChangeDueRow,
  ChangeReturnRow,
  CustomerDebtRow,
  FinancialMovementRow,
  SaleItemRow,
  SalePaymentRow,
  StockMovementRow,
  SyncQueueRow,
} from '@/db/rows';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import type { Columns } from '@/db/writeRow';
import type { Shop } from './days';
import { owedFaults } from './owed';
import type { Phone } from './phone';
import { cancelledSales, type Records, rowsIn, serverRecords } from './serverRecords';

/** What is wrong with the shop's records, in words; nothing when both phones and the service agree. */
export function findFaults(shop: Shop): string[] {
  const server = serverRecords(shop);
  return [
    ...shop.phones.flatMap((phone) => [
      ...unsent(phone),
      ...lost(phone, server),
      ...differences(phone, server),
    ]),
    ...repeatedNumbers(server),
    ...ledgerFaults(server),
    ...cancellationFaults(server),
    ...countedTwice(server),
    ...owedFaults(server),
  ];
}

const tableRows = <Row>(phone: Phone, table: string): Row[] =>
  phone.files.get('sorimo.db')!.prepare(`SELECT * FROM ${table}`).all() as Row[];

const unsent = (phone: Phone): string[] =>
  tableRows<Columns>(phone, 'sync_queue')
    .filter((entry) => entry.sync_status !== 'COMPLETED')
    .map((entry) => `${phone.name} did not send ${entry.entity_type}: ${entry.error_message}`);

/** What a phone recorded is on the service, whoever has used the phone since. */
const lost = (phone: Phone, server: Records): string[] =>
  tableRows<SyncQueueRow>(phone, 'sync_queue')
    .filter(({ entity_type: type, entity_id: id }) => {
      const records = server.get(type as EntityType);
      return !PERSONAL.includes(type as EntityType) && !records?.some((row) => row.id === id);
    })
    .map((entry) => `${phone.name} lost ${entry.entity_type} ${entry.entity_id}`);

/** The right that shows the records of other people. */
const SHOWN_BY: Partial<Record<EntityType, string>> = {
  CUSTOMER: 'CLIENTS_VOIR_TOUS',
  SALE: 'TRANSACTIONS_VOIR_TOUTES',
  FINANCIAL_MOVEMENT: 'TRANSACTIONS_VOIR_TOUTES',
  RECEIPT: 'TRANSACTIONS_VOIR_TOUTES',
};

/** The phone of a seller holds what the rights show, and the seller's own work. */
export function findWrongSights(phone: Phone, shop: Shop, userId: string, rights: string[]): string[] {
  const server = serverRecords(shop);
  return (Object.keys(SHOWN_BY) as EntityType[]).flatMap((type) => {
    const here = new Map(tableRows<Columns>(phone, ENTITY_TABLE_MAP[type]).map((row) => [row.id, row]));
    const wrong = rowsIn<Columns>(server, type).filter((row) => {
      // Who cancelled a sale that somebody else cancelled too is named as the phone has it.
      const { created_by_user_id: creator } = here.get(row.id!) ?? row;
      return here.has(row.id!) !== (rights.includes(SHOWN_BY[type]!) || creator === userId);
    });
    return wrong.map(
      ({ id }) =>
        `${phone.name} ${here.has(id!) ? 'shows' : 'lacks'} ${type} ${id} for a seller with [${rights}]`,
    );
  });
}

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

/** Two phones that cancel one sale write the same reversals; each keeps who did it there, and when. */
const WHO_AND_WHEN = ['created_by_user_id', 'created_at', 'movement_date'];

function compare(here: Columns | undefined, there: Columns | undefined, key: string): string | null {
  if (!here) return 'only on the service';
  if (!there) return 'only on the phone';
  // A sign-in copies the membership and gives it a time of its own.
  const ignored = key === 'id' ? [] : ['id', 'updated_at'];
  if (!('updated_at' in here)) ignored.push(...WHO_AND_WHEN);
  const columns = Object.keys(here).filter((name) => name in there && !ignored.includes(name));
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

/** Each payment, excess and return is in the money ledger once, and once more in reverse when its sale was cancelled. */
function ledgerFaults(server: Records): string[] {
  const cancelled = cancelledSales(server);
  const dues = rowsIn<ChangeDueRow>(server, 'CHANGE_DUE');
  const onCredit = new Set(rowsIn<CustomerDebtRow>(server, 'CUSTOMER_DEBT').map((debt) => debt.sale_id));
  const moved = new Map<string, string[]>();
  for (const movement of rowsIn<FinancialMovementRow>(server, 'FINANCIAL_MOVEMENT')) {
    const id = movement.source_entity_id;
    moved.set(id, [...(moved.get(id) ?? []), `${movement.direction} ${movement.amount}`].sort());
  }
  return [
    ...rowsIn<SalePaymentRow>(server, 'SALE_PAYMENT').map((payment) => ({ ...payment, direction: 'IN' })),
    ...dues
      .filter((due) => onCredit.has(due.sale_id))
      .map((due) => ({ ...due, amount: due.amount_due, direction: 'IN' })),
    ...rowsIn<ChangeReturnRow>(server, 'CHANGE_RETURN').map((given) => ({
      ...given,
      sale_id: dues.find((due) => due.id === given.change_due_id)!.sale_id,
      direction: 'OUT',
    })),
  ].flatMap(({ id, sale_id, amount, direction }) => {
    const expected = cancelled.has(sale_id) ? `IN ${amount}, OUT ${amount}` : `${direction} ${amount}`;
    const found = moved.get(id)?.join(', ');
    return found === expected ? [] : [`${id} of sale ${sale_id} moved ${found}, not ${expected}`];
  });
}

/** Two phones that put a product under stock control with the same quantity have counted the same shelf. */
function countedTwice(server: Records): string[] {
  const counts = rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT')
    .filter((movement) => movement.movement_type === 'INITIAL_STOCK')
    .map((movement) => `${movement.quantity} of article ${movement.article_id}`);
  return counts
    .filter((count, index) => counts.indexOf(count) !== index)
    .map((count) => `${count} were counted twice`);
}

/** A cancelled sale gives back what it took from the shelf. */
function cancellationFaults(server: Records): string[] {
  const cancelled = cancelledSales(server);
  const movements = rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT');
  const typesOf = (itemId: string) =>
    movements
      .filter((movement) => movement.source_entity_id === itemId)
      .map((movement) => movement.movement_type);
  const notGivenBack = rowsIn<SaleItemRow>(server, 'SALE_ITEM').filter(
    (item) => cancelled.has(item.sale_id) && typesOf(item.id).length === 1,
  );
  return notGivenBack.map((item) => `line ${item.id} of a cancelled sale still lacks in the stock`);
}
