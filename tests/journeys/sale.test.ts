/*
 * Sells the same article in different ways and compares what the service received with what was
 * paid at the till. The phone, the shop and its customers are shared, so the tests depend on their
 * order: the number of sales grows by one each time, and Kofi, entered in one test, is found again
 * in later ones. Most tests sell two bags, settle them in their own way and end with sentSale,
 * which syncs and gathers the records of the latest sale.
 */
import type { Page } from 'playwright-core';
import type { EntityType } from '@/db/syncQueue';
import { listRecords, type RecordRow } from '../../local-service/records';
import { unfitControls } from './support/controls';
import { signUp, typeNewArticle } from './support/people';
import { press, pressTwice, read, type } from './support/screen';
import { openPhone, openService, type Phone, syncNow } from './support/world';

// One shop sells all day on one phone: each test is one customer.

let phone: Phone;
let page: Page;

// Makes the shop, the article and a first sale of one bag at 1 500, so the first test already
// counts two sales.
beforeAll(async () => {
  phone = await openPhone();
  page = phone.page;
  await signUp(phone);
  await typeNewArticle(phone);
  expect(await unfitControls(page)).toEqual([]);
  await press(phone, 'Ajouter à la vente');
  await press(phone, 'Valider la vente');
  await pay('1500');
  await press(phone, 'Nouvelle vente');
});

/** An exact payment, by a hand that trembles. */
async function pay(amount: string): Promise<void> {
  await type(phone, 'Montant reçu', amount);
  // The second press must not add a payment, which the payments listed by the tests would show.
  await pressTwice(phone, 'Encaisser');
  await read(phone, 'Paiement complet');
}

/** From the home screen to the payment of two bags. */
async function sellTwoBags(): Promise<void> {
  await press(phone, /^Riz parfumé/);
  // The press before it put in the first bag, so the sale comes to 2 × 1 500 = 3 000.
  await press(phone, 'Riz parfumé : un de plus');
  await press(phone, 'Valider la vente');
}

const recordsOf = async (entityType: EntityType): Promise<RecordRow[]> => {
  const { db } = await openService();
  const [business] = db.prepare(`SELECT id FROM records WHERE type = 'BUSINESS'`).pluck().all() as [string];
  return listRecords(db, entityType, business);
};

/** Leaves the receipt and tells what the service holds of the sale. */
async function sentSale() {
  // The receipt is left first, so the home screen is ready for the next customer, and the sync
  // comes before any record is read.
  await press(phone, 'Nouvelle vente');
  await syncNow(phone);
  const sales = await recordsOf('SALE');
  // The latest sale is the last of the list; the records that belong to it are then picked by its
  // id.
  const sale = sales.at(-1)!;
  const ofSale = async (entityType: EntityType) =>
    (await recordsOf(entityType)).filter((row) => row.sale_id === sale.id);
  return {
    sales: sales.length,
    status: sale.payment_status,
    payments: (await ofSale('SALE_PAYMENT')).map((row) => `${row.amount} ${row.payment_method}`),
    debts: (await ofSale('CUSTOMER_DEBT')).map((row) => row.remaining_amount),
    changeDue: (await ofSale('CHANGE_DUE')).map((row) => row.remaining_due),
  };
}

test('a payment split over two means', async () => {
  await sellTwoBags();
  await type(phone, 'Montant reçu', '1000');
  await page.getByRole('link', { name: /^\+ Ajouter un autre/ }).click();
  await press(phone, 'Mobile Money');
  // Fills in the second means: 1 000 + 2 000 meets the 3 000 exactly, so neither a debt nor change
  // is recorded.
  await pay('2000');
  expect(await sentSale()).toEqual({
    sales: 2,
    status: 'PAID',
    payments: ['1000 CASH', '2000 MOBILE_MONEY'],
    debts: [],
    changeDue: [],
  });
});

