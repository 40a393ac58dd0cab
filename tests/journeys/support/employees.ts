import { randomUUID } from 'node:crypto';
import { nowISO } from '@/db/ids';
import type { ArticleRow, BusinessRow } from '@/db/rows';
import { type Member, setMember } from '../../../local-service/access';
import { choosePseudo, createAccount, hashPassword } from '../../../local-service/accounts/accounts';
import { DEMO_OWNER } from '../../../local-service/demo/people';
import { type RecordRow, saveRecord } from '../../../local-service/records';
import { PASSWORD, signIn } from './people';
import { openPhone, openService, type Phone } from './world';

type Place = Pick<Member, 'role' | 'permissions'>;

export interface ServerShop {
  businessId: string;
  ownerId: string;
  /** What the owner signs in with. */
  identifier: string;
}

/** A shop that the server already knows, with what its owner can't set on a screen yet; a further one of who has one. */
export async function addShop(
  name: string,
  columns: Partial<BusinessRow> = {},
  first?: ServerShop,
): Promise<ServerShop> {
  const { db } = await openService();
  const owner = first ? { userId: first.ownerId, pseudo: first.identifier } : await addAccount('Awa');
  const businessId = randomUUID();
  const now = nowISO();
  const row: RecordRow = {
    id: businessId,
    owner_user_id: owner.userId,
    business_name: name,
    business_type: 'Commerce',
    created_at: now,
    updated_at: now,
    ...columns,
  };
  saveRecord(db, 'BUSINESS', { ownerId: businessId, row });
  setMember(db, { businessId, person: owner.pseudo, role: 'OWNER' });
  return { businessId, ownerId: owner.userId, identifier: owner.pseudo };
}

/** A phone on which somebody has signed in and can sell. */
export async function openSignedIn(
  { identifier, password }: Pick<ServerShop, 'identifier'> & { password?: string },
  options?: Parameters<typeof openPhone>[0],
): Promise<Phone> {
  const phone = await openPhone(options);
  await signIn(phone, identifier, password);
  await phone.page.getByRole('button', { name: /^Vendre/ }).waitFor();
  return phone;
}

/** The same for the owner of the demo's shop. */
export const openDemoOwner = (options?: Parameters<typeof openPhone>[0]): Promise<Phone> =>
  openSignedIn({ identifier: DEMO_OWNER.pseudo, password: DEMO_OWNER.password }, options);

/** Something that the shop sells, also online when it is open there. Gives its id. */
export async function addArticle(
  { businessId, ownerId }: Omit<ServerShop, 'identifier'>,
  columns: Partial<ArticleRow>,
): Promise<string> {
  const { db } = await openService();
  const id = randomUUID();
  const now = nowISO();
  const row: RecordRow = {
    id,
    business_id: businessId,
    article_type: 'PRODUCT',
    status: 'ACTIVE',
    boutique_visible: 1,
    created_by_user_id: ownerId,
    created_at: now,
    updated_at: now,
    ...columns,
  };
  saveRecord(db, 'ARTICLE', { ownerId: businessId, row });
  return id;
}

/** A new person in a shop. Gives the identifier that the person signs in with. */
export async function addEmployee({ businessId }: ServerShop, place: Place): Promise<string> {
  const { db } = await openService();
  const { pseudo } = await addAccount('Kofi');
  setMember(db, { ...place, businessId, person: pseudo });
  return pseudo;
}

/** The same in a shop of someone else, of which nothing more is needed. */
export const hire = async (shopName: string, place: Place): Promise<string> =>
  addEmployee(await addShop(shopName), place);

/** An account that no phone has signed in to yet. */
async function addAccount(firstName: string): Promise<{ userId: string; pseudo: string }> {
  const { db } = await openService();
  const lastName = 'Mensah';
  const pseudo = choosePseudo(db, firstName, lastName);
  const password = hashPassword(PASSWORD);
  return { userId: createAccount(db, { firstName, lastName, pseudo, password }).user_id, pseudo };
}
