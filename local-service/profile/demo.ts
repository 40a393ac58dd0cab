/*
 * Gives the demo shop a seller by the same steps as a real team: a role, a position that points to
 * it, then an employment. It then saves a second business and leaves an invitation there for the
 * demo owner's number, waiting for an answer.
 */
import { randomUUID } from 'node:crypto';
import type { ServiceDatabase } from '../database';
import { DEMO_OWNER, DEMO_SELLER } from '../demo/people';
import type { DemoShop } from '../family';
import { saveRecord } from '../records';
import { createPosition, createRole, employ, invite } from './team';

/** The demo shop has a seller, and its owner is wanted elsewhere. */
export function addTeamDemo(db: ServiceDatabase, { businessId, sellerId: userId }: DemoShop): void {
  const role_id = createRole(db, businessId, 'Vendeur', DEMO_SELLER.permissions);
  const label = 'Vendeur au marché';
  const position = { id: createPosition(db, businessId, label, role_id), label, role_id };
  // `employ` reads the permissions from the stored role, so the role has to be created before
  // this.
  employ(db, { id: randomUUID(), businessId, userId, position, role: 'SELLER' });

  const bakery = randomUUID();
  const now = new Date().toISOString();
  // A business record has its own id as `ownerId`. The random `owner_user_id` keeps the demo owner
  // from owning the bakery, which would make accepting the invitation fail with 409.
  saveRecord(db, 'BUSINESS', {
    ownerId: bakery,
    row: {
      id: bakery,
      owner_user_id: randomUUID(),
      business_name: 'Boulangerie du Port',
      business_type: 'Commerce',
      default_currency: 'XOF',
      status: 'ACTIVE',
      created_at: now,
      updated_at: now,
    },
  });
  invite(db, {
    businessId: bakery,
    phoneNumber: DEMO_OWNER.phoneNumber,
    positionId: createPosition(db, bakery, 'Gérante', createRole(db, bakery, 'Gérante', [])),
    role: 'MANAGER',
  });
}
