import type { ServiceDatabase } from '../database';

// A business writes as one, though several people may write for it.

export function createWriterTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS writers (
      conversation_id TEXT NOT NULL,
      business_id TEXT NOT NULL,
      user_id TEXT NOT NULL,
      PRIMARY KEY (conversation_id, business_id, user_id)
    ) WITHOUT ROWID;
    CREATE TABLE IF NOT EXISTS looks (
      conversation_id TEXT NOT NULL,
      user_id TEXT NOT NULL,
      last_message INTEGER NOT NULL,
      PRIMARY KEY (conversation_id, user_id)
    ) WITHOUT ROWID;
  `);
}

/** Notes how far somebody has read who leaves the answer to the others, as long as they don't give one themselves. */
export function noteLook(db: ServiceDatabase, conversationId: string, userId: string): void {
  db.prepare(
    `INSERT OR REPLACE INTO looks SELECT conversation_id, ?, max(number) FROM messages
     WHERE conversation_id = ? GROUP BY conversation_id`,
  ).run(userId, conversationId);
}

/** Notes who has written in a conversation for one of its sides: what they had read there is read now. */
export function noteWriter(
  db: ServiceDatabase,
  conversationId: string,
  businessId: string,
  userId: string,
): void {
  db.prepare('INSERT OR IGNORE INTO writers VALUES (?, ?, ?)').run(conversationId, businessId, userId);
  db.prepare(
    `UPDATE messages SET is_read = 1 WHERE conversation_id = ? AND sender_id != ? AND is_read = 0
       AND number <= (SELECT last_message FROM looks WHERE conversation_id = ? AND user_id = ?)`,
  ).run(conversationId, businessId, conversationId, userId);
}

/** Who has written there for the business. */
export const listWriters = (db: ServiceDatabase, conversationId: string, businessId: string): string[] =>
  db
    .prepare<string[], string>('SELECT user_id FROM writers WHERE conversation_id = ? AND business_id = ?')
    .pluck()
    .all(conversationId, businessId);
