/*
 * Drives a sale from the article list through payment and customer to the receipt, on screens
 * rendered over a database that runs real SQL; printing, copying to the cache and sharing are
 * replaced. Before each test the database is emptied and given one shop with one article, rice at
 * 1000. Slow storage is produced by holding the database, full storage by a trigger that refuses
 * inserts. A screen that is navigated to appears as text, its name followed by its params, which
 * the tests match or parse.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { BackHandler, DeviceEventEmitter } from 'react-native';
import type { Database } from '@/db/connection';
import type { PaymentParams, ReceiptParams } from '@/navigation/params/sales';
import { canShareFiles, sharePdf, shareText } from '@/platform/share';
import { createArticle } from '@/services/catalogue/articles';
import { createCustomer } from '@/services/sales/customers';
import { HeroButton } from '@/ui/buttons';
import { createShop, emptyDatabase, holdDatabase, type Shop } from '../../../tests/support/database';
import { openScreen, press } from '../../../tests/support/screen';
import { CustomerIdScreen } from './payment/CustomerIdScreen';
import { PaymentScreen } from './payment/PaymentScreen';
import { ReceiptScreen } from './receipt/ReceiptScreen';
import { getArticlesAhead, readArticlesAhead } from './vente/firstArticles';
import { VenteScreen } from './vente/VenteScreen';

// The receipt sent into a conversation is expected to carry this very address.
jest.mock('@/platform/print', () => ({ printToPdf: async () => ({ uri: 'file:///receipt.pdf' }) }));
// Keeps the name and drops the source, so that the address given to sharePdf shows which file name
// was chosen.
jest.mock('@/platform/files', () => ({
  copyToCache: async (_: string, name: string) => `file:///cache/${name}`,
}));
// Mock functions, so that a test can read their calls or replace a single answer.
jest.mock('@/platform/share', () => ({
  canShareFiles: jest.fn(async () => true),
  sharePdf: jest.fn(async () => {}),
  shareText: jest.fn(async () => {}),
}));

let db: Database;
let shop: Shop;
let rice: Awaited<ReturnType<typeof createArticle>>;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  rice = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 1000,
  });
});

/**
 * A table name cannot be bound as a parameter, so it is written into the query; pass fixed names.
 */
const count = async (table: string) =>
  (await db.first<{ count: number }>(`SELECT COUNT(*) AS count FROM ${table}`))!.count;

/** While it runs, nothing can be written to the table. */
async function withFull(table: string, work: () => Promise<void>): Promise<void> {
  // RAISE(ABORT) undoes the statement that fired the trigger and hands its message to the caller,
  // worded like a full disk so that the screens can answer with their own text for it.
  await db.exec(`CREATE TRIGGER full_disk BEFORE INSERT ON ${table}
    BEGIN SELECT RAISE(ABORT, 'database or disk is full'); END`);
  // The trigger is dropped even when an expectation fails inside, and a retry after this block can
  // write again.
  try {
    await work();
  } finally {
    await db.exec('DROP TRIGGER full_disk');
  }
}

/**
 * Two of rice at 1000 make the total of 2000 against which the amounts in these tests are
 * measured.
 */
const openPayment = (params: Partial<PaymentParams> = {}) =>
  openScreen('Payment', PaymentScreen, {
    session: shop,
    params: { ...shop, items: [{ article: rice, quantity: 2 }], totalAmount: 2000, ...params },
  });

/**
 * getByLabelText throws when two fields match, so this counts on a single amount field being open
 * at a time, even with two payments.
 */
const receive = (amount: string) => fireEvent.changeText(screen.getByLabelText('Montant reçu'), amount);

