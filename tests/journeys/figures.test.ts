/*
 * Follows a shop's figures from its first sale to a piece of advice. Till money comes from sales
 * on the phone, online money is booked in the service's ledger, and the observation is added there
 * too, to be pulled. The helpers use the phone and page that the test sets first.
 */
import type { Page } from 'playwright-core';
import { addObservation } from '../../local-service/home/observations';
import { accounts, giveMoney } from '../../local-service/wallet/ledger';
import { unfitControls } from './support/controls';
import { signUp, typeNewArticle } from './support/people';
import { press, read } from './support/screen';
import { payAtTill } from './support/selling';
import { openPhone, openService, type Phone, photograph, pullNow, syncNow } from './support/world';

let phone: Phone;
let page: Page;

const waitForCard = (name: RegExp) => page.getByRole('button', { name }).waitFor();

/**
 * Expects something in the cart already; 1500 is the price of the rice.
 */
async function sellRice(): Promise<void> {
  await payAtTill(phone, '1500');
  await press(phone, 'Nouvelle vente');
}

test('the money of the day is there at once, also without a network, and advice leads on', async () => {
  const { db } = await openService();
  phone = await openPhone();
  page = phone.page;
  await signUp(phone);
  await typeNewArticle(phone);
  await press(phone, 'Ajouter à la vente');
  await sellRice();
  await syncNow(phone);

  const businessId = db.prepare(`SELECT id FROM records WHERE type = 'BUSINESS'`).pluck().get() as string;
  giveMoney(db, accounts.business(businessId), 47_500);
  await press(phone, 'Chiffres');
  // The dots in 1.500 and 47.500 match whatever character parts the thousands.
  await waitForCard(/^En boutique · aujourd'hui 1.500 F/);
  await waitForCard(/^En ligne via SORIMO · solde actuel 47.500 F/);
  expect(await unfitControls(page)).toEqual([]);
  await photograph(phone, 'figures');

  await page.context().setOffline(true);
  await press(phone, 'Accueil');
  await press(phone, /^Riz parfumé/);
  await sellRice();
  await press(phone, 'Chiffres');
  // The second sale can't have reached the service, so 3 000 shows that the phone adds up its own
  // sales.
  await waitForCard(/^En boutique · aujourd'hui 3.000 F/);
  await press(phone, 'Ce mois');
  await waitForCard(/^En boutique · ce mois 3.000 F/);
  await page.context().setOffline(false);

  addObservation(db, businessId, {
    rule_id: 'ROYAUME_BRANCH_INACTIVE',
    payload: JSON.stringify({ message: 'Chez Kossi ne vend plus.' }),
  });
  // The observation was written straight into the service, so the phone has to fetch it before the
  // count of new advice can appear.
  await pullNow(phone);
  await press(phone, 'Accueil');
  await press(phone, 'Chiffres');
  await press(phone, '1 nouveau conseil SORIMO');
  await press(phone, /Chez Kossi ne vend plus/);
  await read(phone, 'Royaume');
});
