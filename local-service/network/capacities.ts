/*
 * Stores what people say they can do, and the publications that show it to others, in two tables.
 * A new capacity is DECLARED and a new publication is a DRAFT; moveCapacity and movePublication
 * take them further by asking nextState with a table of moves. Callers fetch a row first, with
 * openOwnCapacity where ownership counts, and hand it on: the functions that write are given no
 * asking user and so can't check one. Whether others see a capacity depends on its publications,
 * not on its own status.
 */
import { randomUUID } from 'node:crypto';
import type {
  Availability,
  CapabilityArticle,
  CapabilityStatus,
  EconomicCapability,
  EconomicPublication,
  PublicationStatus,
} from '@/api/capacities';
import type { ServiceDatabase } from '../database';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import { type Moves, nextState } from './moves';

/**
 * May run again on a filled database: IF NOT EXISTS leaves tables as they are, which also means
 * that a column added here doesn't reach a table that already exists. SQLite fills in number, and
 * the lists sort by it.
 */
export function createCapacityTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS capacities (
      number INTEGER PRIMARY KEY,
      id TEXT NOT NULL UNIQUE,
      owner_id TEXT NOT NULL,
      name TEXT NOT NULL,
      description TEXT,
      status TEXT NOT NULL,
      availability TEXT,
      article_ids TEXT NOT NULL
    );
    CREATE INDEX IF NOT EXISTS capacities_by_owner ON capacities (owner_id);
    CREATE TABLE IF NOT EXISTS publications (
      number INTEGER PRIMARY KEY,
      id TEXT NOT NULL UNIQUE,
      capacity_id TEXT NOT NULL,
      status TEXT NOT NULL
    );
    CREATE INDEX IF NOT EXISTS publications_by_capacity ON publications (capacity_id);
  `);
}

/** What a person can do for others. */
export interface Capacity {
  id: string;
  owner_id: string;
  name: string;
  description: string | null;
  status: CapabilityStatus;
  /**
   * Null at first: addCapacity doesn't set it.
   */
  availability: Availability | null;
  /** JSON. */
  article_ids: string;
}

/**
 * One capacity may have several, as capacity_id isn't unique.
 */
export interface Publication {
  id: string;
  capacity_id: string;
  status: PublicationStatus;
}

/**
 * Picks the fields one by one, so that owner_id and article_ids stay behind.
 */
export const toCapability = ({
  id,
  name,
  description,
  status,
  availability,
}: Capacity): EconomicCapability => ({ id, name, description, status, availability });

/**
 * Needs the capacity too, because the owner is stored there and not with the publication. The
 * caller sees to it that the two belong together.
 */
export function toPublication(
  { id, capacity_id: capacityId, status }: Publication,
  { owner_id: ownerIdentityId }: Capacity,
): EconomicPublication {
  return { id, capacityId, ownerIdentityId, status };
}

/** The name, as its owner has typed it. */
export function readName(name: unknown): string {
  // Blanks alone are no name. Blanks around one are dropped, so "  Couture " becomes "Couture".
  if (typeof name !== 'string' || !name.trim()) throw refuse(400, "Une capacité a besoin d'un nom.");
  return name.trim();
}

/**
 * Stores the name as it comes; readName is there to check it beforehand. The row is read back so
 * that the result also has the columns that the INSERT leaves out.
 */
export function addCapacity(
  db: ServiceDatabase,
  { ownerId, name, description }: { ownerId: string; name: string; description?: string },
): Capacity {
  const id = randomUUID();
  db.prepare(
    `INSERT INTO capacities (id, owner_id, name, description, status, article_ids)
     VALUES (?, ?, ?, ?, 'DECLARED', '[]')`,
  ).run(id, ownerId, name, description ?? null);
  return getCapacity(db, id);
}

export function getCapacity(db: ServiceDatabase, id: string): Capacity {
  const capacity = db.prepare<[string], Capacity>('SELECT * FROM capacities WHERE id = ?').get(id);
  if (!capacity) throw refuse(404, 'Capacité introuvable.');
  return capacity;
}

/**
 * An unknown id gives 404 from getCapacity before ownership is looked at; 403 means that the
 * capacity exists and belongs to somebody else.
 */
export function openOwnCapacity(db: ServiceDatabase, userId: string, id: string): Capacity {
  const capacity = getCapacity(db, id);
  if (capacity.owner_id !== userId) throw refuse(403, "Cette capacité est celle de quelqu'un d'autre.");
  return capacity;
}

/**
 * Lays the changes over the row that the caller holds and writes all five columns, changed or not.
 * The row must therefore be fresh: an old one would put old values back. The object passed in
 * stays as it was, so go on with the returned one.
 */
export function changeCapacity(
  db: ServiceDatabase,
  capacity: Capacity,
  changes: Partial<Omit<Capacity, 'id' | 'owner_id'>>,
): Capacity {
  const changed = { ...capacity, ...changes };
  db.prepare(
    `UPDATE capacities SET name = @name, description = @description, status = @status,
       availability = @availability, article_ids = @article_ids WHERE id = @id`,
  ).run(changed);
  return changed;
}

/**
 * Each key is a status to reach, and its list holds the statuses that lead there. Read the other
 * way round, a new capacity, which is DECLARED, could never move. An empty list means that no move
 * leads to that status.
 */
const CAPACITY_MOVES: Moves<CapabilityStatus> = {
  DECLARED: [],
  IN_PREPARATION: ['DECLARED'],
  AVAILABLE: ['DECLARED', 'IN_PREPARATION', 'TEMPORARILY_UNAVAILABLE'],
  TEMPORARILY_UNAVAILABLE: ['AVAILABLE'],
  SUSPENDED: [],
  ARCHIVED: [],
};

/**
 * The status is settled before the update runs, so a refusal in nextState leaves the row
 * untouched.
 */
export const moveCapacity = (db: ServiceDatabase, capacity: Capacity, wanted: unknown): Capacity =>
  changeCapacity(db, capacity, { status: nextState(CAPACITY_MOVES, capacity.status, wanted) });

export const listCapacities = (db: ServiceDatabase, ownerId: string): Capacity[] =>
  db.prepare<[string], Capacity>('SELECT * FROM capacities WHERE owner_id = ? ORDER BY number').all(ownerId);

/** What everybody may see of what somebody can do. */
export const listPublishedCapacities = (db: ServiceDatabase, ownerId: string): Capacity[] =>
  listCapacities(db, ownerId).filter((capacity) => isPublished(db, capacity));

/**
 * One PUBLISHED among several is enough; drafts and withdrawn ones beside it change nothing.
 */
export const isPublished = (db: ServiceDatabase, { id }: Capacity): boolean =>
  listPublications(db, id).some(({ status }) => status === 'PUBLISHED');

export const listCapacityArticles = (db: ServiceDatabase, { article_ids }: Capacity): CapabilityArticle[] =>
  (JSON.parse(article_ids) as string[]).flatMap((id) => {
    // An article that can't be found drops out of the list without an error. Name and price are
    // read from the record at each call, so they follow later changes of the article.
    const article = findRecord(db, 'ARTICLE', id)?.row;
    return article ? [{ id, name: article.name, selling_price: article.selling_price }] : [];
  });

/** Nobody takes the goods of another's shop for what they can do. */
export function setCapacityArticles(db: ServiceDatabase, capacity: Capacity, articleIds: unknown): void {
  if (!Array.isArray(articleIds)) throw refuse(400, 'Articles illisibles.');
  // Every article is checked before anything is written, so one bad id leaves the old list in
  // place. Ownership takes two steps: the article leads to its business, and the business to the
  // user who owns it.
  for (const id of articleIds) {
    const article = findRecord(db, 'ARTICLE', String(id));
    if (!article) throw refuse(404, "Un de ces articles n'est pas encore synchronisé.");
    const business = findRecord(db, 'BUSINESS', article.ownerId)?.row;
    if (business?.owner_user_id !== capacity.owner_id) {
      throw refuse(403, "Un de ces articles vient d'un commerce qui n'est pas le vôtre.");
    }
  }
  // Replaces the whole list, so an empty array clears it. The Set drops repeats and keeps the
  // order: a, b, a is stored as a, b.
  changeCapacity(db, capacity, { article_ids: JSON.stringify([...new Set(articleIds)]) });
}

/**
 * As a DRAFT it doesn't yet make the capacity visible; that takes a movePublication to PUBLISHED.
 */
export function addPublication(db: ServiceDatabase, { id: capacity_id }: Capacity): Publication {
  const publication: Publication = { id: randomUUID(), capacity_id, status: 'DRAFT' };
  db.prepare('INSERT INTO publications (id, capacity_id, status) VALUES (@id, @capacity_id, @status)').run(
    publication,
  );
  return publication;
}

export function getPublication(db: ServiceDatabase, id: string): Publication {
  const publication = db.prepare<[string], Publication>('SELECT * FROM publications WHERE id = ?').get(id);
  if (!publication) throw refuse(404, 'Publication introuvable.');
  return publication;
}

export const listPublications = (db: ServiceDatabase, capacityId: string): Publication[] =>
  db
    .prepare<[string], Publication>('SELECT * FROM publications WHERE capacity_id = ? ORDER BY number')
    .all(capacityId);

/**
 * Keyed by the status to reach, like CAPACITY_MOVES. PUBLISHED is reached from DRAFT alone, so a
 * withdrawn publication has to become a draft again first.
 */
const PUBLICATION_MOVES: Moves<PublicationStatus> = {
  DRAFT: ['WITHDRAWN'],
  PUBLISHED: ['DRAFT'],
  WITHDRAWN: ['DRAFT', 'PUBLISHED'],
};

/**
 * Returns a copy with the new status; the publication passed in keeps the old one.
 */
export function movePublication(db: ServiceDatabase, publication: Publication, wanted: unknown): Publication {
  const status = nextState(PUBLICATION_MOVES, publication.status, wanted);
  db.prepare('UPDATE publications SET status = ? WHERE id = ?').run(status, publication.id);
  return { ...publication, status };
}
