import { press, read, type } from './screen';
import { openService, type Phone } from './world';

// Screens below the one on top stay on the page: only `getByRole` leaves them out.

export const PASSWORD = 'Marche2026!';

/**
 * Makes an account on a new phone and names its shop; gives the identifier to sign in with elsewhere.
 * From the shop's name on, the app speaks the phone's language.
 */
export async function signUp(phone: Phone, name = 'Awa Mensah', shop = 'Chez Awa'): Promise<string> {
  const identifier = await createAccount(phone, name);
  await phone.page.getByPlaceholder(/^(Nom du commerce|Business name)$/).fill(shop);
  await phone.page.getByRole('button', { name: /^(Continuer|Continue)$/ }).click();
  return identifier;
}

/** Fills in the sign-up screen and reads the new identifier. */
export async function createAccount({ page }: Phone, name: string): Promise<string> {
  await page.getByRole('textbox', { name: 'Nom complet' }).fill(name);
  await page.getByRole('textbox', { name: 'Mot de passe', exact: true }).fill(PASSWORD);
  await page.getByRole('textbox', { name: 'Confirmez le mot de passe' }).fill(PASSWORD);
  await page.getByRole('button', { name: 'Creer mon compte' }).click();
  const identifier = await page.getByText(/^[a-z]+\.[a-z0-9.]+$/).innerText();
  await page.getByRole('button', { name: 'Continuer' }).click();
  return identifier;
}

/** Signs in on a phone that shows the sign-up screen. */
export async function signIn({ page }: Phone, identifier: string, password = PASSWORD): Promise<void> {
  await page.getByText('Se connecter', { exact: true }).click();
  await page.getByRole('textbox', { name: 'Identifiant de connexion' }).fill(identifier);
  await page.getByRole('textbox', { name: 'Mot de passe', exact: true }).fill(password);
  await page.getByRole('button', { name: 'Se connecter', exact: true }).click();
}

/** From the sign-up screen of a new phone. */
export async function enterNumber(phone: Phone, number: string): Promise<void> {
  await phone.page.getByRole('link', { name: /^Deja un compte/ }).click();
  await phone.page.getByRole('link', { name: 'Se connecter avec un numero de telephone' }).click();
  await type(phone, 'Numéro de téléphone', number);
  await press(phone, 'Continuer');
}

/** Types the code that the service has just sent to a number, given by its last digits. */
export async function typeSentCode(phone: Phone, digits: string): Promise<void> {
  await read(phone, 'Corriger le numéro');
  const sent = (await openService()).db.prepare('SELECT code FROM codes WHERE phone_number LIKE ?').pluck();
  await type(phone, 'Code reçu par SMS', String(sent.get(`%${digits}`)));
}

/** Begins a sale with an article that the shop doesn't have yet, up to its last press. */
export async function typeNewArticle(phone: Phone, name = 'Riz parfumé', price = '1500'): Promise<void> {
  await press(phone, /^Vendre/);
  await press(phone, '+ Nouvel article');
  await type(phone, 'Nom', name);
  await type(phone, 'Prix de vente', price);
}

/** Stands in front of the network at the first visit. */
export async function readGuide(phone: Phone): Promise<void> {
  await read(phone, 'Bienvenue sur le Réseau SORIMO');
  for (let step = 1; step < 5; step++) await press(phone, 'Suivant');
  await press(phone, 'Commencer à explorer');
}
