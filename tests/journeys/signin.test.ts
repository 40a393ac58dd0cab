/*
 * Walks the ways into an account: a number alone, a number with a password, a code, or a name with
 * a password. The service starts with a fixed code, so the tests can type it without receiving a
 * message. Each test opens its own phones, but the database is shared, so counts are narrowed by
 * number or taken relative to an earlier count. Failures come in two kinds: `pressTwice` cuts the
 * line before the press, whereas `pressUntilHeard` loses just the reply, when the service may
 * already have acted.
 */
import type { Locator } from 'playwright-core';
import { createAccount, hashPassword } from '../../local-service/accounts/accounts';
import { enterNumber, PASSWORD, createAccount as signUp, typeNewArticle } from './support/people';
import { button, press, read, type } from './support/screen';
import { payAtTill } from './support/selling';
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
  // Nothing is typed again before this press, so it succeeds only if the screen kept its input
  // through the failure.
  await target.click();
}

beforeAll(() => openService({ code: CODE }));

test('a shop opened with a number alone keeps its offline work once the number is confirmed', async () => {
  const number = '90112233';
  const first = await openPhone();
  await enterNumber(first, number);
  await button(first, 'Créer un compte avec ce numéro').click();
  await type(first, 'Nom du commerce', 'Chez Esi');
  // Cut before the shop is created, so the shop, its article and the restart that follows all rely
  // on what the phone has stored.
  await first.setOnline(false);
  await button(first, 'Continuer').click();
  await openRoute(first, 'Catalogue');
  await button(first, '+ Ajouter un élément').click();
  await type(first, 'Nom', 'Savon');
  await type(first, 'Prix', '500');
  await button(first, 'Enregistrer').click();
  // The space before the currency may be a no-break space, which `\s` matches and a typed space in
  // the pattern would not.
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
  // Sends the article up. The second phone starts with nothing stored, so finding 'Savon' there
  // shows that the offline work reached the account.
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
  // The link itself needs the line to move on to the code, so it is put through the same failure
  // as the buttons.
  await pressTwice(third, third.page.getByRole('link', { name: /^Mot de passe oublié/ }));
  await type(third, 'Code reçu par SMS', CODE);
  await pressTwice(third, button(third, 'Continuer'));
  await button(third, 'Chez Esi').waitFor();
});

test('a shop opened with a wrong digit gets its right number, and all that it sold arrives', async () => {
  const { db } = await openService();
  const phone = await openPhone();
  const { page } = phone;
  // The last digit is wrong: 5 where the right number, typed later, has 4. The shop can sell all
  // the same, because no code has been asked for yet.
  await enterNumber(phone, '0191223345');
  await button(phone, 'Créer un compte avec ce numéro').click();
  await type(phone, 'Nom du commerce', 'Chez Kossi');
  await button(phone, 'Continuer').click();
  await typeNewArticle(phone);
  await press(phone, 'Ajouter à la vente');
  await payAtTill(phone, '1500');
  await press(phone, 'Nouvelle vente');

  // Runs twice, once with the wrong number and once with the corrected one. It stops when the code
  // field is visible and leaves the code to the caller, since the first round goes on to correct
  // the number instead.
  const choosePassword = async () => {
    await openRoute(phone, 'MainTabs', { screen: 'Accueil' });
    await button(phone, 'Créer maintenant').click();
    await type(phone, 'Nouveau mot de passe', PASSWORD);
    await type(phone, 'Confirmez le mot de passe', PASSWORD);
    await button(phone, 'Confirmer').click();
    await page.getByPlaceholder('000000').waitFor();
  };
  await choosePassword();
  const correct = page.getByRole('link', { name: 'Corriger le numéro' });
  await correct.waitFor();
  await photograph(phone, 'otp-correct');
  await correct.click();
  await type(phone, 'Numéro de téléphone', '91223344');
  await photograph(phone, 'phone-correct');
  await button(phone, 'Enregistrer').click();
  // Eight digits were typed, and the number shows with 01 in front: 91223344 becomes 0191223344.
  await button(phone, /^Téléphone, .*0191223344/).waitFor();
  // After the restart the code screen must still show the corrected number, so the correction has
  // to be stored on the phone.
  await phone.restart();

  await choosePassword();
  await read(phone, /^\+229\s01\s91\s22\s33\s44$/);
  await type(phone, 'Code reçu par SMS', CODE);
  await button(phone, 'Continuer').click();
  await button(phone, 'Chez Kossi').waitFor();
  await syncNow(phone);
  // Joins each sale to the account of the person who made it. A count of 1 means that the sale
  // made under the wrong number now belongs to the account with the right one.
  const sales = db.prepare(
    `SELECT count(*) FROM records JOIN accounts ON user_id = body ->> 'created_by_user_id'
     WHERE type = 'SALE' AND phone_number = '+2290191223344'`,
  );
  expect(sales.pluck().get()).toBe(1);

  // The number as it was written before leads to the same shop.
  const other = await openPhone();
  await enterNumber(other, '91223344');
  await type(other, 'Votre mot de passe', PASSWORD);
  await button(other, 'Continuer').click();
  await button(other, 'Chez Kossi').waitFor();
});

