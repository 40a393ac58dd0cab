/*
 * Runs the quote form and the quote's detail screen against a real test database, with printing,
 * file copying and sharing replaced by mocks. Each test starts from an empty database with one
 * shop and one article at 1500, so the totals below can be worked out by hand. Most steps go
 * through the labels on the screen, and the outcome is then read from the screen, the database or
 * the mocks. Suppliers are played by a spy on getSupplierArticleOffer, which the test that sets it
 * restores at its end.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import * as discovery from '@/api/discovery';
import type { Database } from '@/db/connection';
import { tellPulledRecords } from '@/db/pulledRecords';
import { printToPdf } from '@/platform/print';
import { sharePdf } from '@/platform/share';
import { createArticle } from '@/services/catalogue/articles';
import { createQuote, getQuoteDetail } from '@/services/quotes/quotes';
import { createCustomer } from '@/services/sales/customers';
import { openIntake } from '@/sync/applyRows';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { quotePaper } from '../../../tests/support/quotePaper';
import { openScreen, press } from '../../../tests/support/screen';
import { QuoteDetailScreen } from './quoteDetail/QuoteDetailScreen';
import { QuoteFormScreen } from './quoteForm/QuoteFormScreen';

// A spy, so that a test can read the text that was to be printed.
jest.mock('@/platform/print', () => ({ printToPdf: jest.fn(async () => ({ uri: 'file:///quote.pdf' })) }));
// Gives the bare file name back as the path, which is why the sharing test can compare sharePdf's
// argument with a name alone.
jest.mock('@/platform/files', () => ({ copyToCache: async (_: string, name: string) => name }));
jest.mock('@/platform/share', () => ({ canShareFiles: async () => true, sharePdf: jest.fn(async () => {}) }));

let db: Database;
let shop: Shop;
let rice: Awaited<ReturnType<typeof createArticle>>;

// Made anew before each test, so that a query without a WHERE sees only the quotes of that test.
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  // The variable is called rice, but the screen knows the article as "Café moulu", and the tests
  // search for that.
  rice = await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'PRODUCT',
    name: 'Café moulu',
    sellingPrice: 1500,
  });
});

/**
 * No phone number is stored with the customer, so the number in the test below comes from the
 * prefilled params.
 */
const addCustomer = async (fullName: string) => {
  const { businessId, userId } = shop;
  return (await createCustomer({ businessId, createdByUserId: userId, fullName, phoneNumber: null })).id;
};

/**
 * Two at 1500, so a quote of 3000. The customer is a name only, with no customer record behind it.
 */
const write = () =>
  createQuote({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    items: [{ article: rice, quantity: 2 }],
    customerName: 'Awa',
  });

test('a quote is written from the catalogue and saved once', async () => {
  openScreen('QuoteForm', QuoteFormScreen, { params: shop, session: shop });
  // Typed without the accent, which the search has to overlook to find "Café moulu".
  fireEvent.changeText(await screen.findByPlaceholderText(/^Cherchez un article/), 'cafe');
  await press(/^Café moulu/);
  await press('Café moulu : un de plus');
  fireEvent.changeText(screen.getByLabelText('Remise'), '1 000');
  // The first press adds one and the second makes it two: 2 × 1500 = 3000, less the discount of
  // 1000, is 2000. The pattern takes any white space, since formatted amounts may hold a
  // non-breaking one.
  expect(screen.getAllByText(/^2\s000\sF$/).length).toBeGreaterThan(0);
  await press('Créer le devis');
  expect(await screen.findByText(/^QuoteDetail/)).toBeTruthy();
  // Comparing the whole list also proves that there is a single row, not just a right total.
  expect(await db.all('SELECT total_amount FROM quotes')).toEqual([{ total_amount: 2000 }]);
});

// In the first case the number belonged to the customer who was replaced, so it goes. In the
// second the trader typed it, so it stays, and is stored with the prefix +228.
test.each([
  ['goes with them', null, null],
  ['stays when it was typed by hand', '90112233', '+22890112233'],
])('the number of a customer whose name is typed over %s', async (_, typed, stored) => {
  const prefill = { prefillCustomerName: 'Kofi', prefillCustomerPhone: '+22897000000' };
  openScreen('QuoteForm', QuoteFormScreen, {
    params: { ...shop, ...prefill, prefillCustomerId: await addCustomer('Kofi') },
    session: shop,
  });
  fireEvent.changeText(await screen.findByPlaceholderText(/^Cherchez un article/), 'cafe');
  await press(/^Café moulu/);
  // The field shows the prefilled number without its country prefix, so it is found by "97000000".
  // This must come before the name changes, while that number is still there to be found.
  if (typed) fireEvent.changeText(screen.getByDisplayValue('97000000'), typed);
  fireEvent.changeText(screen.getByLabelText(/^Nom du client/), 'Ama');
  await press('Créer le devis');
  await screen.findByText(/^QuoteDetail/);
  // The new name no longer stands for the customer on record, so the link to that record has to be
  // null in both cases.
  expect(await db.first('SELECT customer_id, customer_name, customer_phone FROM quotes')).toEqual({
    ...{ customer_id: null, customer_name: 'Ama' },
    customer_phone: stored,
  });
});

