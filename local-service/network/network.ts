import { Hono } from 'hono';
import { signedIn } from '../access';
import type { ServiceDatabase } from '../database';

/** Trade with other businesses: so far, a quiet place. */
export function networkPaths(db: ServiceDatabase): Hono {
  const paths = new Hono();

  paths.get('/me/unread-messages-count', (c) => {
    signedIn(db, c);
    return c.json({ unread: 0 });
  });

  paths.get('/opportunities', (c) => {
    signedIn(db, c);
    return c.json([]);
  });

  return paths;
}
