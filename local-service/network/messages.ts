/*
 * Stores messages and attachments, and builds from them the list of conversations and the unread
 * count. A posted message and a listed one pass through the same conversion, so the app gets one
 * shape for both. The functions that take a conversation do not ask who is calling; that is
 * settled before. The list and the count instead start from a user and work out for which sides
 * that user speaks.
 */
import { randomUUID } from 'node:crypto';
import type {
  ConversationSummary,
  InteractionMessage,
  MessageCardData,
  ReviewInvitation,
  SharedLocation,
} from '@/api/conversations';
import type { OrderLine } from '@/api/orders';
import type { ServiceDatabase } from '../database';
import type { ReplyTo } from '../paths';
import { addressOf } from '../pictures';
import { refuse } from '../refusals';
import { type Conversation, otherSide } from './conversations';
import { findIdentity, speakerOf } from './identities';
import { noteWriter } from './writers';

/**
 * Can run again on an existing database, since tables and indexes are created only if absent. The
 * number is assigned by SQLite on insertion and gives messages their order. The second index holds
 * unread messages only, which keeps it small for the counts in the list of conversations.
 */
export function createMessageTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS messages (
      number INTEGER PRIMARY KEY,
      id TEXT NOT NULL UNIQUE,
      conversation_id TEXT NOT NULL,
      sender_id TEXT NOT NULL,
      content TEXT NOT NULL,
      sent_at TEXT NOT NULL,
      is_read INTEGER NOT NULL DEFAULT 0,
      card TEXT,
      order_lines TEXT,
      attachment_id TEXT,
      attachment_name TEXT,
      review TEXT,
      reviewed INTEGER NOT NULL DEFAULT 0,
      location TEXT
    );
    CREATE INDEX IF NOT EXISTS messages_by_conversation ON messages (conversation_id);
    CREATE INDEX IF NOT EXISTS unread_messages ON messages (conversation_id, sender_id) WHERE is_read = 0;
    CREATE TABLE IF NOT EXISTS attachments (
      id TEXT PRIMARY KEY,
      conversation_id TEXT NOT NULL,
      content BLOB NOT NULL
    );
  `);
}

type Message = ReplyTo<InteractionMessage>;

/**
 * A row as stored: flags are 0 or 1, and the card, order lines, review and location are JSON text
 * or null. The number is selected along with the rest but stays out of this type, as only the
 * queries use it.
 */
interface MessageRow {
  id: string;
  conversation_id: string;
  sender_id: string;
  content: string;
  sent_at: string;
  is_read: number;
  card: string | null;
  order_lines: string | null;
  attachment_id: string | null;
  attachment_name: string | null;
  review: string | null;
  reviewed: number;
  location: string | null;
}

export interface Posted {
  /** For an order that names its message. */
  id?: string;
  /**
   * The identity in whose name the message appears, a person or a business. The writer below never
   * reaches the reply.
   */
  senderId: string;
  /** Who has written it for the sender; nobody has what the service writes. */
  writerId?: string;
  content: string;
  card?: MessageCardData;
  orderLines?: OrderLine[];
  /** Base64. */
  attachment?: string;
  attachmentName?: string;
  review?: ReviewInvitation;
  location?: SharedLocation;
}

/** Writes into a conversation; whether the sender may is the caller's business. */
export function postMessage(
  db: ServiceDatabase,
  { id: conversationId }: Pick<Conversation, 'id'>,
  posted: Posted,
): Message {
  // Only a missing value becomes null. An empty list of order lines is stored as '[]' and comes
  // back as an empty list.
  const text = (value: object | undefined): string | null => (value ? JSON.stringify(value) : null);
  // Complete enough to be converted into the reply without reading it back. The insertion below
  // leaves out is_read and reviewed, so the zeros here have to agree with the defaults of the
  // table.
  const row: MessageRow = {
    id: posted.id ?? randomUUID(),
    conversation_id: conversationId,
    sender_id: posted.senderId,
    content: posted.content,
    sent_at: new Date().toISOString(),
    is_read: 0,
    card: text(posted.card),
    order_lines: text(posted.orderLines),
    attachment_id: posted.attachment ? randomUUID() : null,
    attachment_name: posted.attachmentName ?? null,
    review: text(posted.review),
    reviewed: 0,
    location: text(posted.location),
  };
  // The same test as for attachment_id above, so that an id is set exactly when a file is stored.
  if (posted.attachment) {
    const content = Buffer.from(posted.attachment, 'base64');
    // The values go in by position: a column added to attachments or moved there needs the same
    // change here.
    db.prepare('INSERT INTO attachments VALUES (?, ?, ?)').run(row.attachment_id, conversationId, content);
  }
  db.prepare(
    `INSERT INTO messages (id, conversation_id, sender_id, content, sent_at, card, order_lines, attachment_id,
       attachment_name, review, location)
     VALUES (@id, @conversation_id, @sender_id, @content, @sent_at, @card, @order_lines, @attachment_id,
       @attachment_name, @review, @location)`,
  ).run(row);
  // Noted only when somebody writes for another identity, such as an employee for a business.
  // Somebody writing as themself, or the service without a writer, leaves no note. speakerOf
  // relies on these notes to decide who goes on speaking for a business in a conversation.
  if (posted.writerId && posted.writerId !== posted.senderId) {
    noteWriter(db, conversationId, posted.senderId, posted.writerId);
  }
  return toMessage(row);
}

const parse = (text: string | null) => (text ? JSON.parse(text) : null);

const toMessage = (row: MessageRow): Message => ({
  id: row.id,
  interaction_id: row.conversation_id,
  sender_identity_id: row.sender_id,
  content: row.content,
  sent_at: row.sent_at,
  is_read: row.is_read === 1,
  card_data: parse(row.card),
  order_data: parse(row.order_lines),
  attachment_id: row.attachment_id,
  attachment_file_name: row.attachment_name,
  review_data: parse(row.review),
  reviewed: row.reviewed === 1,
  location_data: parse(row.location),
});

/**
 * Sorted by number rather than by time, since two messages can share a millisecond and a clock can
 * be set back.
 */
export const listMessages = (db: ServiceDatabase, { id }: Conversation): Message[] =>
  db
    .prepare<[string], MessageRow>('SELECT * FROM messages WHERE conversation_id = ? ORDER BY number')
    .all(id)
    .map(toMessage);

/** What the other side has sent. */
export function markRead(db: ServiceDatabase, { id }: Conversation, readerId: string): void {
  // There is one flag for each message, not one for each reader: once it is read in the name of a
  // business, it is read for everybody who speaks for that business. The reader is therefore an
  // identity, compared with the sender, and their own messages stay untouched.
  db.prepare(
    'UPDATE messages SET is_read = 1 WHERE conversation_id = ? AND sender_id != ? AND is_read = 0',
  ).run(id, readerId);
}

/**
 * The conversation is part of the condition, so knowing the id of a file is not enough: asked for
 * through another conversation, it is as absent as an unknown one.
 */
export function getAttachment(db: ServiceDatabase, { id }: Conversation, attachmentId: string): Buffer {
  const found = db
    .prepare<string[], { content: Buffer }>(
      'SELECT content FROM attachments WHERE id = ? AND conversation_id = ?',
    )
    .get(attachmentId, id);
  if (!found) throw refuse(404, 'Fichier introuvable.');
  return found.content;
}

/**
 * A conversation with its last message and its counts. Text and time are null as long as nothing
 * has been written.
 */
interface Listed extends Conversation {
  last_message: string | null;
  last_at: string | null;
  /** The messages that nobody has read yet, by who sent them. */
  unread_of_first: number;
  unread_of_second: number;
}

/** A conversation as one of its sides has it. */
type Side = [listed: Listed, side: string];

/** What comes from a phone can be as long as a request: a list holds its beginning, in which the app searches. */
const SHOWN_LENGTH = 1000;

/**
 * Lists each conversation once for each side the user speaks for, so two businesses of the same
 * owner that talk with each other give two entries. Without an identity it covers all of the
 * user's; somebody else's identity is refused before anything is read.
 */
function listSides(db: ServiceDatabase, userId: string, identityId?: string): Side[] {
  const { identityIds, speaksFor } = speakerOf(db, userId);
  if (identityId && !identityIds.includes(identityId)) {
    throw refuse(403, "Ces conversations sont celles de quelqu'un d'autre.");
  }
  const wanted = identityId ? [identityId] : identityIds;
  // The number of identities varies but the placeholders do not, so the ids travel as one JSON
  // text that json_each unfolds. It is bound twice, once for each side.
  const own = JSON.stringify(wanted);
  // The side goes into the SQL as a column name, so it has to remain one of the two fixed names
  // used below.
  const unreadOf = (side: string) =>
    `(SELECT count(*) FROM messages WHERE conversation_id = c.id AND sender_id = c.${side} AND is_read = 0)`;
  // The join keeps conversations without messages; they are sorted by their start instead, and the
  // latest row comes first on a tie. The query finds what touches the user's identities, and the
  // filters then decide side by side: a closed conversation still awaiting acceptance is hidden
  // from the side that was to accept, but not from the other.
  return db
    .prepare<string[], Listed>(
      `SELECT c.*, substr(m.content, 1, ${SHOWN_LENGTH}) AS last_message, m.sent_at AS last_at,
         ${unreadOf('first_id')} AS unread_of_first, ${unreadOf('second_id')} AS unread_of_second
       FROM conversations c
       LEFT JOIN messages m ON m.number = (SELECT max(number) FROM messages WHERE conversation_id = c.id)
       WHERE c.first_id IN (SELECT value FROM json_each(?)) OR c.second_id IN (SELECT value FROM json_each(?))
       ORDER BY coalesce(m.sent_at, c.started_at) DESC, c.rowid DESC`,
    )
    .all(own, own)
    .flatMap((listed) =>
      [listed.first_id, listed.second_id]
        .filter((side) => wanted.includes(side) && speaksFor(side, otherSide(listed, side), listed.id))
        .filter((side) => !(listed.status === 'CLOSED' && listed.awaiting_acceptance_by === side))
        .map((side): Side => [listed, side]),
    );
}

/**
 * The counts are kept by sender, so what is unread for one side is what the other has sent: if the
 * first sent 2 and the second 3, the first has 3 to read.
 */
const unreadBy = ([listed, side]: Side): number =>
  side === listed.first_id ? listed.unread_of_second : listed.unread_of_first;

/** The conversations of one of the user's identities, or of all, latest first. */
export const listConversations = (
  db: ServiceDatabase,
  userId: string,
  { origin, identityId }: { origin: string; identityId?: string },
): ConversationSummary[] =>
  listSides(db, userId, identityId).map(([listed, side]) => {
    // An identity that is no longer found gives an empty name and no photo, and the conversation
    // stays in the list. A side that has yet to accept sees the time and the unread count, but not
    // the text.
    const other = findIdentity(db, otherSide(listed, side));
    return {
      interactionId: listed.id,
      otherName: other?.name ?? '',
      otherPhotoUri: other && addressOf(origin, other.sourceType, other.id, other.photoUri),
      lastMessage: side === listed.awaiting_acceptance_by ? null : listed.last_message,
      lastMessageAt: listed.last_at,
      unreadCount: unreadBy([listed, side]),
      myIdentityId: side,
    };
  });

/**
 * Counts over all identities of the user by the same rules as the list, so a conversation hidden
 * there adds nothing here. No conversations give 0.
 */
export const countUnread = (db: ServiceDatabase, userId: string): number =>
  listSides(db, userId).reduce((sum, side) => sum + unreadBy(side), 0);
