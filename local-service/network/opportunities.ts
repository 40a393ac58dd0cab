/*
 * Pairs what people need with what others have published, and follows each pair until it is
 * fulfilled or closed. A new need is stored and then compared with the publications, which adds a
 * row for each new match. Such a row has one status for the seeker and one for the provider:
 * people move their own, a process moves both. Rows must come from openOpportunity or openProcess,
 * which check that the person is concerned, as the functions that move them don't check again.
 */
import { randomUUID } from 'node:crypto';
import type {
  EconomicOpportunity,
  EconomicProcess,
  OpportunityStatus,
  ProcessFamily,
  ProcessStatus,
} from '@/api/economy';
import { matches } from '@/services/search';
import type { ServiceDatabase } from '../database';
import { refuse } from '../refusals';
import { type Moves, nextState } from './moves';

/**
 * The UNIQUE pair lets findOpportunities go over everything again without duplicates, and number
 * grows with each insertion, which gives the order of the list. The tables publications and
 * capacities must exist too before a need is added.
 */
export function createOpportunityTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS needs (
      id TEXT PRIMARY KEY,
      identity_id TEXT NOT NULL,
      description TEXT NOT NULL
    );
    CREATE TABLE IF NOT EXISTS found_opportunities (
      number INTEGER PRIMARY KEY,
      id TEXT NOT NULL UNIQUE,
      need_id TEXT NOT NULL,
      publication_id TEXT NOT NULL,
      seeker_id TEXT NOT NULL,
      provider_id TEXT NOT NULL,
      seeker_status TEXT NOT NULL DEFAULT 'DETECTED',
      provider_status TEXT NOT NULL DEFAULT 'DETECTED',
      UNIQUE (need_id, publication_id)
    );
    CREATE TABLE IF NOT EXISTS processes (
      id TEXT PRIMARY KEY,
      family TEXT NOT NULL,
      status TEXT NOT NULL,
      opportunity_ids TEXT NOT NULL,
      interaction_ids TEXT NOT NULL
    );
  `);
}

/**
 * The fields are named like the columns, as rows are read into this type as they are.
 */
export interface Need {
  id: string;
  identity_id: string;
  description: string;
}

/** Somebody's need meets what somebody else has published. */
export interface Opportunity {
  id: string;
  need_id: string;
  publication_id: string;
  seeker_id: string;
  provider_id: string;
  /** Each has a status of their own: what one has opened is still new to the other. */
  seeker_status: OpportunityStatus;
  provider_status: OpportunityStatus;
}

/** What a person looks for. Phones send none: neighbours have them from elsewhere. */
export function addNeed(db: ServiceDatabase, need: { identityId: string; description: string }): Need {
  const row: Need = { id: randomUUID(), identity_id: need.identityId, description: need.description };
  // The values stand in the order of the columns, so a new column in the table needs its value
  // here as well.
  db.prepare('INSERT INTO needs VALUES (@id, @identity_id, @description)').run(row);
  findOpportunities(db);
  return row;
}

export function getNeed(db: ServiceDatabase, id: string): Need {
  const need = db.prepare<[string], Need>('SELECT * FROM needs WHERE id = ?').get(id);
  if (!need) throw refuse(404, 'Besoin introuvable.');
  return need;
}

/** Brings together all needs and publications that fit and haven't met yet. */
export function findOpportunities(db: ServiceDatabase): void {
  // A JOIN without a condition pairs each need with each publication; the WHERE then drops what
  // isn't published and what is one's own. The words are compared afterwards in code.
  const pairs = db
    .prepare<
      unknown[],
      { need: string; wanted: string; seeker: string; publication: string; name: string; provider: string }
    >(
      `SELECT n.id AS need, n.description AS wanted, n.identity_id AS seeker,
         p.id AS publication, c.name, c.owner_id AS provider
       FROM needs n JOIN publications p JOIN capacities c ON c.id = p.capacity_id
       WHERE p.status = 'PUBLISHED' AND c.owner_id != n.identity_id`,
    )
    .all();
  for (const { need, wanted, seeker, publication, name, provider } of pairs) {
    if (!isWhatIsWanted(name, wanted)) continue;
    // A pair that is already stored is ignored: its statuses stay, and the fresh id is thrown
    // away.
    db.prepare(
      `INSERT OR IGNORE INTO found_opportunities (id, need_id, publication_id, seeker_id, provider_id)
       VALUES (?, ?, ?, ?, ?)`,
    ).run(randomUUID(), need, publication, seeker, provider);
  }
}

/**
 * Both the shortest word that counts and the number of letters compared: "Plomberie" is looked for
 * as "Plomb", while "Riz" has 3 letters and brings nobody together.
 */
const STEM = 5;

/** "Plomberie" is for somebody who looks for "un plombier": their first letters are the same. */
const isWhatIsWanted = (capacity: string, need: string): boolean =>
  capacity
    .split(/[^\p{L}]+/u)
    .filter((word) => word.length >= STEM)
    .some((word) => matches(need, word.slice(0, STEM)));

/** Those of a person, the newest first. */
export const listOpportunities = (db: ServiceDatabase, userId: string): Opportunity[] =>
  db
    .prepare<string[], Opportunity>(
      'SELECT * FROM found_opportunities WHERE seeker_id = ? OR provider_id = ? ORDER BY number DESC',
    )
    .all(userId, userId);

/** One of the two whom it concerns opens it. */
export function openOpportunity(db: ServiceDatabase, userId: string, id: unknown): Opportunity {
  // String accepts whatever arrives: undefined becomes the text "undefined", which no id equals,
  // and ends in a 404.
  const opportunity = db
    .prepare<[string], Opportunity>('SELECT * FROM found_opportunities WHERE id = ?')
    .get(String(id));
  if (!opportunity) throw refuse(404, 'Opportunité introuvable.');
  if (![opportunity.seeker_id, opportunity.provider_id].includes(userId)) {
    throw refuse(403, 'Cette opportunité ne vous concerne pas.');
  }
  return opportunity;
}

/**
 * Whoever isn't the seeker is taken for the provider, so the caller must have checked that it is
 * one of the two.
 */
const statusColumn = ({ seeker_id }: Opportunity, userId: string) =>
  userId === seeker_id ? 'seeker_status' : 'provider_status';

/**
 * Shows the reader's own status only, so the same row can read differently for the two.
 */
export const toOpportunity = (opportunity: Opportunity, userId: string): EconomicOpportunity => ({
  id: opportunity.id,
  needId: opportunity.need_id,
  publicationIds: [opportunity.publication_id],
  status: opportunity[statusColumn(opportunity, userId)],
});

/** What people ask for; the other states come of what they do. */
const OPPORTUNITY_MOVES: Moves<OpportunityStatus> = {
  DETECTED: [],
  REVEALED: ['DETECTED'],
  EXPLORED: [],
  IN_PROGRESS: [],
  FULFILLED: [],
  CLOSED: ['DETECTED', 'REVEALED', 'EXPLORED', 'IN_PROGRESS', 'FULFILLED'],
};

/**
 * Moves the side of this person alone. From DETECTED, REVEALED is accepted, but EXPLORED gets a
 * 409, as its list is empty. A refusal is thrown before anything is saved.
 */
export function moveOpportunity(
  db: ServiceDatabase,
  opportunity: Opportunity,
  userId: string,
  wanted: unknown,
): Opportunity {
  const column = statusColumn(opportunity, userId);
  return save(db, { ...opportunity, [column]: nextState(OPPORTUNITY_MOVES, opportunity[column], wanted) });
}

/** Whoever has begun to talk has more than seen it. */
export function explore(db: ServiceDatabase, opportunity: Opportunity, userId: string): void {
  const column = statusColumn(opportunity, userId);
  // Later states stay as they are: talking doesn't take IN_PROGRESS back, nor does it reopen what
  // was CLOSED.
  if (['DETECTED', 'REVEALED'].includes(opportunity[column]))
    save(db, { ...opportunity, [column]: 'EXPLORED' });
}

/** What the two do together moves it on for both, but for one who hasn't seen it or wants no more of it. */
function advance(db: ServiceDatabase, opportunity: Opportunity, status: OpportunityStatus): void {
  // With the seeker at REVEALED and the provider at DETECTED, a new process sets only the seeker
  // to IN_PROGRESS.
  const next = (known: OpportunityStatus) => (['DETECTED', 'CLOSED'].includes(known) ? known : status);
  save(db, {
    ...opportunity,
    seeker_status: next(opportunity.seeker_status),
    provider_status: next(opportunity.provider_status),
  });
}

/**
 * Writes the two statuses and nothing else. Callers pass a changed copy, so the object they
 * started from still has the old status.
 */
function save(db: ServiceDatabase, opportunity: Opportunity): Opportunity {
  db.prepare(
    `UPDATE found_opportunities SET seeker_status = @seeker_status, provider_status = @provider_status
     WHERE id = @id`,
  ).run(opportunity);
  return opportunity;
}

interface ProcessRow {
  id: string;
  family: ProcessFamily;
  status: ProcessStatus;
  /** JSON. */
  opportunity_ids: string;
  /**
   * JSON as well, but toProcess leaves it out of the reply.
   */
  interaction_ids: string;
}

export const toProcess = ({ id, status, family, opportunity_ids }: ProcessRow): EconomicProcess => ({
  id,
  status,
  processFamily: family,
  opportunityIds: JSON.parse(opportunity_ids),
});

const FAMILIES: ProcessFamily[] = ['PREPARATION', 'ENGAGEMENT', 'EXECUTION', 'CLOSURE'];

export function startProcess(
  db: ServiceDatabase,
  opportunities: Opportunity[],
  interactionIds: string[],
  family: unknown,
): ProcessRow {
  // Access to a process is checked through its opportunities, so without one openProcess would let
  // everybody in. Both checks come before the insert, and a refusal leaves nothing behind.
  if (opportunities.length === 0) throw refuse(400, "Un processus naît d'une opportunité.");
  if (!FAMILIES.includes(family as ProcessFamily)) throw refuse(400, 'Famille inconnue.');
  const process: ProcessRow = {
    id: randomUUID(),
    family: family as ProcessFamily,
    status: 'INITIATED',
    opportunity_ids: JSON.stringify(opportunities.map(({ id }) => id)),
    interaction_ids: JSON.stringify(interactionIds),
  };
  db.prepare('INSERT INTO processes VALUES (@id, @family, @status, @opportunity_ids, @interaction_ids)').run(
    process,
  );
  for (const opportunity of opportunities) advance(db, opportunity, 'IN_PROGRESS');
  return process;
}

/** Like its opportunities, a process is for the people whom they concern. */
export function openProcess(
  db: ServiceDatabase,
  userId: string,
  id: string,
): { process: ProcessRow; opportunities: Opportunity[] } {
  const process = db.prepare<[string], ProcessRow>('SELECT * FROM processes WHERE id = ?').get(id);
  if (!process) throw refuse(404, 'Processus introuvable.');
  // Throws at the first opportunity that doesn't concern this person, so one must be a party to
  // all of them.
  const opportunities = toProcess(process).opportunityIds.map((each) => openOpportunity(db, userId, each));
  return { process, opportunities };
}

/**
 * FINISHED and CLOSED stand in none of the lists, so nothing leads out of them.
 */
const PROCESS_MOVES: Moves<ProcessStatus> = {
  INITIATED: [],
  IN_PREPARATION: ['INITIATED'],
  IN_PROGRESS: ['INITIATED', 'IN_PREPARATION'],
  SUSPENDED: ['IN_PROGRESS', 'RESUMED'],
  RESUMED: ['SUSPENDED'],
  FINISHED: ['IN_PROGRESS', 'RESUMED'],
  CLOSED: ['INITIATED', 'IN_PREPARATION', 'IN_PROGRESS', 'SUSPENDED', 'RESUMED'],
};

export function moveProcess(
  db: ServiceDatabase,
  { process, opportunities }: ReturnType<typeof openProcess>,
  wanted: unknown,
): ProcessRow {
  const status = nextState(PROCESS_MOVES, process.status, wanted);
  db.prepare('UPDATE processes SET status = ? WHERE id = ?').run(status, process.id);
  // Asked for again, FINISHED passes nextState and sets FULFILLED once more, which changes nothing
  // for a side that has it.
  if (status === 'FINISHED') for (const each of opportunities) advance(db, each, 'FULFILLED');
  return { ...process, status };
}
