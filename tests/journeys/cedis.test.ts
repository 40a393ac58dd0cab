/*
 * Walks a shop that was switched to cedis through sale, debt, quote, histories, dashboard and
 * journal, looking for amounts still shown in F. The article is entered while the shop still
 * counts in F; the service then changes the currency and adds an expense, and a pull brings both
 * to the phone. From there on, `readCedis` waits for a text on each screen and has `francsOn`
 * search what is visible. The steps depend on each other: the sale on credit makes the debt that
 * is repaid later and found again in the history.
 */
import { randomUUID } from 'node:crypto';
import { changeRecord, findRecord, saveRecord } from '../../local-service/records';
import { signUp, typeNewArticle } from './support/people';
import { press, read, type } from './support/screen';
import { openPhone, openRoute, openService, type Phone, photograph, pullNow } from './support/world';

/** Texts in view that name an amount in F CFA. */
const francsOn = ({ page }: Phone): Promise<string[]> =>
  page.evaluate(() => {
    const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    const found: string[] = [];
    while (texts.nextNode()) {
      const { parentElement, textContent } = texts.currentNode;
      // Leaves out text that isn't rendered or that lies under an `aria-hidden` ancestor, so a
      // screen kept in the background can't report its old amounts.
      const isSeen = parentElement?.checkVisibility() && !parentElement.closest('[aria-hidden="true"]');
      // The code of a phone within a receipt's number can end like an amount, such as 986F.
      const text = textContent!.replace(/-\u2060?[0-9A-F]{4}(?=-)/g, '');
      // Finds "12,50 F", "500F", "F CFA" and "(F)". The word boundary lets "3 Fois" pass, as the F
      // there begins a longer word.
      if (isSeen && /\d\s?F(CFA)?\b|F CFA|\(F\)/.test(text)) found.push(text);
    }
    return found;
  });

test('a shop whose owner chooses cedis on another phone reads them from the first article to the journal', async () => {
  const { db } = await openService();
  const phone = await openPhone();
  await signUp(phone);
  await typeNewArticle(phone, 'Shito', '12,50');
  await press(phone, 'Ajouter à la vente');
  await read(phone, '12,50 F');
  await pullNow(phone);
  const businessId = db.prepare(`SELECT id FROM records WHERE type = 'BUSINESS'`).pluck().get() as string;
  const { row: business } = findRecord(db, 'BUSINESS', businessId)!;
  // Changed at the service, so the phone learns of it by the next pull and not from its own
  // settings.
  changeRecord(db, 'BUSINESS', businessId, { default_currency: 'GHS' });
  const at = new Date().toISOString();
  const expense = {
    id: randomUUID(),
    business_id: businessId,
    expense_date: at,
    amount: 5.25,
    description: 'Piment',
    expense_status: 'ACTIVE',
    created_by_user_id: business.owner_user_id,
    created_at: at,
    updated_at: at,
  };
  saveRecord(db, 'EXPENSE', { ownerId: businessId, row: expense });
  await pullNow(phone);

  /** Waits for an amount and looks at everything around it. */
  const readCedis = async (amount: string | RegExp) => {
    await read(phone, amount);
    // Comparing with an empty list makes a failure print the very texts that still name francs.
    expect(await francsOn(phone)).toEqual([]);
  };
  // The number stays 12,50: the currency changes, and nothing is converted.
  await readCedis('12,50 GH₵');
  await press(phone, 'Valider la vente');
  // Paying 2,50 of 12,50 leaves a debt of 10, which the list of clients must show below.
  await type(phone, 'Montant reçu', '2,50');
  await readCedis('GH₵');
  await press(phone, /^Date de recouvrement/);
  const today = new Date();
  // Builds the label of today's button from the day and the French month name.
  await press(phone, `${today.getDate()} ${today.toLocaleDateString('fr-FR', { month: 'long' })}`);
  await press(phone, 'Encaisser');
  await press(phone, '+ Ajouter un nouveau client');
  await type(phone, 'Nom ou surnom', 'Kofi');
  await press(phone, 'Continuer');
  await readCedis('12,50 GH₵');
  await press(phone, 'Nouvelle vente');

  await press(phone, 'Clients');
  await readCedis(/10 GH₵/);
  await press(phone, /^Kofi/);
  await readCedis('12,50 GH₵');
  await press(phone, /^Dette en cours/);
  await type(phone, 'Montant reçu (GH₵)', '12');
  await press(phone, 'Encaisser');
  // 12 received for a debt of 10 gives 2 back.
  await readCedis('Monnaie à rendre créée : 2 GH₵');
  await photograph(phone, 'cedis-debt');
  await press(phone, "Confirmer l'encaissement");
  await readCedis('Dette entièrement remboursée');
  await press(phone, 'Nouvelle vente');

  await openRoute(phone, 'Quotes');
  await press(phone, 'Nouveau devis');
  await phone.page.getByPlaceholder(/^Cherchez un article/).fill('shito');
  await press(phone, /^Shito/);
  await readCedis('12,50 GH₵ / unité');
  await press(phone, 'Créer le devis');
  await readCedis('Partager (PDF)');
  await openRoute(phone, 'Quotes');
  await readCedis('12,50 GH₵');
  for (const route of ['Catalogue', 'SalesHistory']) {
    await openRoute(phone, route);
    await readCedis('12,50 GH₵');
  }
  await press(phone, /^Shito/);
  await readCedis('Dette client entièrement remboursée');
  // What a purchase on another phone has cost.
  await openRoute(phone, 'ExpenseHistory');
  // This expense was never typed on the phone; it came with the pull, as 5.25, and is shown with a
  // comma.
  await readCedis('5,25 GH₵');
  await press(phone, /^Piment/);
  await readCedis('5,25 GH₵');
  await openRoute(phone, 'MainTabs', { screen: 'Dashboard' });
  await readCedis(/GH₵/);
  await press(phone, 'Menu');
  await press(phone, "Journal d'activité");
  await readCedis('12,50 GH₵');
  await photograph(phone, 'cedis-journal');
});
