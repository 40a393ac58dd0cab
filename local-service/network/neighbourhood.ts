/*
 * Fills a database with the businesses of NEIGHBOURS: an account, a business, its owner's
 * membership, its goods and, where they are counted, their first stock. Ids are derived from
 * names, so other code can work out the id of a neighbour without a lookup. A neighbour whose
 * phone number already has an account is skipped, which is why it can run again on the same
 * database.
 */
import { idFor } from '@/db/ids';
import { createAccount, findAccount } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import { type RecordRow, saveRecord } from '../records';
import { NEIGHBOURS, type Neighbour } from './neighbours';

/** Where the demo shop stands, with most of the neighbours around it. */
export const DEMO_PLACE = { latitude: 6.1955, longitude: 1.163 };

/**
 * A degree of latitude has about this length everywhere; one of longitude shrinks with the cosine
 * of the latitude, which placeOf takes into account.
 */
const KM_PER_DEGREE = 111.2;
/**
 * One fixed moment for all times in the rows, so that they don't depend on the day of the run.
 */
const OPENED_AT = '2026-02-03T08:00:00.000Z';

/** The id of a neighbour, or of one of its goods: the same in each run. */
export const neighbourId = (name: string, good = ''): string => idFor('neighbour', name, good);

/** About ten businesses and their goods, stored as the records that their phones would have sent. */
export function addNeighbourhood(db: ServiceDatabase): void {
  for (const neighbour of NEIGHBOURS) {
    // A known neighbour is passed over whole: goods added to its entry later don't reach a
    // database that has it.
    if (!findAccount(db, 'phone_number', neighbour.owner[2])) addNeighbour(db, neighbour);
  }
}

function addNeighbour(db: ServiceDatabase, neighbour: Neighbour): void {
  const [firstName, lastName, phoneNumber] = neighbour.owner;
  const { user_id: ownerId } = createAccount(db, { firstName, lastName, phoneNumber });
  const businessId = neighbourId(neighbour.name);
  const times = { created_at: OPENED_AT, updated_at: OPENED_AT };
  // The business owns each of these records, its own included, not the person's account. The times
  // are spread last and win over any in the row.
  const save = (type: 'BUSINESS' | 'BUSINESS_USER' | 'ARTICLE' | 'STOCK_MOVEMENT', row: RecordRow) =>
    saveRecord(db, type, { ownerId: businessId, row: { ...row, ...times } });

  save('BUSINESS', {
    id: businessId,
    owner_user_id: ownerId,
    business_name: neighbour.name,
    business_type: neighbour.type,
    activity_specialty: neighbour.specialty,
    default_currency: 'XOF',
    phone_number: phoneNumber,
    ...placeOf(neighbour),
    opening_time: neighbour.hours?.[0] ?? null,
    closing_time: neighbour.hours?.[1] ?? null,
    open_days: neighbour.hours ? 'MON,TUE,WED,THU,FRI,SAT,SUN' : null,
    timezone_offset_minutes: 0,
    boutique_active: neighbour.slug ? 1 : 0,
    boutique_slug: neighbour.slug ?? null,
    certification_status: neighbour.certified ? 'CERTIFIED' : 'NONE',
    status: 'ACTIVE',
  });
  save('BUSINESS_USER', {
    id: neighbourId(neighbour.name, 'owner'),
    business_id: businessId,
    user_id: ownerId,
    role: 'OWNER',
    status: 'ACTIVE',
  });
  for (const [name, price, stock] of neighbour.goods) {
    const articleId = neighbourId(neighbour.name, name);
    save('ARTICLE', {
      id: articleId,
      business_id: businessId,
      article_type: neighbour.type === 'Services' ? 'SERVICE' : 'PRODUCT',
      name,
      selling_price: price,
      unit_of_measure: 'Unité',
      boutique_visible: 1,
      status: 'ACTIVE',
      created_by_user_id: ownerId,
    });
    // Uncounted goods get no movement, but a stock of 0 does, as only undefined is skipped.
    if (stock === undefined) continue;
    save('STOCK_MOVEMENT', {
      id: neighbourId(neighbour.name, `${name}, counted`),
      business_id: businessId,
      article_id: articleId,
      movement_date: OPENED_AT,
      movement_type: 'INITIAL_STOCK',
      direction: 'IN',
      quantity: stock,
      source_entity_type: 'ARTICLE',
      source_entity_id: articleId,
      movement_status: 'ACTIVE',
      created_by_user_id: ownerId,
    });
  }
}

function placeOf({ place, north, east }: Neighbour): Record<string, unknown> {
  // A place wins: north and east are then ignored.
  if (place) {
    const [city, country, latitude, longitude] = place;
    return { city, country_code: country, latitude, longitude };
  }
  const { latitude, longitude } = DEMO_PLACE;
  // North 1.2 and east 0.6 land at about 6.2063, 1.1684. From 30 km north on, the town is Tsévié.
  return {
    city: north < 30 ? 'Lomé' : 'Tsévié',
    country_code: 'TG',
    latitude: latitude + north / KM_PER_DEGREE,
    longitude: longitude + east / (KM_PER_DEGREE * Math.cos((latitude * Math.PI) / 180)),
  };
}
