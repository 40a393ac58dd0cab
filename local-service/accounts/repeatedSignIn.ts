import type { ServiceDatabase } from '../database';
import type { Call } from '../paths';
import { Refusal } from '../refusals';
import { hashPassword, isHashOf } from './accounts';

export function createSignInTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS sign_ins (
      key TEXT PRIMARY KEY,
      -- Hashed: a password or a code is in it.
      content TEXT NOT NULL,
      user_id TEXT NOT NULL,
      reply TEXT NOT NULL,
      asked_at INTEGER NOT NULL
    );
  `);
}

interface Opened {
  userId: string;
}

/**
 * Makes or opens an account, or gives the one that the same request got before, when only its reply was lost. Nobody is
 * signed in yet, and anybody may send a key: it counts with the same content alone. The reply is kept without its token.
 */
export function openOnce<Reply extends Opened | Refusal>(
  db: ServiceDatabase,
  { header, body }: Call,
  lastsMs: number,
  open: () => Reply,
): Reply {
  const key = header('Idempotency-Key');
  if (!key) return open();
  const content = JSON.stringify(body);
  const known = db
    .prepare<unknown[], { content: string; reply: string }>(
      'SELECT content, reply FROM sign_ins WHERE key = ? AND asked_at > ?',
    )
    .get(key, Date.now() - lastsMs);
  if (known && isHashOf(known.content, content)) return JSON.parse(known.reply);
  const reply = open();
  if (reply instanceof Refusal) return reply;
  db.prepare('INSERT OR REPLACE INTO sign_ins VALUES (?, ?, ?, ?, ?)').run(
    key,
    hashPassword(content),
    reply.userId,
    JSON.stringify(reply),
    Date.now(),
  );
  return reply;
}

/** With a new password, the old one opens nothing any more. */
export const forgetSignIns = (db: ServiceDatabase, userId: string) =>
  db.prepare('DELETE FROM sign_ins WHERE user_id = ?').run(userId);
