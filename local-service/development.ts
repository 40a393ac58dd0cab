import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import type { BusinessUserRow } from '@/db/rows';
import type { EntityType } from '@/db/syncQueue';
import { setGrants } from './access';
import { findAccount } from './accounts/accounts';
import type { ServiceDatabase } from './database';
import type { Failure, Failures } from './failures';
import { changeRecord, listRecords, saveRecord } from './records';
import { refuse } from './refusals';

export interface Member {
  businessId: string;
  /** The phone number, the login identifier or the id of an account. */
  person: string;
  role?: BusinessUserRow['role'];
  status?: BusinessUserRow['status'];
  permissions?: string[];
}

/** Gives someone a place in a business, or changes it. */
export function setMember(db: ServiceDatabase, { businessId, person, ...member }: Member): void {
  const account =
    findAccount(db, 'phone_number', person) ??
    findAccount(db, 'pseudo', person) ??
    findAccount(db, 'user_id', person);
  if (!account) throw refuse(404, `Personne ne se connecte avec « ${person} ».`);
  const userId = account.user_id;
  const known = listRecords(db, 'BUSINESS_USER', businessId).find((row) => row.user_id === userId);
  const now = new Date().toISOString();
  const row = {
    id: randomUUID(),
    business_id: businessId,
    user_id: userId,
    created_at: now,
    ...known,
    role: member.role ?? known?.role ?? 'SELLER',
    status: member.status ?? known?.status ?? 'ACTIVE',
    updated_at: now,
  };
  saveRecord(db, 'BUSINESS_USER', { ownerId: businessId, row });
  if (member.permissions) setGrants(db, businessId, userId, member.permissions);
}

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