test('too little money from a new customer, who will pay the rest', async () => {
  await sellTwoBags();
  await type(phone, 'Montant reçu', '1000');
  await press(phone, /^Date de recouvrement/);
  // Going to the next month first makes the 15th a future day, whatever today is.
  await press(phone, 'Mois suivant');
  await press(phone, /^15 /);
  await press(phone, 'Encaisser');
  await read(phone, 'Une dette client doit être enregistrée.');
  await page.getByPlaceholder(/^Nom, surnom/).fill('Kofi');
  await read(phone, 'Aucun client trouvé pour "Kofi".');
  await press(phone, '+ Ajouter un nouveau client');
  await type(phone, 'Numéro de téléphone', '0190112233');
  expect(await unfitControls(page)).toEqual([]);
  await pressTwice(phone, 'Continuer');
  await read(phone, 'Dette client créée — 2 000 F restant dû');
  // 3 000 less the 1 000 received leaves a debt of 2 000.
  expect(await sentSale()).toMatchObject({
    sales: 3,
    status: 'PARTIALLY_PAID',
    payments: ['1000 CASH'],
    debts: [2000],
  });
  // Also proves that the double press made one customer, since the lists must be equally long. The
  // number is kept with its country prefix.
  expect(await recordsOf('CUSTOMER')).toMatchObject([{ full_name: 'Kofi', phone_number: '+2290190112233' }]);
});

test('too much money, and the change given back', async () => {
  await sellTwoBags();
  await type(phone, 'Montant reçu', '5000');
  await press(phone, 'Encaisser');
  await read(phone, 'Monnaie à rendre : 2 000 F');
  await pressTwice(phone, 'Monnaie rendue');
  await read(phone, 'Paiement complet');
  // The change went back at once, so the payment is booked as 3 000 and not as the 5 000 handed
  // over.
  expect(await sentSale()).toMatchObject({ sales: 4, payments: ['3000 CASH'], changeDue: [] });
});

test('too much money from a known customer, who gets the change later', async () => {
  await sellTwoBags();
  await type(phone, 'Montant reçu', '5000');
  await press(phone, 'Encaisser');
  await press(phone, /^Monnaie à rendre/);
  // Part of Kofi's number, 0190112233, entered two tests earlier.
  await page.getByPlaceholder(/^Nom, surnom/).fill('0112');
  await pressTwice(phone, /^Kofi/);
  await read(phone, 'Monnaie restant à rendre — 2 000 F');
  // Here the shop keeps the 2 000 for now, so the full 5 000 is booked and the change stands as
  // owed.
  expect(await sentSale()).toMatchObject({ sales: 5, payments: ['5000 CASH'], changeDue: [2000] });
});

test("a new customer with another customer's number", async () => {
  await sellTwoBags();
  await type(phone, 'Montant reçu', '3000');
  await press(phone, /^Associer un client/);
  await press(phone, '+ Ajouter un nouveau client');
  await type(phone, 'Nom ou surnom *', 'Koffi');
  await type(phone, 'Numéro de téléphone', '0190112233');
  await press(phone, 'Continuer');
  await read(phone, 'Ce numéro est déjà associé à Kofi.');
  await pressTwice(phone, 'Utiliser Kofi');
  await read(phone, 'Paiement complet');
  expect(await sentSale()).toMatchObject({ sales: 6, status: 'PAID' });
  // The name typed was Koffi, but the number decides: the sale goes to Kofi and no second customer
  // appears.
  expect(await recordsOf('CUSTOMER')).toHaveLength(1);
});

test('a sale without a network reaches the service later, parents first', async () => {
  await phone.setOnline(false);
  await sellTwoBags();
  await pay('3000');
  // Read without a sync, to show that the service has not yet heard of the seventh sale.
  expect(await recordsOf('SALE')).toHaveLength(6);
  await phone.setOnline(true);
  expect(await sentSale()).toMatchObject({ sales: 7, payments: ['3000 CASH'] });
  const { db } = await openService();
  // Takes the last six records, newest first; they are turned round below into the order of their
  // arrival. A line or a payment refers to its sale, so the sale has to arrive before them.
  const received = db.prepare('SELECT type FROM records ORDER BY rowid DESC LIMIT 6').pluck().all();
  expect(received.reverse()).toEqual([
    'SALE',
    'SALE_ITEM',
    'SALE_PAYMENT',
    'FINANCIAL_MOVEMENT',
    'RECEIPT',
    'AUDIT_LOG',
  ]);
});
