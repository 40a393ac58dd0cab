import type { Random } from '../../local-service/seededRandom';
import type { App } from './phone';

/** Who does something, on which phone, for which business. */
export interface Actor {
  app: App;
  userId: string;
  businessId: string;
}

export type Deed = (actor: Actor, random: Random) => Promise<unknown>;

/** The deeds of one area by name, and how often they are done compared with the rest. */
export type Deeds = Record<string, [weight: number, Deed]>;

export const read = async <Row>({ app, businessId }: Actor, table: string, where = 'true'): Promise<Row[]> =>
  (await app.getDatabase()).all<Row>(
    `SELECT * FROM ${table} WHERE business_id = ? AND ${where} ORDER BY created_at, rowid`,
    [businessId],
  );
