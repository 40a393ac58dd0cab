import type { EntityType } from '@/db/syncQueue';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import type { ServiceDatabase } from '../../local-service/database';
import type { Random } from '../../local-service/seededRandom';
import type { App } from './app';
import type { Records } from './serverRecords';

/** Who does something, on which phone, for which business. */
export interface Actor {
  app: App;
  userId: string;
  businessId: string;
}

export type Deed = (actor: Actor, random: Random) => Promise<unknown>;

/** What one area brings to the days of the phones. */
export interface Area {
  /** What people do, how often compared with the rest, and the right without which no screen offers it. */
  deeds?: Record<string, [weight: number, Deed, right?: PermissionCode]>;
  /** What somebody does once all phones have sent and received, before their records are compared. */
  lastDeed?: Deed;
  /** What the service does now and then, whatever the phones know of it. */
  happens?: (db: ServiceDatabase, businessId: string, random: Random) => void;
  /** Records that a phone has rightly dropped before the service had them. */
  wasDropped?: (type: EntityType, id: string, server: Records) => boolean;
  /** What is wrong at the end, in words. */
  findFaults?: (server: Records, db: ServiceDatabase) => string[];
  /** Columns with numbers that are given once in a business. */
  numbers?: Partial<Record<EntityType, string>>;
  /** The right that shows a seller the records of other people; without one, everybody sees all of them. */
  shownBy?: Partial<Record<EntityType, PermissionCode>>;
}

export const read = async <Row>({ app, businessId }: Actor, table: string, where = 'true'): Promise<Row[]> =>
  (await app.getDatabase()).all<Row>(
    `SELECT * FROM ${table} WHERE business_id = ? AND ${where} ORDER BY created_at, rowid`,
    [businessId],
  );
