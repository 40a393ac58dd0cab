/*
 * Takes shops to Ghana and Togo and checks that money, phone numbers and days come out right
 * there. A shop is signed up on the phone and synced, then its ids are read from the service,
 * because the profile route needs them. Phone numbers are checked in the form in which they are
 * dialled or stored, and days by carrying them between two phones in different time zones.
 */
import { listRecords } from '../../local-service/records';
import { signIn, signUp, typeNewArticle } from './support/people';
import { press, read, type } from './support/screen';
import { payAtTill } from './support/selling';
import { openPhone, openRoute, openService, type Phone, photograph, pullNow, syncNow } from './support/world';

/** Who has signed up last, with their shop. */
async function findPerson(): Promise<{ businessId: string; userId: string }> {
  const { db } = await openService();
  // The highest rowid is the business that reached the service last. The phone must have synced
  // before, or this finds an earlier shop or none.
  const businessId = db
    .prepare(`SELECT id FROM records WHERE type = 'BUSINESS' ORDER BY rowid DESC`)
    .pluck()
    .get() as string;
  return { businessId, userId: listRecords(db, 'BUSINESS', businessId)[0]!.owner_user_id };
}

/** Signs up, and gives the shop a number of its country. */
async function openShopIn(phone: Phone, country: string, number: string) {
  const identifier = await signUp(phone);
  await press(phone, /^Vendre/);
  await syncNow(phone);
  const person = await findPerson();
  await openRoute(phone, 'BusinessProfile', { ...person, initialMode: 'EDIT' });
  // The new shop starts with Benin although the phones of both callers are set to another time
  // zone, so the country has to be chosen by hand.
  await press(phone, 'Pays : Bénin, +229');
  await phone.page.getByPlaceholder('Chercher un pays...').fill(country);
  // The comma ends the name, so a longer name with the same beginning doesn't match.
  await press(phone, new RegExp(`^${country}, `));
  await type(phone, 'Numéro de téléphone', number);
  await press(phone, 'Enregistrer');
  // The button goes away when the edit is over; the callers move to another route right after
  // this.
  await phone.page.getByRole('button', { name: 'Enregistrer' }).waitFor({ state: 'hidden' });
  return { ...person, identifier };
}

/** The addresses that the phone is asked to open from now on, such as that of its dialler. */
async function watchCalls({ page }: Phone): Promise<string[]> {
  // The caller gets this very array, and it goes on filling after the return. Call this before the
  // first press on "Appeler", as earlier requests aren't recorded.
  const called: string[] = [];
  const devtools = await page.context().newCDPSession(page);
  // The browser sends events of the Page domain only once it is enabled. The requested navigation
  // is what can be seen of a "tel:" address, which never loads as a page.
  await devtools.send('Page.enable');
  devtools.on('Page.frameRequestedNavigation', ({ url }) => called.push(url));
  return called;
}

test('a shop in Accra sells, owes change and calls its customer', async () => {
  const phone = await openPhone({ locale: 'fr-GH', timezoneId: 'Africa/Accra' });
  await openShopIn(phone, 'Ghana', '030 212 3456');
  await openRoute(phone, 'MainTabs', { screen: 'Accueil' });
  await typeNewArticle(phone, 'Shito', '12,50');
  await press(phone, 'Ajouter à la vente');
  // The customer hands over 20,20 for 12,50, so 7,70 is owed and must stand in the field further
  // down.
  await payAtTill(phone, '20,20');
  await press(phone, /^Monnaie à rendre/);
  await press(phone, '+ Ajouter un nouveau client');
  await type(phone, 'Nom ou surnom', 'Kofi');
  await type(phone, 'Numéro de téléphone', '024 123 4567');
  await photograph(phone, 'accra-customer');
  await press(phone, 'Continuer');
  await press(phone, 'Nouvelle vente');

  const called = await watchCalls(phone);
  await press(phone, 'Clients');
  await press(phone, /^Kofi/);
  await press(phone, 'Appeler');
  await press(phone, /^Monnaie à rendre/);
  await phone.page.getByRole('textbox', { name: 'Montant à rendre maintenant' }).waitFor();
  expect(await phone.page.getByRole('textbox', { name: /^Montant à rendre/ }).inputValue()).toBe('7,70');
  await phone.page.getByRole('link', { name: /Appeler$/ }).click();
  await photograph(phone, 'accra-change');
  // One call from the customer's page and one from the change owed. The leading 0 of 024 123 4567
  // gives way to +233 in both.
  expect(called).toEqual(['tel:+233241234567', 'tel:+233241234567']);
});

