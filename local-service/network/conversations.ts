import { randomUUID } from 'node:crypto';
import type { EconomicInteraction, InteractionStatus } from '@/api/conversations';
import type { ServiceDatabase } from '../database';
import { refuse } from '../refusals';
import { speakerOf } from './identities';
import { type Moves, nextState } from './moves';

export function createConversationTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS conversations (
      id TEXT PRIMARY KEY,
      first_id TEXT NOT NULL,
      second_id TEXT NOT NULL,
      opportunity_id TEXT,
      status TEXT NOT NULL,
      awaiting_acceptance_by TEXT,
      started_at TEXT NOT NULL
    );
    CREATE UNIQUE INDEX IF NOT EXISTS conversations_by_pair
      ON conversations (first_id, second_id, coalesce(opportunity_id, ''));
    CREATE INDEX IF NOT EXISTS conversations_by_second ON conversations (second_id);
  `);
}

export interface Conversation {
  id: string;
  /** The two identities that talk, in the order of their ids. */
  first_id: string;
  second_id: string;
  opportunity_id: string | null;
  status: InteractionStatus;
  /** The one asked for contact. It stays after a refusal, which also closes the conversation. */
  awaiting_acceptance_by: string | null;
  started_at: string;
}

interface Start {
  /** Who begins, and with whom: each a user or a business. */
  from: string;
  to: string;
  /** The opportunity that it is about. */
  opportunityId?: string | null;
  /** Nobody can write until the other one has agreed. */
  needsAcceptance?: boolean;
}

/** The same two get the same conversation, for each opportunity another one. */
export function findOrStartConversation(
  db: ServiceDatabase,
  { from, to, opportunityId = null, needsAcceptance = false }: Start,
): Conversation {
  if (from === to) throw refuse(400, 'On ne peut pas écrire à soi-même.');
  const [first_id, second_id] = [from, to].sort() as [string, string];
  const known = findConversationOf(db, from, to, opportunityId);
  // Whoever was asked and writes first has agreed.
  if (known?.awaiting_acceptance_by === from) return acceptContact(db, known);
  if (known) return known;
  const conversation: Conversation = {
    id: randomUUID(),
    first_id,
    second_id,
    opportunity_id: opportunityId,
    status: 'INITIATED',
    awaiting_acceptance_by: needsAcceptance ? to : null,
    started_at: new Date().toISOString(),
  };
  db.prepare(
    `INSERT INTO conversations VALUES
       (@id, @first_id, @second_id, @opportunity_id, @status, @awaiting_acceptance_by, @started_at)`,
  ).run(conversation);
  return conversation;
}

/** What two identities have to say to each other, in general or about an opportunity. */
export function findConversationOf(
  db: ServiceDatabase,
  one: string,
  other: string,
  opportunityId: string | null = null,
): Conversation | undefined {
  return db
    .prepare<string[], Conversation>(
      `SELECT * FROM conversations WHERE first_id = ? AND second_id = ? AND coalesce(opportunity_id, '') = ?`,
    )
    .get(...[one, other].sort(), opportunityId ?? '');
}

export const listConversationsAbout = (db: ServiceDatabase, opportunityId: string): Conversation[] =>
  db
    .prepare<[string], Conversation>('SELECT * FROM conversations WHERE opportunity_id = ? ORDER BY rowid')
    .all(opportunityId);

export const findConversation = (db: ServiceDatabase, id: string): Conversation | undefined =>
  db.prepare<[string], Conversation>('SELECT * FROM conversations WHERE id = ?').get(id);

export const otherSide = ({ first_id, second_id }: Conversation, identityId: string): string =>
  identityId === first_id ? second_id : first_id;

interface Opened {
  conversation: Conversation;
  /** Those of the user: both, for an owner whose two shops trade with each other. */
  sides: string[];
}

/** A conversation for who speaks in it. */
export function openConversation(db: ServiceDatabase, userId: string, id: string): Opened {
  const conversation = findConversation(db, id);
  if (!conversation) throw refuse(404, 'Conversation introuvable.');
  const { speaksFor } = speakerOf(db, userId);
  return withSides(conversation, (side, other) => speaksFor(side, other, id));
}

/** The same for the orders in it, which everybody at work may see to, whoever writes with the other side. */
export function openTrade(db: ServiceDatabase, userId: string, id: string): Opened {
  const conversation = findConversation(db, id);
  if (!conversation) throw refuse(404, 'Conversation introuvable.');
  return withSides(conversation, speakerOf(db, userId).tradesFor);
}

function withSides(
  conversation: Conversation,
  isUsers: (side: string, otherSide: string) => boolean,
): Opened {
  const sides = [conversation.first_id, conversation.second_id].filter((side) =>
    isUsers(side, otherSide(conversation, side)),
  );
  if (sides.length === 0) throw refuse(403, 'Cette conversation ne vous concerne pas.');
  return { conversation, sides };
}

/** The same for who acts in it as one of the two. */
export function openConversationAs(
  db: ServiceDatabase,
  userId: string,
  id: string,
  actingIdentityId: unknown,
  open = openConversation,
): Conversation {
  const { conversation, sides } = open(db, userId, id);
  if (!sides.includes(actingIdentityId as string)) {
    throw refuse(403, 'Vous ne pouvez pas parler en ce nom dans cette conversation.');
  }
  return conversation;
}

export const toInteraction = (conversation: Conversation): EconomicInteraction => ({
  id: conversation.id,
  opportunityId: conversation.opportunity_id,
  status: conversation.status,
  participantIds: [conversation.first_id, conversation.second_id],
  awaitingAcceptanceBy: conversation.awaiting_acceptance_by,
});

const MOVES: Moves<InteractionStatus> = {
  INITIATED: [],
  IN_PROGRESS: ['INITIATED', 'SUSPENDED'],
  SUSPENDED: ['INITIATED', 'IN_PROGRESS'],
  ENDED_WITHOUT_FOLLOWUP: ['INITIATED', 'IN_PROGRESS', 'SUSPENDED'],
  LED_TO_PROCESS: ['INITIATED', 'IN_PROGRESS'],
  CLOSED: ['INITIATED', 'IN_PROGRESS', 'SUSPENDED', 'ENDED_WITHOUT_FOLLOWUP', 'LED_TO_PROCESS'],
};

export function changeState(db: ServiceDatabase, conversation: Conversation, wanted: unknown): Conversation {
  const status = nextState(MOVES, conversation.status, wanted);
  if (status === conversation.status) return conversation;
  if (conversation.awaiting_acceptance_by) throw refuse(409, "Cette conversation n'est pas encore acceptée.");
  return save(db, { ...conversation, status });
}

export function acceptContact(db: ServiceDatabase, conversation: Conversation): Conversation {
  return save(db, { ...conversation, status: 'INITIATED', awaiting_acceptance_by: null });
}

export function refuseContact(db: ServiceDatabase, conversation: Conversation): Conversation {
  return save(db, { ...conversation, status: 'CLOSED' });
}

function save(db: ServiceDatabase, conversation: Conversation): Conversation {
  db.prepare(
    'UPDATE conversations SET status = @status, awaiting_acceptance_by = @awaiting_acceptance_by WHERE id = @id',
  ).run(conversation);
  return conversation;
}
