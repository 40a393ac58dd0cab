import type { SqlValue } from '@/db/connection';
import type { FavoriteRow, SyncQueueRow } from '@/db/rows';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import type { Columns } from '@/db/writeRow';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { listFavorites } from '../../local-service/network/favorites';
import { findRecord } from '../../local-service/records';
import { AREAS } from './areas';
import type { Shop } from './days';
import type { Phone } from './phone';
import { type Records, rowsIn, serverRecords } from './serverRecords';

/** What is wrong with the shop's records, in words; nothing when both phones and the service agree. */
export function findFaults(shop: Shop): string[] {
  const server = serverRecords(shop);
  const elsewhere = recordsOfNeighbours(shop);
  return [
    ...shop.phones.flatMap((phone) => [
      ...unsent(phone),
      ...lost(phone, server, elsewhere),
      ...differences(phone, server, elsewhere),
    ]),
    ...differentHearts(shop, server),
    ...differentPeople(shop),
    ...repeatedNumbers(server),
    ...AREAS.flatMap((area) => area.findFaults?.(server, shop.service.db) ?? []),
  ];
}

const tableRows = <Row>(phone: Phone, table: string): Row[] =>
  phone.files.get('sorimo.db')!.prepare(`SELECT * FROM ${table}`).all() as Row[];

const unsent = (phone: Phone): string[] =>
  tableRows<Columns>(phone, 'sync_queue')
    .filter((entry) => entry.sync_status !== 'COMPLETED')
    .map((entry) => `${phone.name} did not send ${entry.entity_type}: ${entry.error_message}`);

const recordsOfNeighbours = ({ service, businessId }: Shop): Set<SqlValue> =>
  new Set(
    service.db.prepare('SELECT id FROM records WHERE owner_id <> ?').pluck().all(businessId) as string[],
  );

/** What a phone recorded is on the service, whoever has used the phone since. */
const lost = (phone: Phone, server: Records, elsewhere: Set<SqlValue>): string[] =>
  tableRows<SyncQueueRow>(phone, 'sync_queue')
    .filter(({ entity_type: type, entity_id: id }) => {
      const records = server.get(type as EntityType);
      return (
        !PERSONAL.includes(type as EntityType) &&
        !elsewhere.has(id) &&
        !records?.some((row) => row.id === id) &&
        !AREAS.some((area) => area.wasDropped?.(type as EntityType, id, server))
      );
    })
    .map((entry) => `${phone.name} lost ${entry.entity_type} ${entry.entity_id}`);

/** With the right that shows the records of other people. */
const SHOWN_BY = AREAS.flatMap(
  ({ shownBy = {} }) => Object.entries(shownBy) as [EntityType, PermissionCode][],
);

/** The phone of a seller holds what the rights show, and the seller's own work. */
export function findWrongSights(phone: Phone, shop: Shop, userId: string, rights: string[]): string[] {
  const server = serverRecords(shop);
  return SHOWN_BY.flatMap(([type, right]) => {
    const here = new Map(tableRows<Columns>(phone, ENTITY_TABLE_MAP[type]).map((row) => [row.id, row]));
    const wrong = rowsIn<Columns>(server, type).filter((row) => {
      // Who cancelled a sale that somebody else cancelled too is named as the phone has it, and as it had it before
      // that person's work was removed.
      if (!here.has(row.id!) && shop.phones.every((each) => hasAdded(each, row.id!))) return false;
      const { created_by_user_id: creator } = here.get(row.id!) ?? row;
      return here.has(row.id!) !== (rights.includes(right) || creator === userId);
    });
    return wrong.map(
      ({ id }) =>
        `${phone.name} ${here.has(id!) ? 'shows' : 'lacks'} ${type} ${id} for a seller with [${rights}]`,
    );
  });
}

const hasAdded = (phone: Phone, id: SqlValue): boolean =>
  phone.files
    .get('sorimo.db')!
    .prepare(`SELECT 1 FROM sync_queue WHERE entity_id = ? AND operation_type = 'CREATE'`)
    .get(id) !== undefined;