test('a shop in Lomé enters three customers without touching the country', async () => {
  const phone = await openPhone({ timezoneId: 'Africa/Lome' });
  const { businessId } = await openShopIn(phone, 'Togo', '22 21 00 00');
  await openRoute(phone, 'MainTabs', { screen: 'Clients' });
  // The same kind of number in three spellings: without the country, with +228, and with 228 but
  // no plus. All must be stored as +228 and eight digits.
  for (const [name, number] of [
    ['Essi', '90 11 22 33'],
    ['Kossi', '+228 91 11 22 33'],
    ['Afi', '228 92 11 22 33'],
  ] as const) {
    await press(phone, 'Ajouter un client');
    await type(phone, 'Nom ou surnom', name);
    await type(phone, 'Numéro de téléphone', number);
    await photograph(phone, 'lome-customer');
    await press(phone, 'Enregistrer');
    await phone.page.getByRole('button', { name: new RegExp(`^${name}`) }).waitFor();
  }
  await syncNow(phone);
  const customers = listRecords((await openService()).db, 'CUSTOMER', businessId);
  // Sorted, so that the order in which the records are listed doesn't matter.
  expect(customers.map(({ phone_number }) => phone_number).sort()).toEqual([
    '+22890112233',
    '+22891112233',
    '+22892112233',
  ]);
});

// Benin is an hour ahead of Togo: midnight on the 20th in Benin is 23:00 on the 19th in Lomé. A
// day kept as a moment would slip back by one there.
test('a day that is chosen in Benin is the same in Togo, and the other way round', async () => {
  const [benin, togo] = [await openPhone(), await openPhone({ timezoneId: 'Africa/Lome' })];
  const identifier = await signUp(benin);
  await typeNewArticle(benin);
  await press(benin, 'Ajouter à la vente');
  await press(benin, 'Valider la vente');
  // Less than the price, so a rest remains that needs a customer and a day of payment.
  await type(benin, 'Montant reçu', '500');
  // Always the 20th of next month, a day that each month has. In December the month index 12 rolls
  // over to January of the next year. The calendars are therefore turned one month on before a day
  // is read or pressed.
  const next = new Date(new Date().getFullYear(), new Date().getMonth() + 1, 20);
  const month = next.toLocaleDateString('fr-FR', { month: 'long' });
  /** In the calendar that has just been opened. */
  const choose = async (phone: Phone, day: number) => {
    await press(phone, 'Mois suivant');
    await press(phone, `${day} ${month}`);
  };
  const readChosen = ({ page }: Phone, day: number) =>
    page.locator(`[aria-selected=true][aria-label="${day} ${month}"]`).waitFor();
  await press(benin, /^Date de recouvrement/);
  await choose(benin, 20);
  await press(benin, 'Encaisser');
  await press(benin, '+ Ajouter un nouveau client');
  await type(benin, 'Nom ou surnom', 'Kofi');
  await press(benin, 'Continuer');
  await press(benin, 'Nouvelle vente');
  await openRoute(benin, 'Quotes');
  await press(benin, 'Nouveau devis');
  await benin.page.getByPlaceholder(/^Cherchez un article/).fill('riz');
  await press(benin, /^Riz parfumé/);
  await press(benin, 'Aucune limite');
  await choose(benin, 20);
  await press(benin, 'Créer le devis');
  await read(benin, "Valable jusqu'au 20 ");
  await syncNow(benin);

  // The space after the day closes the number.
  const dueOn = (day: number) => new RegExp(`^Date de recouvrement prévue : ${day} `);
  await signIn(togo, identifier);
  await press(togo, 'Clients');
  await openRoute(togo, 'Debts');
  await read(togo, /\b20 /);
  await press(togo, /^Kofi/);
  await press(togo, dueOn(20));
  await press(togo, 'Mois suivant');
  await readChosen(togo, 20);
  await photograph(togo, 'due-day-in-togo');
  // Now the other way round: the day moves to the 21st in Togo, and goes to Benin through the sync
  // and pull below.
  await press(togo, `21 ${month}`);
  await togo.page.getByRole('button', { name: dueOn(21) }).waitFor();
  await openRoute(togo, 'Quotes');
  await press(togo, /^D-/);
  await read(togo, "Valable jusqu'au 20 ");
  await photograph(togo, 'validity-in-togo');
  await syncNow(togo);

  await pullNow(benin);
  await openRoute(benin, 'Debts');
  await press(benin, /^Kofi/);
  await press(benin, dueOn(21));
  await press(benin, 'Mois suivant');
  await readChosen(benin, 21);
});
