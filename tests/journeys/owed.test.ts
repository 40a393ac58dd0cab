/*
 * Plays one credit sale through to its end and checks the service's records after the steps that
 * move money. The helpers read the service's database, while the journey drives the screens, so a
 * sync or a wait stands between an action and the count that depends on it. The amounts build on
 * one another: 5 000 paid at the sale, then 4 000 and 9 000 collected, 3 000 given back and 15 000
 * taken out by the cancellation. The second phone learns of the first one's work through the
 * service, which must therefore have received it before that phone signs in.
 */
import type { FinancialMovementRow } from '@/db/rows';
import type { EntityType } from '@/db/syncQueue';
import { listRecords } from '../../local-service/records';
import { unfitControls } from './support/controls';
import { signIn, signUp, typeNewArticle } from './support/people';
import { printShared } from './support/print';
import { press, pressTwice, read, type } from './support/screen';
import {
  openPhone,
  openRoute,
  openService,
  type Phone,
  photograph,
  pullNow,
  syncNow,
  waitUntil,
} from './support/world';

// A sale on credit, from the first payment to its cancellation, on two phones.

const recordsOf = async (entityType: EntityType) => {
  const { db } = await openService();
  // Takes the first business found, which is enough because one sign-up happens in this test.
  // Before that sign-up the value would be undefined, whatever the cast says.
  const [business] = db.prepare(`SELECT id FROM records WHERE type = 'BUSINESS'`).pluck().all() as [string];
  return listRecords(db, entityType, business);
};

/**
 * Nets the movements that the service holds, so a phone's work counts here once it has been
 * synced. Anything but IN is subtracted, and no movement at all gives 0.
 */
const till = async () =>
  ((await recordsOf('FINANCIAL_MOVEMENT')) as FinancialMovementRow[]).reduce(
    (sum, { direction, amount }) => sum + (direction === 'IN' ? amount : -amount),
    0,
  );

const expectFit = async ({ page }: Phone) => expect(await unfitControls(page)).toEqual([]);

/** What the customers tab says of the customer. */
async function openCustomer(phone: Phone): Promise<string> {
  await phone.page.getByRole('button', { name: 'Clients' }).click();
  const row = phone.page.getByRole('button', { name: /^Kofi/ });
  await row.waitFor();
  await expectFit(phone);
  // Read before the click, which leaves the list for the customer's own screen.
  const label = await row.getAttribute('aria-label');
  await row.click();
  await phone.page.getByRole('button', { name: 'Infos' }).waitFor();
  await expectFit(phone);
  // French number formatting puts no-break spaces between thousands. The pattern matches those
  // too, so callers can compare with plain spaces, as in "10 000 F".
  return label!.replace(/\s/g, ' ');
}

test('what is owed comes back, too much of it too, on two phones and without a line', async () => {
  const first = await openPhone({ deviceScaleFactor: 3 });
  const identifier = await signUp(first);
  const { address } = await openService();
  await typeNewArticle(first, 'Riz parfumé', '15000');
  await press(first, 'Ajouter à la vente');
  await press(first, 'Valider la vente');
  await type(first, 'Montant reçu', '5000');
  await press(first, /^Date de recouvrement/);
  const today = new Date();
  // The day's button is named by day and French month, such as "5 mars".
  await press(first, `${today.getDate()} ${today.toLocaleDateString('fr-FR', { month: 'long' })}`);
  await press(first, 'Encaisser');
  await press(first, '+ Ajouter un nouveau client');
  await type(first, 'Nom ou surnom', 'Kofi');
  await press(first, 'Continuer');
  await press(first, 'Nouvelle vente');

  expect(await openCustomer(first)).toContain('Dette : 10 000 F');
  await press(first, /^Dette en cours/);
  await type(first, 'Montant reçu (F)', '4 000');
  await expectFit(first);
  await press(first, 'Encaisser');
  await photograph(first, 'debt-to-confirm');
  // The second press must not collect again: the service is expected to hold two payments, the one
  // of the sale and this one.
  await pressTwice(first, "Confirmer l'encaissement");
  await read(first, 'Dette partiellement remboursée');
  const collectedAt = Date.now();
  // By itself: until then, another phone could collect the same debt.
  await waitUntil(async () => (await recordsOf('SALE_PAYMENT')).length === 2);
  expect(Date.now() - collectedAt).toBeLessThan(10_000);
  const receipt = await printShared(first, 'debt', 'Partager le reçu');
  await syncNow(first);
  const payments = await recordsOf('SALE_PAYMENT');
  expect(payments).toHaveLength(2);
  // The second payment is the collection, so the printed code must lead to it and not to the 5 000
  // of the sale.
  expect(receipt).toMatchObject({ pages: 1, code: `${address}/v/r/${payments[1]!.id}` });

  await first.setOnline(false);
  await openRoute(first, 'Debts');
  await press(first, /^Kofi/);
  await read(first, 'Versements déjà effectués');
  await type(first, 'Montant reçu (F)', '9000');
  await press(first, 'Encaisser');
  // 10 000 owed less 4 000 collected leaves 6 000, and 9 000 received exceeds that by 3 000.
  await read(first, 'Monnaie à rendre créée : 3 000 F');
  await press(first, "Confirmer l'encaissement");
  await read(first, 'Dette entièrement remboursée');
  await press(first, 'Nouvelle vente');
  await first.setOnline(true);
  await syncNow(first);
  // 5 000 + 4 000 + 9 000. The 3 000 of change still counts, as it has not been handed back.
  expect(await till()).toBe(18_000);

  const second = await openPhone({ deviceScaleFactor: 3 });
  await signIn(second, identifier);
  const label = await openCustomer(second);
  expect(label).toContain('Monnaie à rendre : 3 000 F');
  expect(label).not.toContain('Dette');
  await press(second, /^Monnaie à rendre/);
  await press(second, 'Rendre la monnaie');
  await expectFit(second);
  await photograph(second, 'change-to-confirm');
  await pressTwice(second, 'Confirmer la restitution');
  await read(second, 'Engagement clôturé');
  const returned = await printShared(second, 'change', 'Partager le reçu');
  await syncNow(second);
  const returns = await recordsOf('CHANGE_RETURN');
  expect(returns).toHaveLength(1);
  expect(returned).toMatchObject({ pages: 1, code: `${address}/v/r/${returns[0]!.id}` });

  await openRoute(second, 'SalesHistory');
  await second.page.getByRole('search').fill('kofi');
  await press(second, /^Riz parfumé/);
  await read(second, 'Reçu de restitution de monnaie');
  await expectFit(second);
  await press(second, 'Annuler cette vente');
  // 18 000 less the 3 000 returned, which is also the price of the sale.
  await read(second, '• 15 000 F déjà encaissé sur cette vente');
  await photograph(second, 'sale-to-cancel');
  await pressTwice(second, "Confirmer l'annulation");
  await read(second, 'Vente annulée');
  await syncNow(second);
  expect(await till()).toBe(0);

  await pullNow(first);
  await openRoute(first, 'SalesHistory');
  await first.page.getByRole('button', { name: /^Riz parfumé.*Annulée/ }).waitFor();
});
