import type { Locator } from 'playwright-core';
import { createAccount, PASSWORD } from './support/people';
import { button, read, type } from './support/screen';
import {
  loseNextReply,
  openPhone,
  openRoute,
  openService,
  type Phone,
  photograph,
  syncNow,
} from './support/world';

const CODE = '123456';

const NO_CONNECTION = 'Connexion impossible. Vérifiez votre accès Internet et réessayez.';

/** Presses without a line, sees it told, and presses again with one. */
async function pressTwice(phone: Phone, target: Locator): Promise<void> {
  // What leads to it may still need the line.
  await target.waitFor();
  await phone.setOnline(false);
  await target.click();
  await read(phone, NO_CONNECTION);
  await phone.setOnline(true);
  await target.click();
}

beforeAll(() => openService({ code: CODE }));

/** From the sign-up screen of a new phone. */
async function enterNumber(phone: Phone, number: string): Promise<void> {
  await phone.page.getByRole('link', { name: /^Deja un compte/ }).click();
  await phone.page.getByRole('link', { name: 'Se connecter avec un numero de telephone' }).click();
  await type(phone, 'Numéro de téléphone', number);
  await button(phone, 'Continuer').click();
}

test('a shop opened with a number alone keeps its offline work once the number is confirmed', async () => {
  const number = '90112233';
  const first = await openPhone();
  await enterNumber(first, number);
  await button(first, 'Créer un compte avec ce numéro').click();
  await type(first, 'Nom du commerce', 'Chez Esi');
  await first.setOnline(false);
  await button(first, 'Continuer').click();
  await openRoute(first, 'Catalogue');
  await button(first, '+ Ajouter un élément').click();
  await type(first, 'Nom', 'Savon');
  await type(first, 'Prix', '500');
  await button(first, 'Enregistrer').click();
  await button(first, /^Savon, 500\sF/).waitFor();
  await first.restart();

  await first.setOnline(true);
  await button(first, 'Créer maintenant').click();
  await type(first, 'Nouveau mot de passe', PASSWORD);
  await type(first, 'Confirmez le mot de passe', PASSWORD);
  await button(first, 'Confirmer').click();
  await type(first, 'Code reçu par SMS', CODE);
  await photograph(first, 'otp');
  await button(first, 'Continuer').click();
  await button(first, 'Chez Esi').waitFor();
  await syncNow(first);

  const second = await openPhone();
  await enterNumber(second, number);
  await type(second, 'Votre mot de passe', 'Marche2025!');
  await button(second, 'Continuer').click();
  await read(second, 'Numéro ou mot de passe incorrect.');
  await type(second, 'Votre mot de passe', PASSWORD);
  await pressTwice(second, button(second, 'Continuer'));
  await button(second, 'Chez Esi').waitFor();
  await openRoute(second, 'Catalogue');
  await button(second, /^Savon, 500\sF/).waitFor();

  const third = await openPhone();
  await enterNumber(third, number);
  await pressTwice(third, third.page.getByRole('link', { name: /^Mot de passe oublié/ }));
  await type(third, 'Code reçu par SMS', CODE);
  await pressTwice(third, button(third, 'Continuer'));
  await button(third, 'Chez Esi').waitFor();
});

test('without a connection each step says so, keeps what was typed and works afterwards', async () => {
  const phone = await openPhone({ theme: 'clair' });
  const { page } = phone;

  await type(phone, 'Nom complet', 'Yao Kouassi');
  await page.getByRole('textbox', { name: 'Mot de passe', exact: true }).fill(PASSWORD);
  await type(phone, 'Confirmez le mot de passe', PASSWORD);
  await pressTwice(phone, button(phone, 'Creer mon compte'));
  await read(phone, 'yao.kouassi');
  await phone.restart();

  // The identifier is shown again, and leads into the shop without a connection too.
  await read(phone, 'yao.kouassi');
  await phone.setOnline(false);
  await button(phone, 'Continuer').click();
  await page.getByPlaceholder('Nom du commerce').waitFor();

  const other = await openPhone();
  await other.setOnline(false);
  await enterNumber(other, '90445566');
  await read(other, /^Connexion difficile/);
  await other.setOnline(true);
  await button(other, 'Continuer').click();
  await button(other, 'Créer un compte avec ce numéro').click();
  await other.page.getByPlaceholder('Nom du commerce').waitFor();
});

test('a sign-up and a code whose replies are lost: pressed again, one account, and in', async () => {
  const { db } = await openService();
  const countAccounts = () => db.prepare('SELECT count(*) FROM accounts').pluck().get() as number;
  const before = countAccounts();
  const pressUntilHeard = async (phone: Phone, path: string, name: string) => {
    await loseNextReply(phone, path);
    await button(phone, name).click();
    await read(phone, NO_CONNECTION);
    await button(phone, name).click();
  };
  const phone = await openPhone();
  await type(phone, 'Nom complet', 'Ama Owusu');
  await phone.page.getByRole('textbox', { name: 'Mot de passe', exact: true }).fill(PASSWORD);
  await type(phone, 'Confirmez le mot de passe', PASSWORD);
  await pressUntilHeard(phone, '/auth/signup-pseudo', 'Creer mon compte');
  await read(phone, 'ama.owusu');
  await button(phone, 'Continuer').click();
  await phone.page.getByPlaceholder('Nom du commerce').waitFor();

  const other = await openPhone();
  const phoneNumber = '+2290190778899';
  await openRoute(other, 'Otp', { phoneNumber });
  await fetch(`${(await openService()).address}/auth/request-otp`, {
    method: 'POST',
    body: JSON.stringify({ phoneNumber }),
  });
  await type(other, 'Code reçu par SMS', CODE);
  await pressUntilHeard(other, '/auth/verify-otp', 'Continuer');
  await other.page.getByPlaceholder('Nom du commerce').waitFor();
  expect(countAccounts()).toBe(before + 2);
});

test('a phone set to English shows English, from the sign-up on', async () => {
  const phone = await openPhone({ locale: 'en-GB', theme: 'nuit' });
  await createAccount(phone, 'Abena Owusu');
  await type(phone, 'Business name', 'Abena Stores');
  await button(phone, 'Continue').click();
  await button(phone, /^Sell/).waitFor();
  await phone.restart();
  await button(phone, /^Sell/).waitFor();
});