describe('the payment', () => {
  test('records an exact sale and opens its receipt', async () => {
    openPayment();
    expect(screen.getByRole('button', { name: 'Encaisser' })).toBeDisabled();
    // Typed with its space, the amount must still be read as 2000, which the receipt's payments
    // confirm.
    receive('2 000');
    await press('Encaisser');
    const receipt = await screen.findByText(/^Receipt /);
    expect(JSON.parse(receipt.props.children.replace('Receipt ', ''))).toMatchObject({
      ...shop,
      businessName: 'Chez Awa',
      soldByName: 'Awa',
      customerName: null,
      isFirstSale: true,
      totalAmount: 2000,
      payments: [{ amount: 2000, method: 'CASH' }],
      debtAmount: 0,
    });
  });

  test('leads from too little money to the missing date by the keyboard alone', async () => {
    openPayment();
    receive('500');
    // The first submit finds 1500 missing and no date, and opens the calendar. The second one,
    // with a day chosen, goes on to ask for the customer.
    fireEvent(screen.getByLabelText('Montant reçu'), 'submitEditing');
    const today = new Date().getDate();
    // The day's number can stand on the screen more than once, so the first match is taken.
    fireEvent.press((await screen.findAllByText(String(today)))[0]!);
    fireEvent(screen.getByLabelText('Montant reçu'), 'submitEditing');
    expect(await screen.findByText(/^CustomerId .*"reason":"DEBT"/)).toBeTruthy();
  });

  test('ends with one sale, even when the button is pressed again before the receipt covers it', async () => {
    openPayment();
    receive('2000');
    // Taken before the first press, this handler still sees the state of that moment, as a quick
    // second press would.
    const { onPress } = screen.UNSAFE_getByType(HeroButton).props;
    await press('Encaisser');
    await screen.findByText(/^Receipt /);
    // The pause leaves time for a second sale to be written, so that the count below would show
    // it.
    await act(async () => {
      onPress();
      await new Promise((resolve) => setTimeout(resolve, 100));
    });
    expect(await count('sales')).toBe(1);
  });

  // A deposit of 2500 against a sale of 2000 is 500 too much, and typing a further amount does not
  // enable the button.
  test('says by how much a deposit is above the sale before anything is pressed', async () => {
    openPayment({ paidOnline: 2500 });
    expect(screen.getByText(/^L'acompte dépasse cette vente de 500 F\. /)).toBeTruthy();
    receive('100');
    expect(screen.getByRole('button', { name: 'Encaisser' })).toBeDisabled();
  });

  test('shows that the sale is being recorded, and nothing else moves meanwhile', async () => {
    openPayment();
    receive('2000');
    // Held before the press, so that the recording cannot finish until letGo is called and the
    // screen can be looked at in between.
    const letGo = await holdDatabase();
    await press('Encaisser');
    expect(await screen.findByText('…')).toBeTruthy();
    expect(screen.getByText('Associer un client')).toBeTruthy();
    await letGo();
    await screen.findByText(/^Receipt /);
  });

  // 1500 and 500 make exactly 2000, so the press starts recording at once, with no question about
  // change or debt.
  test('shows what is being recorded, whatever is pressed or typed meanwhile', async () => {
    openPayment();
    receive('1500');
    await press(/^\+ Ajouter un autre/, 'link');
    receive('500');
    const letGo = await holdDatabase();
    await press('Encaisser');
    // Another method, a removal and another amount are tried while the sale is held; the field
    // must still say 500 with the line and its method unchanged.
    await press('Mobile Money');
    await press(/^Retirer/);
    receive('700');
    expect(screen.getByLabelText('Montant reçu')).toHaveProp('value', '500');
    expect(screen.getByRole('button', { name: /^Retirer/ })).toBeTruthy();
    expect(screen.getByRole('button', { name: 'Espèces' })).toBeSelected();
    await letGo();
    await screen.findByText(/^Receipt /);
  });

  test('shows the day of the debt that is being recorded', async () => {
    const customer = await createCustomer({
      businessId: shop.businessId,
      createdByUserId: shop.userId,
      fullName: 'Kofi',
    });
    // With the customer already known, a debt is recorded straight away instead of leading to the
    // customer screen.
    openPayment({ customerId: customer.id });
    receive('500');
    // Goes to next month, so that the day lies ahead whatever today is; the 15th and 16th exist in
    // every month.
    const choose = async (day: number) => {
      await press(/^Date de recouvrement/);
      await press('Mois suivant');
      await press(new RegExp(`^${day} `));
    };
    await choose(15);
    const letGo = await holdDatabase();
    await press('Encaisser');
    // Chosen after recording began, the 16th must not replace the 15th on screen, since the 15th
    // is what is being written.
    await choose(16);
    expect(screen.getByText(/^15 /)).toBeTruthy();
    await letGo();
    await screen.findByText(/^Receipt /);
  });

  test('is not left while the sale is being recorded', async () => {
    openPayment();
    receive('2500');
    await press('Encaisser');
    // Held after the first press here: with 2500 for 2000 that press just asks about the change of
    // 500, and it is the answer that records the sale.
    const letGo = await holdDatabase();
    await press('Monnaie rendue');
    await press('Retour');
    expect(screen.getByText('Monnaie à rendre : 500 F')).toBeTruthy();
    await letGo();
    await screen.findByText(/^Receipt /);
  });

  test('that cannot read who sells records nothing, and the next press records one sale', async () => {
    openPayment();
    receive('2000');
    // With the table renamed, reading the seller fails. The count of zero further down shows that
    // no sale was left behind by the failed attempt.
    await db.exec('ALTER TABLE users RENAME TO users_away');
    await press('Encaisser');
    expect(await screen.findByText(/no such table/)).toBeTruthy();
    await db.exec('ALTER TABLE users_away RENAME TO users');
    expect(await count('sales')).toBe(0);
    await press('Encaisser');
    await screen.findByText(/^Receipt /);
    expect(await count('sales')).toBe(1);
  });

  test('asks for a day and a customer when money is missing', async () => {
    // The sale comes from a message, whose id has to travel on to the customer screen with the
    // rest.
    openPayment({ sourceMessageId: 'order' });
    receive('500');
    expect(screen.getByText('Il manquera 1 500 F — une dette sera créée.')).toBeTruthy();
    expect(screen.getByRole('button', { name: 'Encaisser' })).toBeDisabled();
    await press(/^Date de recouvrement/);
    const today = new Date();
    // The month is part of the label, so a day with the same number in another month is not
    // pressed.
    await press(`${today.getDate()} ${today.toLocaleDateString('fr-FR', { month: 'long' })}`);
    await press('Encaisser');
    const asked = await screen.findByText(/^CustomerId /);
    // The due date is midnight on the phone's own clock, written in UTC: one hour east of it, the
    // 15th becomes 23:00 on the 14th.
    const midnight = new Date(today.getFullYear(), today.getMonth(), today.getDate());
    expect(JSON.parse(asked.props.children.replace('CustomerId ', ''))).toMatchObject({
      reason: 'DEBT',
      debtDueDate: midnight.toISOString(),
      encaissements: [{ amount: 500, method: 'CASH' }],
      sourceMessageId: 'order',
    });
  });

  // 1500 in cash and 1000 by Mobile Money are 500 above the total. Going back from the question
  // must leave the typed amounts as they were.
  test('of more than the total asks what became of the change', async () => {
    openPayment();
    receive('1500');
    await press(/^\+ Ajouter un autre/, 'link');
    await press('Mobile Money');
    receive('1000');
    await press('Encaisser');
    expect(screen.getByText('Monnaie à rendre : 500 F')).toBeTruthy();
    await press('Retour');
    expect(screen.getByLabelText('Montant reçu').props.value).toBe('1 000');
    await press('Encaisser');
    await press('Monnaie rendue');
    await screen.findByText(/^Receipt /);
    // Change handed back leaves nothing owed, and it is taken off the payments: 2500 received,
    // 2000 kept.
    expect(await count('change_dues')).toBe(0);
    expect(await db.first('SELECT SUM(amount) AS kept FROM sale_payments')).toEqual({ kept: 2000 });
  });

  test('in cents leaves no debt', async () => {
    // In floating point 3 * 2.2 is 6.6000000000000005, a hair above the 6.60 typed, and that
    // difference must not turn into a debt.
    openPayment({ items: [{ article: { ...rice, selling_price: 2.2 }, quantity: 3 }], totalAmount: 3 * 2.2 });
    receive('6,60');
    await press('Encaisser');
    expect(await screen.findByText(/^Receipt .*"debtAmount":0/)).toBeTruthy();
  });
});

/**
 * The amount has to suit the reason: against 2000, 500 leaves a debt, 2500 leaves change and 2000
 * is exact.
 */
const openCustomerId = (reason: 'DEBT' | 'CHANGE_DUE' | 'REGULAR', amount: number) =>
  openScreen('CustomerId', CustomerIdScreen, {
    session: shop,
    params: {
      ...shop,
      items: [{ article: rice, quantity: 2 }],
      totalAmount: 2000,
      encaissements: [{ amount, method: 'CASH' }],
      reason,
    },
  });

/**
 * The number is stored with its country code, while the tests type it without.
 */
const addKofi = () =>
  createCustomer({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    fullName: 'Kofi',
    phoneNumber: '+2290112345678',
  });

describe('the customer of a sale', () => {
  test('is found, and gets the change owed', async () => {
    await addKofi();
    openCustomerId('CHANGE_DUE', 2500);
    fireEvent.changeText(screen.getByPlaceholderText(/^Nom, surnom/), 'kof');
    await press('Kofi, +2290112345678');
    // 2500 received for 2000 gives the 500 owed to the customer.
    expect(await screen.findByText(/^Receipt .*"changeDueAmount":500,.*"customerName":"Kofi"/)).toBeTruthy();
  });

  test('is created once, even when the sale fails at first', async () => {
    openCustomerId('DEBT', 500);
    fireEvent.changeText(screen.getByPlaceholderText(/^Nom, surnom/), 'Afi');
    await press('+ Ajouter un nouveau client');
    fireEvent.changeText(screen.getByLabelText('Numéro de téléphone'), '0112345678');
    // The customer can be written but the receipt cannot, so the first attempt breaks off midway.
    // The second press must end with one customer and one sale, not two of either.
    await withFull('receipts', async () => {
      await press('Continuer');
      expect(await screen.findByText(/^Le téléphone est plein/)).toBeTruthy();
    });
    await press('Continuer');
    await screen.findByText(/^Receipt .*"customerName":"Afi"/);
    expect([await count('customers'), await count('sales')]).toEqual([1, 1]);
  });

  test('is named as missing when the right to see it ends between search and choice', async () => {
    await addKofi();
    openCustomerId('DEBT', 500);
    fireEvent.changeText(screen.getByPlaceholderText(/^Nom, surnom/), 'kof');
    await screen.findByText('Kofi');
    // The result is still on screen when its row disappears, so the choice has to notice that the
    // customer can no longer be read.
    await db.run('DELETE FROM customers');
    await press('Kofi, +2290112345678');
    expect(await screen.findByText('Client introuvable.')).toBeTruthy();
  });

  test('whose number is known is offered instead of a second one', async () => {
    await addKofi();
    openCustomerId('REGULAR', 2000);
    await press('+ Ajouter un nouveau client');
    // The name is spelled differently on purpose: it is the number that matches, although it is
    // typed without the country code.
    fireEvent.changeText(screen.getByLabelText('Nom ou surnom *'), 'Koffi');
    fireEvent.changeText(screen.getByLabelText('Numéro de téléphone'), '0112345678');
    await press('Continuer');
    expect(await screen.findByText('Ce numéro est déjà associé à Kofi.')).toBeTruthy();
    await press('Utiliser Kofi');
    await screen.findByText(/^Receipt .*"customerName":"Kofi"/);
    expect(await count('customers')).toBe(1);
  });
});

test('a double tap on an article found takes nothing out of the cart that comes up under the finger', async () => {
  // Exists in the cart alone and not in the database, so a search cannot list it beside rice.
  const soap = { ...rice, id: 'soap', name: 'Savon' };
  const prefillCartLines = [{ article: soap, quantity: 3 }];
  openScreen('Vente', VenteScreen, { session: shop, params: { ...shop, prefillCartLines } });
  await press('Rechercher');
  // All three touches are at the same point; they differ in time, the second 150 ms after the
  // first and the third 850 ms after the second.
  const touch = (timestamp: number) => ({ nativeEvent: { pageX: 180, pageY: 250, timestamp } });
  fireEvent.press(await screen.findByRole('button', { name: /^Riz, / }), touch(1000));
  fireEvent.press(screen.getByRole('button', { name: 'Savon : un de moins' }), touch(1150));
  expect(screen.getByText('Sous-total : 3 000 F')).toBeTruthy();
  fireEvent.press(screen.getByRole('button', { name: 'Savon : un de moins' }), touch(2000));
  expect(screen.getByText('Sous-total : 2 000 F')).toBeTruthy();
});

test('the second half of a double press on the back key does not leave the sale', async () => {
  // Replaced so that the call can be observed without leaving anything.
  const leave = jest.spyOn(BackHandler, 'exitApp').mockImplementation(() => {});
  const pressBack = () => act(() => void DeviceEventEmitter.emit('hardwareBackPress'));
  openScreen('Vente', VenteScreen, { session: shop, params: { ...shop, prefillArticle: rice } });
  await press('Rechercher');
  // However long a busy machine takes for the two.
  const moment = jest.spyOn(Date, 'now').mockReturnValue(Date.now());
  // Both presses fall on the same frozen instant: the first is spent on the open search, and the
  // second must not go on to leave the sale. Once the clock runs again, a further press does
  // leave.
  pressBack();
  pressBack();
  moment.mockRestore();
  expect(screen.getByText('Sous-total : 1 000 F')).toBeTruthy();
  expect(leave).not.toHaveBeenCalled();
  pressBack();
  expect(leave).toHaveBeenCalled();
});

test('a search finds nothing only once the catalogue has been read', async () => {
  // Held before the screen opens, so that the search is typed while no article can have been read.
  const letGo = await holdDatabase();
  openScreen('Vente', VenteScreen, { session: shop, params: shop });
  const search = (text: string) => fireEvent.changeText(screen.getByLabelText('Rechercher un article'), text);
  search('riz');
  expect(screen.queryByText(/^Aucun résultat/)).toBeNull();
  // The same search, not typed again, now shows rice; the message for no result comes with a word
  // that matches nothing.
  await act(letGo);
  await screen.findByRole('button', { name: /^Riz/ });
  search('mil');
  await screen.findByText('Aucun résultat pour « mil »');
});

test('a search also finds what lies far down a long catalogue', async () => {
  // Adds sixty articles, numbered by the recursive query and dated 2999, later than rice.
  await db.run(
    `WITH RECURSIVE place (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM place WHERE n < 60)
     INSERT INTO articles (id, business_id, article_type, name, selling_price, created_by_user_id, created_at, updated_at)
     SELECT 'new-' || n, ?, 'PRODUCT', 'Pagne ' || n, 500, ?, '2999-01-01', '2999-01-01' FROM place`,
    [shop.businessId, shop.userId],
  );
  openScreen('Vente', VenteScreen, { session: shop, params: shop });
  // Waits until the list is there before searching. The comma keeps Pagne 10 to 19 from matching.
  await screen.findByRole('button', { name: /^Pagne 1,/ });
  fireEvent.changeText(screen.getByLabelText('Rechercher un article'), 'riz');
  await screen.findByRole('button', { name: /^Riz/ });
});

test('an article that was ready before the sale takes its new price where it stands', async () => {
  // This starts the reading without waiting for it, so the articles have to be in memory before
  // the price changes behind them.
  readArticlesAhead(shop.businessId);
  await waitFor(() => expect(getArticlesAhead(shop.businessId)?.articles).toHaveLength(1));
  await db.run('UPDATE articles SET selling_price = 1200');
  await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Savon',
    sellingPrice: 500,
  });
  openScreen('Vente', VenteScreen, { session: shop, params: shop });
  // Amounts can contain non-breaking spaces, which are turned into plain ones for the comparison.
  const shown = () =>
    screen
      .getAllByRole('button', { name: / F$/ })
      .map(({ props }) => props.accessibilityLabel.replace(/\s/g, ' '));
  // Looked at without waiting: the first render must already show the articles read ahead, still
  // at the old price. The reading that follows corrects rice in place and puts the new article
  // after it.
  expect(shown()).toEqual(['Riz, 1 000 F']);
  await waitFor(() => expect(shown()).toEqual(['Riz, 1 200 F', 'Savon, 500 F']));
});

