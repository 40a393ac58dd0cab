import { Hono } from 'hono';
import { signedIn } from '../access';
import type { ServiceDatabase } from '../database';
import { findRecord, saveRecord } from '../records';
import { refuse } from '../refusals';
import { getUserRow } from './accounts';

/** What concerns the signed-in user alone. */
export function mePaths(db: ServiceDatabase): Hono {
  const paths = new Hono();

  paths.get('/profile', (c) => {
    const { userId } = signedIn(db, c);
    return c.json({ user: getUserRow(db, userId, userId) });
  });

  paths.post('/push-token', async (c) => {
    const { userId } = signedIn(db, c);
    const { token } = await c.req.json();
    const stored = findRecord(db, 'USER', userId);
    if (!stored) throw refuse(404, 'Compte introuvable.');
    saveRecord(db, 'USER', { ...stored, row: { ...stored.row, expo_push_token: token } });
    return c.json({ success: true });
  });

  return paths;
}