/** A phone keeps its own id for these. */
const KEYS: Partial<Record<EntityType, string>> = {
  BUSINESS_USER: 'user_id',
  BUSINESS_SETTINGS: 'business_id',
};

/** Records of people: the phone knows of others only what concerns the business. */
const PERSONAL: EntityType[] = ['USER', 'USER_DEVICE', 'FAVORITE'];

/** What a phone observes depends on when it looked. */
const OF_ITS_MOMENT: EntityType[] = ['ECONOMIC_OBSERVATION'];

function differences(phone: Phone, server: Records, elsewhere: Set<SqlValue>): string[] {
  const types = (Object.keys(ENTITY_TABLE_MAP) as EntityType[]).filter(
    (type) => ![...PERSONAL, ...OF_ITS_MOMENT].includes(type),
  );
  return types.flatMap((type) => {
    const key = KEYS[type] ?? 'id';
    const byKey = (rows: Columns[]) => new Map(rows.map((row) => [row[key], row]));
    const here = byKey(
      tableRows<Columns>(phone, ENTITY_TABLE_MAP[type]).filter(
        (row) => row.business_id !== null && !elsewhere.has(row.id!) && !elsewhere.has(row.business_id!),
      ),
    );
    const there = byKey(server.get(type) ?? []);
    // Of a supplier the phone knows only what anybody may see.
    if (type === 'BUSINESS') for (const id of here.keys()) if (!there.has(id)) here.delete(id);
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

/** What the owner has marked on any phone is what the service lists as favourites, each thing once. */
function differentHearts({ service, phones, businessId }: Shop, server: Records): string[] {
  const business = rowsIn<Columns>(server, 'BUSINESS').find(({ id }) => id === businessId);
  const ownerId = business!.owner_user_id!;
  const { businesses, articles } = listFavorites(service.db, String(ownerId), service.address);
  const there = [...businesses, ...articles]
    .map(({ id }) => id)
    .sort()
    .join(', ');
  const marksOn = (phone: Phone) =>
    tableRows<FavoriteRow>(phone, 'favorites')
      .filter((row) => row.owner_id === ownerId && row.status === 'ACTIVE')
      .map((row) => row.entity_id)
      .sort()
      .join(', ');
  return phones
    .map((phone) => ({ phone, here: marksOn(phone) }))
    .filter(({ here }) => here !== there)
    .map(({ phone, here }) => `${phone.name} has the hearts [${here}], the service [${there}]`);
}

/** What people tell of themselves. */
const TOLD = ['first_name', 'last_name', 'city', 'photo_uri', 'preferred_language'];

/** Everybody who works here has the same name and place on each phone and on the service. */
const differentPeople = ({ service, phones, sellers, businessId }: Shop): string[] =>
  phones.flatMap((phone) => {
    const here = new Map(tableRows<Columns>(phone, 'users').map((row) => [row.id, row]));
    const ownerId = findRecord(service.db, 'BUSINESS', businessId)!.row.owner_user_id;
    return [ownerId, ...sellers.map(({ userId }) => userId)].flatMap((id) => {
      const there = findRecord(service.db, 'USER', id)!.row as unknown as Columns;
      return TOLD.filter((column) => (here.get(id)?.[column] ?? null) !== (there[column] ?? null)).map(
        (column) =>
          `${phone.name}, USER ${id}: ${column} ${here.get(id)?.[column]} here, ${there[column]} there`,
      );
    });
  });

const repeatedNumbers = (server: Records): string[] =>
  AREAS.flatMap(({ numbers = {} }) => Object.entries(numbers)).flatMap(([type, column]) => {
    const numbers = (server.get(type as EntityType) ?? []).map((row) => row[column]);
    return numbers
      .filter((number, index) => numbers.indexOf(number) !== index)
      .map((number) => `${number} was given twice`);
  });
