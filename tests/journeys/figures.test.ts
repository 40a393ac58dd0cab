import type { Page } from 'playwright-core';
import { addObservation } from '../../local-service/home/observations';
import { accounts, giveMoney } from '../../local-service/wallet/ledger';
import { unfitControls } from './support/controls';
import { signUp } from './support/people';
import { openPhone, openService, type Phone, photograph, syncNow } from './support/world';

let phone: Phone;
let page: Page;

const press = (name: string | RegExp) => page.getByRole('button', { name }).click();
const type = (name: string, text: string) => page.getByRole('textbox', { name }).fill(text);
const waitForCard = (name: RegExp) => page.getByRole('button', { name }).waitFor();

async function sellRice(): Promise<void> {
  await press('Valider la vente');
  await type('Montant reçu', '1500');
  await press('Encaisser');
  await press('Nouvelle vente');
}

test('the money of the day is there at once, also without a network, and advice leads on', async () => {
  const { db } = await openService();
  phone = await openPhone();
  page = phone.page;
  await signUp(phone);
  await press(/^Vendre/);
  await press('+ Nouvel article');
  await type('Nom', 'Riz parfumé');
  await type('Prix de vente', '1500');
  await press('Ajouter à la vente');
  await sellRice();
  await syncNow(phone);

  const businessId = db.prepare(`SELECT id FROM records WHERE type = 'BUSINESS'`).pluck().get() as string;
  giveMoney(db, accounts.business(businessId), 47_500);
  await press('Chiffres');
  await waitForCard(/^En boutique · aujourd'hui 1.500 F/);
  await waitForCard(/^En ligne via SORIMO · solde actuel 47.500 F/);
  expect(await unfitControls(page)).toEqual([]);
  await photograph(phone, 'figures');

  await page.context().setOffline(true);
  await press('Accueil');
  await press(/^Riz parfumé/);
  await sellRice();
  await press('Chiffres');
  await waitForCard(/^En boutique · aujourd'hui 3.000 F/);
  await press('Ce mois');
  await waitForCard(/^En boutique · ce mois 3.000 F/);
  await page.context().setOffline(false);

  addObservation(db, businessId, {
    rule_id: 'ROYAUME_BRANCH_INACTIVE',
    payload: JSON.stringify({ message: 'Chez Kossi ne vend plus.' }),
  });
  await syncNow(phone);
  await press('Accueil');
  await page.waitForTimeout(500);
  await press('Chiffres');
  await press('1 nouveau conseil SORIMO');
  await press(/Chez Kossi ne vend plus/);
  await page.getByText('Royaume').first().waitFor();
});
