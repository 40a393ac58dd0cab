import { type Member, setMember } from '../../../local-service/development';
import { saveRecord } from '../../../local-service/records';
import { openService, type Phone } from './world';

const PASSWORD = 'Marche2026!';

/** Makes an account and a business on the phone, as someone new does; it ends at the home screen. */
export async function openShop({ page }: Phone, owner: string, shopName: string): Promise<void> {
  await page.getByPlaceholder('Ex. Awa Mensah').fill(owner);
  await page.getByPlaceholder('Mot de passe', { exact: true }).fill(PASSWORD);
  await page.getByPlaceholder('Confirmez le mot de passe').fill(PASSWORD);
  await page.getByRole('button', { name: 'Creer mon compte' }).click();
  await page.getByRole('button', { name: 'Continuer' }).click();
  await page.getByPlaceholder('Nom du commerce').fill(shopName);
  await page.getByRole('button', { name: 'Continuer' }).click();
  await page.getByRole('button', { name: shopName }).waitFor();
}

export async function signIn({ page }: Phone, identifier: string): Promise<void> {
  await page.getByRole('link', { name: /Se connecter$/ }).click();
  await page.getByPlaceholder('awa.mensah').fill(identifier);
  await page.getByPlaceholder('Mot de passe').last().fill(PASSWORD);
  await page.getByRole('button', { name: 'Se connecter' }).click();
}

interface Account {
  userId: string;
  /** What the person signs in with. */
  identifier: string;
}

/** An account that no phone has signed in to yet. */
async function addAccount(firstName: string): Promise<Account> {
  const { address } = await openService();
  const reply = await fetch(`${address}/auth/signup-pseudo`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ firstName, lastName: 'Mensah', password: PASSWORD, deviceIdentifier: firstName }),
  });
  const { userId, pseudo } = await reply.json();
  return { userId, identifier: pseudo };
}

/** A business of someone else, in which a new person works. Gives the identifier to sign in with. */
export async function hire(shopName: string, place: Pick<Member, 'role' | 'permissions'>): Promise<string> {
  const { db } = await openService();
  const owner = await addAccount('Awa');
  const employee = await addAccount('Kofi');
  const businessId = crypto.randomUUID();
  const now = new Date().toISOString();
  const row = {
    id: businessId,
    owner_user_id: owner.userId,
    business_name: shopName,
    business_type: 'Commerce',
    created_at: now,
    updated_at: now,
  };
  saveRecord(db, 'BUSINESS', { ownerId: businessId, row });
  setMember(db, { ...place, businessId, person: employee.identifier });
  return employee.identifier;
}