test('a typed quantity stays as typed until its field is left, and counts in whole pieces', async () => {
  openScreen('Vente', VenteScreen, { session: shop, params: { ...shop, prefillArticle: rice } });
  const quantity = () => screen.getByLabelText('Quantité de Riz');
  const type = (text: string) => fireEvent.changeText(quantity(), text);
  // The steps of typing 1,5, starting from an emptied field; rewriting any of them would get in
  // the way of the next key.
  for (const text of ['', '1', '1,', '1,5']) {
    type(text);
    expect(quantity()).toHaveProp('value', text);
  }
  // Leaving the field turns 1,5 into 1 piece, hence the subtotal of 1000.
  fireEvent(quantity(), 'blur');
  expect(quantity()).toHaveProp('value', '1');
  expect(screen.getByText('Sous-total : 1 000 F')).toBeTruthy();
  // An empty quantity blocks the sale but keeps the line, so that a number can still be typed.
  // Leaving the field empty takes the article out.
  type('');
  expect(screen.getByRole('button', { name: 'Valider la vente' })).toBeDisabled();
  fireEvent(quantity(), 'blur');
  expect(await screen.findByText('Ajoutez un article pour commencer')).toBeTruthy();
});

describe('an article created during a sale', () => {
  const openForm = async () => {
    openScreen('Vente', VenteScreen, { session: shop, params: shop });
    await press('+ Nouvel article');
    fireEvent.changeText(screen.getByLabelText('Nom'), 'Savon');
    fireEvent.changeText(screen.getByLabelText('Prix de vente'), '250');
  };

  test('is in the sale at once, even when a question about it is lost', async () => {
    await openForm();
    // Two buttons carry this label at least; the second is the one that opens a question.
    const [, addQuestion] = screen.getAllByRole('button', { name: '+ Ajouter' });
    fireEvent.press(addQuestion!);
    // The article itself can be saved and its question cannot, so the sale goes on with the
    // article and a message names the question that was lost.
    await withFull('article_custom_fields', async () => {
      // Typed, and not confirmed with its little button.
      fireEvent.changeText(screen.getByPlaceholderText('Ex : Numéro de chambre'), 'Parfum');
      await press('Ajouter à la vente');
      expect(await screen.findByText(/n'ont pas été enregistrées : Parfum\./)).toBeTruthy();
    });
    expect(screen.getByText('Sous-total : 250 F')).toBeTruthy();
    await press('Nouvel article');
    // The form opens empty, so the article just added is not entered a second time.
    expect(screen.getByLabelText('Nom').props.value).toBe('');
  });

  // The 3 was typed while the form was still for a product; after the switch to a service the
  // subtotal is 250, not 750.
  test('as a service is sold once, whatever quantity was typed for a product', async () => {
    await openForm();
    fireEvent.changeText(screen.getByLabelText('Quantité (recommandé)'), '3');
    await press('Service');
    await press('Ajouter à la vente');
    expect(await screen.findByText('Sous-total : 250 F')).toBeTruthy();
  });

  test('that could not be saved stays in the form, with the reason', async () => {
    await openForm();
    // Here the article's own insert fails, so nothing joins the sale and the form keeps what was
    // typed for another try.
    await withFull('articles', async () => {
      await press('Ajouter à la vente');
      expect(await screen.findByText(/^Le téléphone est plein/)).toBeTruthy();
    });
    expect(screen.getByLabelText('Nom').props.value).toBe('Savon');
  });
});

describe('the receipt', () => {
  // The sale is not in the database, so what the screen shows of it comes from these params. The
  // total has a decimal, which the tests in cedis read as 12,50.
  const openReceipt = (params: Partial<ReceiptParams> = {}, currency = 'XOF') =>
    openScreen('Receipt', ReceiptScreen, {
      session: { ...shop, currency },
      params: {
        ...shop,
        saleId: 'sale',
        businessName: 'Chez Awa',
        saleNumber: 'V-1',
        receiptNumber: 'R-1',
        saleDate: '2026-12-22T10:00:00.000Z',
        lines: [],
        totalAmount: 12.5,
        payments: [],
        debtAmount: 0,
        changeDueAmount: 0,
        customerName: null,
        customerPhone: null,
        isFirstSale: false,
        soldByName: null,
        ...params,
      },
    });

  /** For a business with an open online shop; the currency shows that the screen has read it. */
  const openReceiptOfShop = async () => {
    // The session stays in XOF, so GH₵ can come from no other place than this row.
    await db.run(
      `UPDATE businesses SET boutique_active = 1, boutique_slug = 'chez-awa', default_currency = 'GHS'`,
    );
    openReceipt();
    await screen.findByText('12,50 GH₵');
  };

  test("is in the session's currency until the business is known", async () => {
    // No business has this id, which leaves the session's currency, GHS here, as the one to show.
    openReceipt({ businessId: 'not on this phone' }, 'GHS');
    expect(await screen.findByText('12,50 GH₵')).toBeTruthy();
  });

  test('is sent into a conversation with what a review needs', async () => {
    await openReceiptOfShop();
    await press('Envoyer');
    const sent = await screen.findByText(/^ShareToConversation /);
    // toEqual also fails on an extra field that has a value, so this is the full content of the
    // message.
    expect(JSON.parse(sent.props.children.replace('ShareToConversation ', ''))).toEqual({
      content: 'Reçu R-1 — Vente V-1',
      attachmentUri: 'file:///receipt.pdf',
      attachmentFileName: 'recu-R-1.pdf',
      reviewData: {
        businessName: 'Chez Awa',
        boutiqueSlug: 'chez-awa',
        saleId: 'sale',
        employeeName: null,
        lines: [],
      },
    });
  });

  test('is shared, then the address for a review, and the home screen opens', async () => {
    await openReceiptOfShop();
    await press('Partager le reçu');
    expect(await screen.findByText('MainTabs')).toBeTruthy();
    // A shared receipt has another file name than one sent into a conversation.
    expect(sharePdf).toHaveBeenCalledWith('file:///cache/Recu-SORIMO-R-1.pdf');
    expect(shareText).toHaveBeenCalledWith(
      expect.stringMatching(/chez Chez Awa .*\/avis\/chez-awa\?sale=sale$/),
    );
  });

  test('lets the next sale begin while it is being shared', async () => {
    let closeSheet = () => {};
    // Sharing stays pending until closeSheet is called, like a share sheet left open.
    const sheet = new Promise<void>((resolve) => (closeSheet = resolve));
    jest.mocked(sharePdf).mockReturnValueOnce(sheet);
    openReceipt({ isFirstSale: true });
    await press('Partager le reçu');
    await press(/^Ajoutez maintenant/, 'link');
    // Sharing ends after the next sale has begun. Its usual last step, opening the home screen,
    // must then not take the seller away from that sale.
    await act(async () => closeSheet());
    expect(await screen.findByText(/^Vente /)).toBeTruthy();
    expect(screen.queryByText('MainTabs')).toBeNull();
  });

  test('that cannot be shared says why and stays', async () => {
    // Applies to one call; later ones get the default answer again.
    jest.mocked(canShareFiles).mockResolvedValueOnce(false);
    openReceipt();
    await press('Partager le reçu');
    expect(await screen.findByText(/^Impossible de générer le reçu \(Le partage de fichiers/)).toBeTruthy();
    // The button has to be enabled again, so that sharing can be tried once more.
    expect(screen.getByRole('button', { name: 'Partager le reçu' })).toBeEnabled();
  });
});
