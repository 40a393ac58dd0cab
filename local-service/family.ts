import type { ServiceDatabase } from './database';
import type { Paths } from './paths';

/** What a start of the service may set. */
export interface ServiceSettings {
  /** The one-time code that every phone number gets; a random one when absent. */
  code?: string;
  /** Stands in for the message with the code. */
  sendCode: (phoneNumber: string, code: string) => void;
  /** Who may run the referral simulation; nobody when absent. */
  administrator?: Administrator;
}

export interface Administrator {
  username: string;
  password: string;
  /** The code of the simulator, six digits at most. */
  pin: string;
  /** Gets a one-time code at each sign-in; none is asked for when absent. */
  phoneNumber?: string;
}

/** One area of the service: a folder with its paths, its rules and its demo data. */
export interface Family {
  /** Its own tables, beside the records that phones send. */
  createTables?: (db: ServiceDatabase) => void;
  addPaths?: (paths: Paths, db: ServiceDatabase, settings: ServiceSettings) => void;
  /** What `npm start -- --demo` and `npm run screens` find beside the records of the demo shop. */
  addDemo?: (db: ServiceDatabase, shop: DemoShop) => void;
  /** What people and firms around the demo shop do by themselves, every other second. */
  playDemo?: (db: ServiceDatabase) => void;
}

export interface DemoShop {
  businessId: string;
  /** The owner. */
  userId: string;
  sellerId: string;
}
