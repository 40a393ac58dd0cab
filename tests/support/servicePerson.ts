import { randomUUID } from 'node:crypto';
import type { BusinessRow } from '@/db/rows';
import { createAccount, createToken } from '../../local-service/accounts/accounts';
import { saveRecord } from '../../local-service/records';
import type { Service } from '../../local-service/service';

/** The status and the fields of the body. */
// biome-ignore lint/suspicious/noExplicitAny: each test knows the reply that it asks for.
export type Reply = Record<string, any> & { status: number };

/** Somebody whose phone asks the service, as far as a test of the service itself needs one. */
export interface ServicePerson {
  userId: string;
  phoneNumber: string;
  ask: (method: string, path: string, body?: object, key?: string) => Promise<Reply>;
}

let numbers = 90_000_000;

/** Several people may use one phone. */
export function addPerson(service: Service, firstName: string, phone?: string): ServicePerson {
  const phoneNumber = `+229${numbers++}`;
  const { user_id: userId } = createAccount(service.db, { firstName, phoneNumber });
  const token = createToken(service.db, { userId, byCode: false, phone });
  return {
    userId,
    phoneNumber,
    ask: async (method, path, body, key) => {
      const reply = await fetch(service.address + path, {
        method,
        headers: { Authorization: `Bearer ${token}`, ...(key && { 'Idempotency-Key': key }) },
        body: JSON.stringify(body),
      });
      return { status: reply.status, ...(await reply.json()) };
    },
  };
}

/** Returns the id of the business. */
export function addBusiness(
  service: Service,
  { userId }: Pick<ServicePerson, 'userId'>,
  name: string,
  columns: Partial<BusinessRow> = {},
): string {
  const id = randomUUID();
  const row = { id, owner_user_id: userId, business_name: name, ...columns };
  saveRecord(service.db, 'BUSINESS', { ownerId: id, row });
  return id;
}
