import type { ServiceDatabase } from './database';
import { Refusal, refuse } from './refusals';

export function createReplyTable(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS replies (
      user_id TEXT NOT NULL,
      key TEXT NOT NULL,
      path TEXT NOT NULL,
      body TEXT NOT NULL,
      PRIMARY KEY (user_id, key)
    );
  `);
}

/** The `Idempotency-Key` of somebody's request, and what was asked with it. */
interface Attempt {
  userId: string;
  key: string;
  path: string;
}

/**
 * Does the work, or gives the reply that it got the first time. It runs in the transaction of the work, so that neither
 * is ever stored without the other. After a refusal the key is still free: nothing was done.
 */
export function doOnce(db: ServiceDatabase, { userId, key, path }: Attempt, work: () => unknown): unknown {
  const known = db
    .prepare<string[], { path: string; body: string }>(
      'SELECT path, body FROM replies WHERE user_id = ? AND key = ?',
    )
    .get(userId, key);
  if (known && known.path !== path) throw refuse(422, 'Cette clé a déjà servi à une autre demande.');
  if (known) return JSON.parse(known.body);
  const answer = work();
  if (answer instanceof Refusal) return answer;
  db.prepare('INSERT INTO replies VALUES (?, ?, ?, ?)').run(userId, key, path, JSON.stringify(answer ?? {}));
  return answer;
}
