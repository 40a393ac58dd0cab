import { randomUUID } from 'node:crypto';
import { nowISO } from '@/db/ids';
import { type Member, setMember } from '../../../local-service/development';
import { saveRecord } from '../../../local-service/records';
import { PASSWORD } from './people';
import { openService } from './world';

/** A shop of someone else, in which a new person works. Gives the identifier that the person signs in with. */
export async function hire(shopName: string, place: Pick<Member, 'role' | 'permissions'>): Promise<string> {
  const { db } = await openService();
  const owner = await addAccount('Awa');
  const employee = await addAccount('Kofi');
  const businessId = randomUUID();
  const now = nowISO();
  const row = {
    id: businessId,
    owner_user_id: owner.userId,
    business_name: shopName,
    business_type: 'Commerce',
    created_at: now,
    updated_at: now,
  };
  saveRecord(db, 'BUSINESS', { ownerId: businessId, row });
  setMember(db, { ...place, businessId, person: employee.pseudo });
  return employee.pseudo;
}

/** An account that no phone has signed in to yet. */
async function addAccount(firstName: string): Promise<{ userId: string; pseudo: string }> {
  const { address } = await openService();
  const reply = await fetch(`${address}/auth/signup-pseudo`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ firstName, lastName: 'Mensah', password: PASSWORD, deviceIdentifier: firstName }),
  });
  return reply.json();
}