test('both ways to write a number lead to one account, in each country that has two', async () => {
  const { db } = await openService();
  const phone = await openPhone();
  await phone.page.getByRole('link', { name: /^Deja un compte/ }).click();
  await phone.page.getByRole('link', { name: 'Se connecter avec un numero de telephone' }).click();
  const enter = async (number: string) => {
    await type(phone, 'Numéro de téléphone', number);
    await press(phone, 'Continuer');
  };
  // Waiting for the selling button first also proves that the preceding sign-in reached the shop.
  // It ends by signing out, which brings back the number field that `enter` fills in the next
  // round.
  const signOut = async () => {
    await button(phone, /^Vendre/).waitFor();
    await press(phone, 'Menu');
    await press(phone, 'Paramètres');
    await press(phone, 'Se déconnecter');
    await press(phone, 'Confirmer la déconnexion');
  };
  // Each pair writes one number in two ways. For +229 the longer form has 01 in front of the eight
  // digits; for +233 and +234 one form has an extra 0 after the country code.
  for (const [begun, other] of [
    ['+229 97 33 44 55', '+229 01 97 33 44 55'],
    ['+233 024 133 4455', '+233 24 133 4455'],
    ['+234 803 133 4455', '+234 0803 133 4455'],
  ]) {
    await enter(begun!);
    await press(phone, 'Créer un compte avec ce numéro');
    await type(phone, 'Nom du commerce', `Chez ${begun}`);
    await press(phone, 'Continuer');
    await signOut();
    // The second spelling is entered without a line, so the phone itself has to recognise it as
    // the shop it already holds.
    await phone.setOnline(false);
    await enter(other!);
    await button(phone, `Chez ${begun}`).waitFor();
    await phone.setOnline(true);
    await signOut();
  }
  // Here the account is made directly in the database under one spelling, and the phone has not
  // met it before. Entering the other spelling must lead to the password field, so this time the
  // service does the matching. The account has no shop yet, hence the step that names one.
  for (const [known, typed] of [
    ['+22997445566', '+229 01 97 44 55 66'],
    ['+2330241445566', '+233 24 144 5566'],
    ['+2348031445566', '+234 0803 144 5566'],
  ]) {
    createAccount(db, { firstName: 'Awa', phoneNumber: known!, password: hashPassword(PASSWORD) });
    await enter(typed!);
    await type(phone, 'Votre mot de passe', PASSWORD);
    await press(phone, 'Continuer');
    await type(phone, 'Nom du commerce', 'Chez Awa');
    await press(phone, 'Continuer');
    await signOut();
  }
  // All three accounts made above end in 445566, and so do the other spellings. If a typed
  // spelling had opened an account of its own, the count would be above 3.
  const accounts = db.prepare(`SELECT count(*) FROM accounts WHERE phone_number LIKE '%445566'`);
  expect(accounts.pluck().get()).toBe(3);
});

test('without a connection each step says so, keeps what was typed and works afterwards', async () => {
  const phone = await openPhone({ theme: 'clair' });
  const { page } = phone;

  await type(phone, 'Nom complet', 'Yao Kouassi');
  // Without `exact` the name would also match the field 'Confirmez le mot de passe', as Playwright
  // compares names by part and ignores case.
  await page.getByRole('textbox', { name: 'Mot de passe', exact: true }).fill(PASSWORD);
  await type(phone, 'Confirmez le mot de passe', PASSWORD);
  await pressTwice(phone, button(phone, 'Creer mon compte'));
  // The identifier is made from the typed name: 'Yao Kouassi' gives 'yao.kouassi'.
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
  // The number is not typed again, so it must still be in the field after the failed attempt.
  await button(other, 'Continuer').click();
  await button(other, 'Créer un compte avec ce numéro').click();
  await other.page.getByPlaceholder('Nom du commerce').waitFor();
});

test('a sign-up and a code whose replies are lost: pressed again, one account, and in', async () => {
  const { db } = await openService();
  const countAccounts = () => db.prepare('SELECT count(*) FROM accounts').pluck().get() as number;
  // Earlier tests have left accounts in the shared database, so the check is relative. The sign-up
  // and the code add one account each, giving `before + 2`; a repeated request that made another
  // would exceed it.
  const before = countAccounts();
  // The person sees the same message as without a line, although the request was sent. The second
  // press repeats it, and the service has to answer that repeat without creating anything twice.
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
  // The phone was taken straight to the code screen, skipping the step that asks for a code. The
  // test makes that request itself, before the code is typed.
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
  await signUp(phone, 'Abena Owusu');
  await type(phone, 'Business name', 'Abena Stores');
  await button(phone, 'Continue').click();
  await button(phone, /^Sell/).waitFor();
  // After the restart the shop must come back in English without another sign-in.
  await phone.restart();
  await button(phone, /^Sell/).waitFor();
});
