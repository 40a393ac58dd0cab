/*
 * Opens screens on a small shop and lets a pull bring in a colleague's change while they are
 * mounted. The setup makes the records through the app's own services, keeps their ids by type in
 * `ids` and empties the outbox. `receive` then takes a stored row as its pattern, has the scripted
 * server hand it out changed, and runs a real pull. The first table expects a new text to appear
 * without any touch; the second expects an added article to come after the one a search had found.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { ENTITY_TABLE_MAP, type EntityType } from '@/db/syncQueue';
import type { RootParams, RouteName } from '@/navigation/params';
import { ArticleScreen } from '@/screens/catalogue/article/ArticleScreen';
import { ArticleBatchScreen } from '@/screens/catalogue/articleBatch/ArticleBatchScreen';
import { CatalogueScreen } from '@/screens/catalogue/catalogue/CatalogueScreen';
import { ExpenseHistoryScreen } from '@/screens/catalogue/expenseHistory/ExpenseHistoryScreen';
import { StockCardScreen } from '@/screens/catalogue/stock/StockCardScreen';
import { StockScreen } from '@/screens/catalogue/stock/StockScreen';
import { AccueilScreen } from '@/screens/home/accueil/AccueilScreen';
import { DashboardScreen } from '@/screens/home/dashboard/DashboardScreen';
import { QuoteDetailScreen } from '@/screens/quotes/quoteDetail/QuoteDetailScreen';
import { QuoteFormScreen } from '@/screens/quotes/quoteForm/QuoteFormScreen';
import { QuotesScreen } from '@/screens/quotes/quotes/QuotesScreen';
import { ClientDetailScreen } from '@/screens/sales/clientDetail/ClientDetailScreen';
import { ClientsScreen } from '@/screens/sales/clients/ClientsScreen';
import { DebtDetailScreen } from '@/screens/sales/debtDetail/DebtDetailScreen';
import { DebtsScreen } from '@/screens/sales/debts/DebtsScreen';
import { SaleDetailScreen } from '@/screens/sales/saleDetail/SaleDetailScreen';
import { SalesHistoryScreen } from '@/screens/sales/salesHistory/SalesHistoryScreen';
import { VenteScreen } from '@/screens/sales/vente/VenteScreen';
import { createArticle } from '@/services/catalogue/articles';
import { createExpense } from '@/services/catalogue/expenses';
import { integrateIntoStock } from '@/services/catalogue/stock';
import { createQuote } from '@/services/quotes/quotes';
import { createCustomer } from '@/services/sales/customers';
import { createSale } from '@/services/sales/sales';
import { pullAnew } from '@/sync/pull';
import { createShop, emptyDatabase, type Shop } from './support/database';
import { openScreen } from './support/screen';
import { NO_NEWS, withScriptedServer } from './support/scriptedServer';

// A colleague changes something while a screen lies open: it shows the new value without a touch.

const server = withScriptedServer();

let db: Database;
let shop: Shop;
/**
 * Filled anew before each test, with the record that `receive` copies for a type. A type that the
 * setup does not make has no entry and cannot be received.
 */
let ids: Partial<Record<EntityType, string>>;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22890112233');
  const { businessId, userId: createdByUserId } = shop;
  const article = await createArticle({
    businessId,
    createdByUserId,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 500,
  });
  // The sale below takes 2 of these 50, so 48 are left. A received movement of 12 makes the 60
  // that both stock screens must show.
  await integrateIntoStock({
    articleId: article.id,
    initialQuantity: 50,
    lowStockThreshold: 5,
    actingUserId: createdByUserId,
  });
  const customer = await createCustomer({ businessId, createdByUserId, fullName: 'Koffi' });
  // Two at 500 make 1,000, of which 300 is paid, so a debt of 700 remains. The debt cases need it,
  // and they change it to 450.
  const { sale } = await createSale({
    businessId,
    createdByUserId,
    customerId: customer.id,
    items: [{ article, quantity: 2 }],
    encaissements: [{ amount: 300, method: 'CASH' }],
  });
  const expenseDate = nowISO();
  const expense = await createExpense({
    businessId,
    createdByUserId,
    amount: 700,
    label: 'Taxi',
    expenseDate,
  });
  const { quote } = await createQuote({
    businessId,
    createdByUserId,
    customerName: 'Ama',
    items: [{ article, quantity: 1 }],
  });
  // The database was emptied and only one sale was left partly unpaid, so the first debt is the
  // right one.
  const debt = (await db.first<{ id: string }>('SELECT id FROM customer_debts'))!;
  // The quantity picks the movement of the initial stock and not one that the sale made. Copied
  // with 12, it counts as a further addition.
  const movement = (await db.first<{ id: string }>(`SELECT id FROM stock_movements WHERE quantity = 50`))!;
  ids = {
    ARTICLE: article.id,
    CUSTOMER: customer.id,
    SALE: sale.id,
    CUSTOMER_DEBT: debt.id,
    QUOTE: quote.id,
    EXPENSE: expense.id,
    STOCK_MOVEMENT: movement.id,
    BUSINESS: businessId,
  };
  // The service has it all: nothing here is newer than what a colleague changes.
  await db.run('DELETE FROM sync_queue');
});

