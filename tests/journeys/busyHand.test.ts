/*
 * Drives sales on one shared phone, first by keyboard alone and later with hurried double presses,
 * then compares what reached the local service with a running count. The tests need their order:
 * the first signs up and creates the article that the others sell. `sold` goes up once per
 * completed sale, and the last test syncs until as many receipts have arrived before it counts the
 * sales. A sale that was taken twice would show there as one too many.
 */
import type { Page } from 'playwright-core';
import { listRecords } from '../../local-service/records';
import { tapTwice } from './support/finger';
import { read } from './support/screen';
import { openPhone, openService, type Phone, syncNow, waitUntil } from './support/world';

// One hand counts notes, the other types.

let phone: Phone;
let page: Page;
/**
 * Two sales come before the double presses, since the corrected amount is never paid, and each of
 * the four pauses adds one: the last run expects six.
 */
let sold = 0;

const button = (name: string | RegExp) => page.getByRole('button', { name });
const field = (name: string) => page.getByRole('textbox', { name });

/**
 * The first match is taken because a name such as /^Retirer/ can fit two buttons at once.
 */
const pressTwice = (name: string | RegExp, pause: number, role: 'button' | 'link' = 'button') =>
  tapTwice(phone, page.getByRole(role, { name }).first(), pause);

/**
 * Asks the service, not the phone, so a record counts here once it has been sent. The shop is the
 * first BUSINESS row, which relies on the sign-up of the first test.
 */
const sentRecords = async (type: 'SALE' | 'RECEIPT') => {
  const { db } = await openService();
  const [business] = db.prepare(`SELECT id FROM records WHERE type = 'BUSINESS'`).pluck().all() as [string];
  return listRecords(db, type, business);
};

beforeAll(async () => {
  phone = await openPhone();
  page = phone.page;
});

test('the keyboard alone leads from the sign-up to the first receipt', async () => {
  /** From the field that has the cursor by itself, on to the next. */
  const typeOn = async (first: string, ...texts: string[]) => {
    // Matches while the named field itself has the focus, so the test fails if a screen opens
    // without placing the cursor. The texts after the first are typed blind: Enter has to move on
    // to the next field.
    await field(first).and(page.locator(':focus')).waitFor();
    for (const text of texts) {
      await page.keyboard.type(text);
      await page.keyboard.press('Enter');
    }
  };
  await typeOn('Nom complet', 'Awa Mensah', 'Marche2026!', 'Marche2026!');
  await button('Continuer').click();
  await typeOn('Nom du commerce', 'Chez Awa');
  await button(/^Vendre/).click();
  await button('+ Nouvel article').click();
  await typeOn('Nom', 'Riz parfumé', '1.500', '2');
  // The point in "1.500" must be read as a thousands separator: 1500 × 2 = 3000.
  await read(phone, 'Sous-total : 3 000 F');
  await button('Valider la vente').click();
  await typeOn('Montant reçu', '3000');
  await read(phone, 'Paiement complet');
  await button('Nouvelle vente').click();
  sold++;
});

test('an amount is corrected in its middle, digit by digit', async () => {
  await button(/^Riz parfumé, /).click();
  await button('Valider la vente').click();
  const amount = field('Montant reçu');
  await amount.pressSequentially('1250000');
  await expect(amount.inputValue()).resolves.toBe('1 250 000');
  // Five steps left from the end of "1 250 000" put the cursor behind "1 25". Backspace takes the
  // 5, "75" makes 12 750 000, and Delete drops the next zero: 1 275 000. This works out only if
  // the cursor stays behind the same digit each time the spaces are set anew.
  for (const key of [
    'ArrowLeft',
    'ArrowLeft',
    'ArrowLeft',
    'ArrowLeft',
    'ArrowLeft',
    'Backspace',
    '7',
    '5',
    'Delete',
  ]) {
    await page.keyboard.press(key);
  }
  await expect(amount.inputValue()).resolves.toBe('1 275 000');
  await amount.blur();
  await expect(amount.inputValue()).resolves.toBe('1 275 000');
  // Leaves the payment, then the cart, so `sold` stays as it is. The next test pays 1500 for a
  // single unit and relies on this one being gone.
  for (const _ of ['payment', 'cart']) await button('Retour').click();
});

test('nobody leaves a sale that is being recorded, however soon they step back', async () => {
  await button(/^Riz parfumé, /).click();
  await button('Valider la vente').click();
  await field('Montant reçu').fill('1500');
  // Both clicks happen inside the page, with one microtask between them. Two Playwright clicks
  // would leave the recording far more time to finish.
  await page.evaluate(async () => {
    const press = (name: string) =>
      Array.from(document.querySelectorAll<HTMLElement>(`[aria-label="${name}"]`))
        .at(-1)!
        .click();
    press('Encaisser');
    await Promise.resolve();
    press('Retour');
  });
  expect(await button('Valider la vente').count()).toBe(0);
  await read(phone, 'Paiement complet');
  await button('Nouvelle vente').click();
  sold++;
});

// Most pairs must act once, but the plus and minus buttons must count both presses. The fixed
// waits of 400 ms exceed the longest pause, 220, and keep one pair apart from the next.
test.each([40, 90, 150, 220])('each button of a sale pressed twice within %d ms', async (pause) => {
  const quantity = field('Quantité de Riz parfumé');
  const isIn = (count: number) => waitUntil(async () => (await quantity.inputValue()) === String(count));
  await pressTwice(/^Vendre/, pause);
  await button(/^Riz parfumé, /).waitFor();
  await page.waitForTimeout(400);
  await pressTwice(/^Riz parfumé, /, pause);
  await quantity.waitFor();
  await isIn(1);
  await page.waitForTimeout(400);
  await pressTwice('Rechercher', pause);
  await page.waitForTimeout(400);
  await pressTwice('Retour', pause);
  await page.waitForTimeout(400);
  await isIn(1);
  await pressTwice('Riz parfumé : un de plus', pause);
  await isIn(3);
  await page.waitForTimeout(400);
  await pressTwice('Riz parfumé : un de moins', pause);
  await isIn(1);
  await page.waitForTimeout(400);
  // Back from one to three units, so 3 × 1500 = 4500 is due.
  await pressTwice('Riz parfumé : un de plus', pause);
  await pressTwice('Valider la vente', pause);
  // Stores two part payments of 1000, each with its own button to remove it. The double press
  // after the loop may remove just one, and 1000 + 3500 then makes up the 4500.
  for (const position of [1, 2]) {
    await field('Montant reçu').fill('1000');
    await pressTwice(/^\+ Ajouter un autre/, pause, 'link');
    await button(/^Retirer/)
      .nth(position - 1)
      .waitFor();
    await page.waitForTimeout(400);
  }
  await pressTwice(/^Retirer/, pause);
  expect(await button(/^Retirer/).count()).toBe(1);
  await field('Montant reçu').fill('3500');
  await page.waitForTimeout(400);
  await pressTwice('Encaisser', pause);
  await read(phone, 'Paiement complet');
  await page.waitForTimeout(400);
  await pressTwice('Nouvelle vente', pause);
  await button(/^Vendre/).waitFor();
  sold++;
  // Each round sends again until the receipts are there; if one never arrives, the test's time
  // limit ends the loop.
  while ((await sentRecords('RECEIPT')).length < sold) await syncNow(phone);
  const sales = await sentRecords('SALE');
  expect(sales).toHaveLength(sold);
  expect(sales.at(-1)).toMatchObject({ total_amount: 4500, paid_amount: 4500 });
});