test('what a supplier sells in euros has the price that the trader types', async () => {
  const offer = { found: true, sellingPrice: 10, currency: 'EUR', availability: null };
  const reply = { success: true, data: offer as discovery.SupplierArticleOffer };
  const asked = jest.spyOn(discovery, 'getSupplierArticleOffer').mockResolvedValue(reply);
  const supplier = {
    ...{ supplierBusinessId: 'paris', supplierBusinessName: 'Paris' },
    ...{ supplierArticleId: 'tile', supplierArticleLabel: 'Carrelage' },
  };
  // A null unit price is what useResourceLink hands over for goods in a foreign currency.
  const tiles = { resourceName: 'Carrelage', quantity: 2, unitPrice: null, suppliers: [supplier] };
  openScreen('QuoteForm', QuoteFormScreen, {
    params: { ...shop, draftResourceLines: [tiles] },
    session: shop,
  });
  await screen.findByText(/^Ce fournisseur demande €10 : /);
  // The first attempt must be held back with a message, because the supplier's 10 euros are not
  // taken as the price.
  await press('Créer le devis');
  await screen.findByText('Tapez le prix de « Carrelage ».');
  fireEvent.changeText(screen.getByLabelText('Prix unitaire'), '6 500');
  await press('Créer le devis');
  await screen.findByText(/^QuoteDetail/);
  const { id: quoteId } = (await db.first<{ id: string }>('SELECT id FROM quotes'))!;
  // 2 × 6500 = 13,000.
  expect((await getQuoteDetail(quoteId))!.quote.total_amount).toBe(13_000);

  // The form is opened afresh from the stored quote, so that editing a saved line is tried as
  // well: 2 × 7000 = 14,000.
  screen.unmount();
  openScreen('QuoteForm', QuoteFormScreen, { params: { ...shop, quoteId }, session: shop });
  fireEvent.changeText(await screen.findByLabelText('Prix unitaire'), '7000');
  await press('Enregistrer les modifications');
  await screen.findByText(/^QuoteDetail/);
  expect((await getQuoteDetail(quoteId))!.quote.total_amount).toBe(14_000);
  asked.mockRestore();
});