/** A colleague's phone has changed a record of the shop, or added one like it, and this phone's next pull brings it. */
async function receive(type: EntityType, changes: object): Promise<void> {
  // Reads the whole row, so that the reply carries each column and a case names only what differs.
  const row = await db.first<object>(`SELECT * FROM ${ENTITY_TABLE_MAP[type]} WHERE id = ?`, [ids[type]!]);
  // The order of the spreads matters: `changes` comes last and may replace anything, even the id.
  // The date in 2099 makes the row newer than whatever this phone has stored.
  const entities = { [type]: [{ ...row, updated_at: '2099-01-01T00:00:00.000Z', ...changes }] };
  // Answers by path: the pull gets the changed record, the question about permissions is answered
  // as for an owner, and the rest hears that there is no news.
  server.answer = ({ path }) =>
    path.startsWith('/sync/pull')
      ? { body: { ...NO_NEWS.body, entities } }
      : path.endsWith('/my-permissions')
        ? { body: { isOwner: true, permissions: [] } }
        : NO_NEWS;
  // `act` lets React finish the updates that the pull sets off. The pull is checked here too, so a
  // row that could not be stored fails at this point and not as a text missing from the screen.
  await act(async () => {
    expect(await pullAnew(shop.businessId, shop.userId)).toMatchObject({ success: true, rowFailures: [] });
  });
}

/**
 * Spread into the changes, it turns a correction into an addition: the copy gets an id of its own
 * and the original stays.
 */
const another = { id: 'another' };

// Each row gives the route, its screen, a text that shows it is ready, the type and changes
// received, and the text expected then. A dot in a pattern stands for whichever space the app puts
// into an amount, as in /^1.500/, the sum of the expenses of 700 and 800. Several rows share the
// route MainTabs, so the title adds the row's index.
test.each<[RouteName, ComponentType, string | RegExp, EntityType, object, string | RegExp]>([
  ['MainTabs', AccueilScreen, 'Riz', 'ARTICLE', { selling_price: 650 }, /^650.F$/],
  ['MainTabs', AccueilScreen, 'Chez Awa', 'BUSINESS', { business_name: 'Chez Afi' }, 'Chez Afi'],
  ['MainTabs', DashboardScreen, /^700/, 'EXPENSE', { ...another, amount: 800 }, /^1.500/],
  ['MainTabs', ClientsScreen, 'Koffi', 'CUSTOMER', { full_name: 'Koffi A.' }, 'Koffi A.'],
  ['ClientDetail', ClientDetailScreen, 'Koffi', 'CUSTOMER', { full_name: 'Koffi A.' }, 'Koffi A.'],
  ['Debts', DebtsScreen, 'Koffi', 'CUSTOMER_DEBT', { remaining_amount: 450 }, /450.F/],
  ['DebtDetail', DebtDetailScreen, 'Koffi', 'CUSTOMER_DEBT', { remaining_amount: 450 }, /^450.F$/],
  ['SalesHistory', SalesHistoryScreen, 'Riz', 'SALE', { ...another, sale_number: 'V-2' }, 'V-2'],
  ['SaleDetail', SaleDetailScreen, 'Koffi', 'CUSTOMER', { full_name: 'Koffi A.' }, 'Koffi A.'],
  ['ExpenseHistory', ExpenseHistoryScreen, 'Taxi', 'EXPENSE', { ...another, description: 'Loyer' }, 'Loyer'],
  ['Quotes', QuotesScreen, 'Ama', 'QUOTE', { customer_name: 'Afi' }, 'Afi'],
  ['QuoteDetail', QuoteDetailScreen, 'Riz', 'QUOTE', { comment: 'Pour samedi' }, 'Pour samedi'],
  ['Catalogue', CatalogueScreen, 'Riz', 'ARTICLE', { selling_price: 650 }, /650.F/],
  ['Article', ArticleScreen, 'Riz', 'ARTICLE', { selling_price: 650 }, /650.F/],
  ['ArticleBatch', ArticleBatchScreen, /Riz/, 'ARTICLE', { name: 'Riz long' }, /Riz long/],
  ['Stock', StockScreen, 'Riz', 'STOCK_MOVEMENT', { ...another, quantity: 12 }, /60/],
  ['StockCard', StockCardScreen, 'Riz', 'STOCK_MOVEMENT', { ...another, quantity: 12 }, /60/],
])('%s shows %#', async (route, Screen, before, type, changes, after) => {
  // Each screen gets the ids of all the records and takes what it needs, hence the cast.
  const params = {
    ...shop,
    articleId: ids.ARTICLE,
    customerId: ids.CUSTOMER,
    saleId: ids.SALE,
    debtId: ids.CUSTOMER_DEBT,
    quoteId: ids.QUOTE,
  } as RootParams[typeof route];
  openScreen(route, Screen, { session: shop, params });
  await screen.findAllByText(before);
  // The new text must be absent at first, or the last check would pass without any update.
  expect(screen.queryAllByText(after)).toEqual([]);
  await receive(type, changes);
  expect(await screen.findAllByText(after)).not.toEqual([]);
});

test.each<[RouteName, ComponentType, RegExp]>([
  ['MainTabs', AccueilScreen, /^Chercher/],
  ['Vente', VenteScreen, /^Rechercher/],
  ['QuoteForm', QuoteFormScreen, /^Cherchez un article/],
])('%s puts what a colleague adds under what was found already', async (route, Screen, searchField) => {
  openScreen(route, Screen, { session: shop, params: { ...shop } as RootParams[typeof route] });
  fireEvent.changeText(await screen.findByPlaceholderText(searchField), 'riz');
  await screen.findByText('Riz');
  // The copy is younger than the first article by its creation date, so a list that puts the
  // newest first would place it on top.
  await receive('ARTICLE', { ...another, name: 'Riz long', created_at: '2099-01-01T00:00:00.000Z' });
  await screen.findByText('Riz long');
  // The matches come in the order of the tree, so this compares the order on the screen and not
  // just the presence of both names.
  expect(screen.getAllByText(/^Riz/).map((name) => name.props.children)).toEqual(['Riz', 'Riz long']);
});
