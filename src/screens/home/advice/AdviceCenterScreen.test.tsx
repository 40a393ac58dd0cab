/*
 * Tests the advice screen together with the rules and the database: each test makes its articles,
 * sales or stock corrections through the services, opens the screen and reads the texts on it.
 * `beforeEach` empties the database and makes a new shop, which `open` and `addArticle` read from
 * `shop`.
 */
import { screen } from '@testing-library/react-native';
import { getDatabase } from '@/db/connection';
import { countNewObservations, runAllRules } from '@/engine';
import type { Language } from '@/i18n/translate';
import { createArticle, updateArticle } from '@/services/catalogue/articles';
import { correctStock } from '@/services/catalogue/stock';
import { createCustomer } from '@/services/sales/customers';
import { createSale } from '@/services/sales/sales';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { AdviceCenterScreen } from './AdviceCenterScreen';

let shop: Shop;

beforeEach(async () => {
  await emptyDatabase();
  shop = await createShop();
});

/**
 * `session` is laid over the shop's own, so a test can take rights away from the same user.
 */
const open = (session = {}, language?: Language) =>
  openScreen('AdviceCenter', AdviceCenterScreen, {
    params: shop,
    session: { ...shop, ...session },
    language,
  });

/**
 * The tests count on these figures: a price of 5000 and 9 in stock.
 */
const addArticle = (name = 'Riz') =>
  createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name,
    sellingPrice: 5000,
    initialStock: 9,
  });

test('reminds the customer whose debt is late', async () => {
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  const customer = await createCustomer({ ...made, fullName: 'Kofi', phoneNumber: '+228 90 11 22 33' });
  // One article at 5000 with 2000 paid leaves the debt of 3000 that the reminder must name. Month
  // 0 is January, and noon keeps the date from slipping when it is turned into UTC.
  await createSale({
    ...made,
    items: [{ article: await addArticle(), quantity: 1 }],
    encaissements: [{ amount: 2000, method: 'CASH' }],
    customerId: customer.id,
    debtDueDate: new Date(2026, 0, 5, 12).toISOString(),
  });
  open();
  expect(await screen.findByText('+228 •• 2233')).toBeTruthy();
  await press('Rappeler Kofi maintenant');
  // The dot in `3.000` matches whatever character separates the thousands.
  expect(
    await screen.findByText(
      /^ShareToConversation .*une dette de 3.000 F envers nous, échue depuis le 5 janvier 2026/,
    ),
  ).toBeTruthy();
});

test('each visit shows what is new, the most urgent first, and nothing of the last one meanwhile', async () => {
  const [cloth, soap] = [await addArticle('Bazin riche'), await addArticle('Savon')];
  // With 9 left and a threshold of 10, the soap is low but not sold out, hence less urgent than
  // the cloth.
  await updateArticle(soap.id, { lowStockThreshold: 10 }, shop.userId);
  // Selling 24 out of 9 takes the stock below zero, and 24 × 5000 = 120,000 is paid in full, so no
  // debt competes for the card.
  await createSale({
    ...{ businessId: shop.businessId, createdByUserId: shop.userId },
    items: [{ article: cloth, quantity: 24 }],
    encaissements: [{ amount: 120_000, method: 'CASH' }],
  });
  const soldOut = /^Bazin riche : stock épuisé.*S'il en reste en rayon, comptez-le\.$/;
  const db = await getDatabase();
  // The cloth comes first, then the soap that has not been seen yet, then the cloth again once
  // both have been.
  for (const advice of [soldOut, /^Il ne reste que 9 unité\(s\) de Savon/, soldOut]) {
    // The phone is busy: nothing can be chosen yet.
    let free = () => {};
    // The transaction stays open until `free` is called, which holds up the choice of advice.
    // `free` gets its real value only when the callback runs.
    const done = db.transaction(() => new Promise<void>((resolve) => (free = resolve)));
    open();
    await screen.findByText('Conseils SORIMO');
    // While the choice is pending, the button of an earlier visit must not be there to press.
    expect(screen.queryByRole('button', { name: /^Réapprovisionnement/ })).toBeNull();
    free();
    await done;
    expect(await screen.findByText(advice)).toBeTruthy();
    // The oversold quantity must not show up as a negative number.
    expect(screen.queryByText(/-\d/)).toBeNull();
    screen.unmount();
  }
  expect(await countNewObservations(shop.businessId)).toBe(0);
});

test('still shows what is stored when the rules can write nothing', async () => {
  const logged = jest.spyOn(console, 'error').mockImplementation(() => {});
  const article = await addArticle();
  await correctStock(article.id, 0, shop.userId);
  // Has to run before the trigger exists: it stores the advice that the screen falls back on.
  await runAllRules(shop.businessId);
  const db = await getDatabase();
  await db.exec(`CREATE TEMP TRIGGER full BEFORE INSERT ON main.economic_observations
    BEGIN SELECT RAISE(ABORT, 'disk is full'); END`);
  open();
  await press(/^Réapprovisionnement conseillé/);
  expect(await screen.findByText(new RegExp(`^StockCard .*${article.id}`))).toBeTruthy();
  expect(logged).toHaveBeenCalledWith('[AdviceCenter] echec du chargement des conseils', expect.anything());
  // A temporary trigger lasts as long as its connection, so it is removed before other tests write
  // observations.
  await db.exec('DROP TRIGGER full');
  logged.mockRestore();
});

test.each([
  ['fr', 1],
  ['en', 0],
] as const)('the reasons of the rules, which are French, are read in %s by %i', async (language, readers) => {
  await correctStock((await addArticle()).id, 0, shop.userId);
  open({}, language);
  // Waits for the card first; otherwise the count of 0 for English would also hold on a screen
  // that is still loading.
  expect(await screen.findByRole('button', { name: /Riz/ })).toBeTruthy();
  expect(screen.queryAllByText('Stock epuise')).toHaveLength(readers);
});

test('says so when all is well, and nothing to who may not read advice', async () => {
  open();
  expect(await screen.findByText('Tout est en ordre')).toBeTruthy();
  screen.unmount();
  open({ isOwner: false, permissions: [] });
  expect(await screen.findAllByText('Accès non autorisé')).toBeTruthy();
});