test('a quote holds for the whole of the day that its form said', async () => {
  const { quote } = await write();
  // Midnight in local time, written as UTC. East of Greenwich the stored text falls on the 19th,
  // so the screen has to turn it back into local time to say the 20th.
  await db.run('UPDATE quotes SET valid_until = ?', [new Date(2027, 0, 20).toISOString()]);
  openScreen('QuoteDetail', QuoteDetailScreen, { params: { ...shop, quoteId: quote.id }, session: shop });
  await screen.findByText("Valable jusqu'au 20 janv. 2027");
  expect(quotePaper(1).validUntilLabel).toMatch(/^Valable jusqu'au 2\d janv. 2027$/);
});

test('what was typed stays when the quote has been frozen meanwhile', async () => {
  const { quote } = await write();
  openScreen('QuoteForm', QuoteFormScreen, { params: { ...shop, quoteId: quote.id }, session: shop });
  fireEvent.changeText(await screen.findByDisplayValue('2'), '5');
  // Locks the quote behind the back of the open form, which was loaded while the quote could still
  // be changed.
  await db.run(`UPDATE quotes SET lifecycle_status = 'LOCKED'`);
  await press('Enregistrer les modifications');
  expect(await screen.findByText('Un devis figé ne peut plus être modifié.')).toBeTruthy();
  // Both sides are checked: the form keeps the 5 that was typed, and the database keeps the 2 that
  // was saved.
  expect(screen.getByDisplayValue('5')).toBeTruthy();
  expect((await getQuoteDetail(quote.id))!.lines).toMatchObject([{ quantity: 2 }]);
});

test('a quote shows the new price of the catalogue while a supplier takes minutes to answer', async () => {
  // This promise never settles, so a screen that waited for the supplier before drawing its total
  // would fail the test.
  const asked = jest.spyOn(discovery, 'getSupplierArticleOffer').mockReturnValue(new Promise(() => {}));
  const supplier = { supplierBusinessId: 'wholesaler', supplierArticleId: 'cement' };
  const { quote } = await createQuote({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    items: [
      { article: rice, quantity: 2 },
      { type: 'RESOURCE', resourceName: 'Ciment', unitPrice: 100, quantity: 1, suppliers: [supplier] },
    ],
  });
  // The article goes from 1500 to 2000 after the quote was written: 2 × 2000 + 100 = 4100, with
  // the supplier's goods still at their stored price.
  await db.run('UPDATE articles SET selling_price = 2000');
  openScreen('QuoteDetail', QuoteDetailScreen, { params: { ...shop, quoteId: quote.id }, session: shop });
  expect((await screen.findAllByText(/^4\s100\sF$/)).length).toBeGreaterThan(0);
  // Shows that the supplier really had been asked, and that the total did not come from skipping
  // the request.
  await waitFor(() => expect(asked).toHaveBeenCalledWith('wholesaler', 'cement'));
  asked.mockRestore();
});

test('a quote that is sent waits for its supplier, and goes out at the price that they ask today', async () => {
  // A placeholder until the mock is set up. A promise runs its executor at once, so answer is the
  // real resolve before the screen opens, and the test decides when the supplier replies.
  let answer = (_: Awaited<ReturnType<typeof discovery.getSupplierArticleOffer>>): void => {};
  const asked = jest.spyOn(discovery, 'getSupplierArticleOffer').mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const supplier = { supplierBusinessId: 'wholesaler', supplierArticleId: 'cement' };
  const { quote } = await createQuote({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    items: [{ type: 'RESOURCE', resourceName: 'Ciment', unitPrice: 100, quantity: 1, suppliers: [supplier] }],
  });
  openScreen('QuoteDetail', QuoteDetailScreen, { params: { ...shop, quoteId: quote.id }, session: shop });
  await waitFor(() => expect(asked).toHaveBeenCalled());
  const offer = { found: true, sellingPrice: 250, currency: 'XOF', availability: null };
  await press('Envoyer');
  // Pressing send must not print yet, as the answer is still open. The check sees calls from
  // earlier tests too unless mocks are cleared between them, so mind the order when adding a test
  // that prints.
  expect(printToPdf).not.toHaveBeenCalled();
  await act(async () => answer({ success: true, data: offer as discovery.SupplierArticleOffer }));
  // Read after the answer, so that it is compared with the state of the quote that was sent.
  const { updated_at } = (await getQuoteDetail(quote.id))!.quote;
  expect(
    await screen.findByText(new RegExp(`^ShareToConversation .*"attachmentState":"${updated_at}"`)),
  ).toBeTruthy();
  // The paper carries the supplier's 250, not the 100 with which the quote was written.
  expect(jest.mocked(printToPdf).mock.lastCall![0]).toContain('250 F');
  asked.mockRestore();
});

test('a quote leaves the phone under its number', async () => {
  const { quote } = await write();
  openScreen('QuoteDetail', QuoteDetailScreen, { params: { ...shop, quoteId: quote.id }, session: shop });
  await press('Partager (PDF)');
  await waitFor(() => expect(sharePdf).toHaveBeenCalledWith(`Devis-SORIMO-${quote.quote_number}.pdf`));
});

test('an open quote takes in the lines that a pull brings', async () => {
  const { quote, lines } = await write();
  // A copy of the first line under a new id, so that it comes in as a further line: 3000 + 1500 =
  // 4500.
  const pulled = { ...lines[0]!, id: 'late', is_cancelled: false, quantity: 1, line_total: 1500 };
  openScreen('QuoteDetail', QuoteDetailScreen, { params: { ...shop, quoteId: quote.id }, session: shop });
  expect((await screen.findAllByText(/^3\s000\sF$/)).length).toBeGreaterThan(0);
  // The rows are written first and announced second; the screen is already open and is not opened
  // again. Within act, the updates that follow are applied before the total is looked for.
  await act(async () => {
    await openIntake(shop.businessId, shop.userId, async () => {}).take({ QUOTE_ITEM: [pulled] });
    tellPulledRecords();
  });
  expect((await screen.findAllByText(/^4\s500\sF$/)).length).toBeGreaterThan(0);
});

test('a quote stands with a service, in private until the owner says otherwise', async () => {
  const { quote } = await write();
  await createArticle({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    articleType: 'SERVICE',
    name: 'Mariage',
    sellingPrice: 50_000,
  });
  // The quote is linked to the service, then made public, and removing the link has to make it
  // private again without a further press.
  openScreen('QuoteDetail', QuoteDetailScreen, { params: { ...shop, quoteId: quote.id }, session: shop });
  await press(/^Lier à un article/);
  await press(/^Mariage/);
  await press('Public');
  // The press returns before the change is sure to be stored, so the database is asked until it
  // holds the new value.
  await waitFor(async () => expect((await getQuoteDetail(quote.id))!.quote.visibility).toBe('PUBLISHED'));
  await press('Retirer le lien', 'link');
  await waitFor(async () => expect((await getQuoteDetail(quote.id))!.quote.visibility).toBe('PRIVATE'));
});
