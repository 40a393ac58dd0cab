/*
 * Lets a caller plan failures, set members and alter records over HTTP while the service runs. The
 * paths keep nothing themselves: they hand the JSON body to the shared `failures` or to the
 * database and answer with an empty object.
 */
import { Hono } from 'hono';
import type { EntityType } from '@/db/syncQueue';
import { type Member, setMember } from './access';
import type { ServiceDatabase } from './database';
import type { Failure, Failures } from './failures';
import { changeRecord } from './records';

interface Change {
  entityType: EntityType;
  id: string;
  /** Columns by name. */
  changes: Record<string, unknown>;
}

/** What tests and the demo do to the service from outside: not part of the real one. */
export function developmentPaths(db: ServiceDatabase, failures: Failures): Hono {
  const paths = new Hono();

  paths.post('/failures', async (c) => {
    // JSON can't carry a function, so `rewrite` is out of reach over this path.
    failures.fail(await c.req.json<Failure>());
    return c.json({});
  });

  paths.delete('/failures', (c) => {
    failures.recover();
    return c.json({});
  });

  paths.post('/members', async (c) => {
    setMember(db, await c.req.json<Member>());
    return c.json({});
  });

  paths.post('/records', async (c) => {
    const { entityType, id, changes } = await c.req.json<Change>();
    changeRecord(db, entityType, id, changes);
    return c.json({});
  });

  return paths;
}
