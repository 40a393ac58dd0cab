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
  `);
}

/** Notes who has written in a conversation for one of its sides. */
export function noteWriter(
  db: ServiceDatabase,
  conversationId: string,
  businessId: string,
  userId: string,
): void {
  db.prepare('INSERT OR IGNORE INTO writers VALUES (?, ?, ?)').run(conversationId, businessId, userId);
}

/** Whether the user has written there for the business, or nobody has yet. */
export function isOpenTo(
  db: ServiceDatabase,
  conversationId: string,
  businessId: string,
  userId: string,
): boolean {
  const writers = db
    .prepare<string[], string>('SELECT user_id FROM writers WHERE conversation_id = ? AND business_id = ?')
    .pluck()
    .all(conversationId, businessId);
  return writers.length === 0 || writers.includes(userId);
}
