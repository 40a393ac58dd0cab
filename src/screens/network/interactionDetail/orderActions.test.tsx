/*
 * Drives the whole conversation screen against a scripted server and a real local database, to
 * check what can be done with the orders that hang on its messages. Each test fills `messages` and
 * `orders`, opens the screen and lets its polls read them; changing them later, or replacing
 * `server.answer`, is how something happens on the service's side. Covered are cashing in,
 * delivery steps, how often orders are asked for, the expenses that restocking brings, and the
 * questions before a booking is cancelled. Setup has to come before `open`, since the screen
 * starts asking at once.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { InteractionMessage } from '@/api/conversations';
import { clearReadCache } from '@/api/offlineCache';
import type { NetworkOrder } from '@/api/orders';
import { saveSession } from '@/api/sessionStorage';
import { getDatabase } from '@/db/connection';
import { updateRow } from '@/db/writeRow';
import { createArticle } from '@/services/catalogue/articles';
import { trackReapproOrder } from '@/services/catalogue/reapproOrders';
import { addSupplierLink } from '@/services/catalogue/supplierLinks';
import { getDashboardSummary } from '@/services/home/figures';
import { createSale } from '@/services/sales/sales';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { aMessage } from '../../../../tests/support/messages';
import { anOrder, aReservation } from '../../../../tests/support/orders';
import { openScreen, press } from '../../../../tests/support/screen';
import {
  type ReceivedRequest,
  type ScriptedReply,
  withScriptedServer,
} from '../../../../tests/support/scriptedServer';
import { InteractionDetailScreen } from './InteractionDetailScreen';

/**
 * Shared by all the tests and filled anew in `beforeEach`. `answer` reads these variables when a
 * request comes in, so whatever a test puts into them shows in the next reply.
 */
const server = withScriptedServer();
let shop: Shop;
let rice: Awaited<ReturnType<typeof createArticle>>;
let messages: InteractionMessage[];
/** By the id of their message. */
let orders: Record<string, NetworkOrder>;

const HINT = 'Appui long pour les actions';

/**
 * The default service: one conversation between "kofi" and the shop, its messages, and the order
 * of each message. Other paths get an empty body, which is enough for a step such as starting a
 * delivery to succeed. Tests that need something else handle their own paths and pass the rest on
 * to this function.
 */
function answer({ path }: ReceivedRequest): ScriptedReply {
  if (path === '/network/interactions/talk') {
    const participantIds = ['kofi', shop.businessId];
    return { body: { id: 'talk', opportunityId: null, participantIds, awaitingAcceptanceBy: null } };
  }
  if (path.endsWith('/messages')) return { body: { messages } };
  const byMessage = path.match(/^\/orders\/by-message\/(.*)$/)?.[1];
  if (byMessage) return { body: { order: orders[byMessage] } };
  return { body: {} };
}

/**
 * Adds a message and the order that belongs to it, under the id `order-` plus the message's id.
 * The shop is the seller unless `changes` names another business. The line says 1 as its price,
 * far from the 700 of the article, so that a price taken from the wrong side would show.
 */
function place(messageId: string, changes: Partial<NetworkOrder> = {}): void {
  const order_data = [{ articleId: rice.id, quantity: 2, unitPrice: 1 }];
  messages.push(aMessage(messageId, { order_data }));
  orders[messageId] = anOrder({ id: `order-${messageId}`, business_id: shop.businessId, ...changes });
}

/**
 * A sale made directly in the database, past the screen. `sourceMessageId` is what ties it to the
 * order, and 2 × 700 makes the 1400 paid in cash.
 */
const sell = (sourceMessageId: string) =>
  createSale({
    businessId: shop.businessId,
    createdByUserId: shop.userId,
    items: [{ article: rice, quantity: 2, unitPrice: 700 }],
    encaissements: [{ method: 'CASH', amount: 1400 }],
    sourceMessageId,
  });

// The order matters: the database is emptied before the shop is created, and the article needs the
// shop's ids. The read cache is cleared too, or an order kept from an earlier test could be shown.
// `server.answer` is set back because many tests replace it.
beforeEach(async () => {
  await emptyDatabase();
  await clearReadCache();
  shop = await createShop();
  const article = { businessId: shop.businessId, createdByUserId: shop.userId, name: 'Riz' };
  rice = await createArticle({ ...article, articleType: 'PRODUCT', sellingPrice: 700 });
  await saveSession('token', '+22990000000');
  [messages, orders] = [[], {}];
  server.answer = answer;
});

/**
 * The default is worked out at each call, so it is the shop that `beforeEach` has just created.
 */
const open = (businessId = shop.businessId) =>
  openScreen('InteractionDetail', InteractionDetailScreen, {
    session: shop,
    params: { interactionId: 'talk', businessId, userId: shop.userId },
  });

test('an order goes to the till with the articles of the shop', async () => {
  place('message');
  open();
  await screen.findByRole('button', { name: HINT });
  fireEvent(screen.getByText('Texte message'), 'longPress', { nativeEvent: { pageY: 300 } });
  await press('Encaisser cette commande');
  // The till is represented by a text, "Vente " followed by its parameters as JSON, from which
  // they are read back. The cart is taken out because it holds whole articles, of which only the
  // fields that matter are compared; the other parameters must match exactly.
  const vente = (await screen.findByText(/^Vente/)).props.children;
  const { prefillCartLines, ...params } = JSON.parse(vente.replace('Vente ', ''));
  expect(params).toEqual({ ...shop, sourceMessageId: 'message' });
  expect(prefillCartLines).toMatchObject([{ article: { id: rice.id, selling_price: 700 }, quantity: 2 }]);
});

test('an order that was sold a moment ago is not cashed in again', async () => {
  place('message');
  open();
  await press(HINT);
  await screen.findByRole('button', { name: 'Encaisser cette commande' });
  // The menu is already open when the sale is made, so its "Encaisser" is out of date. The press
  // has to look for a sale again instead of relying on what was true when the menu was drawn.
  await sell('message');
  await press('Encaisser cette commande');
  await screen.findByText('Cette commande est déjà encaissée.');
  await press('OK');
  await press(HINT);
  // Waiting for the delivery step first proves that the menu is open; only then does the missing
  // "Encaisser" mean anything. It also shows that selling doesn't count as delivering.
  await screen.findByRole('button', { name: 'Démarrer la livraison' });
  expect(screen.queryByRole('button', { name: 'Encaisser cette commande' })).toBeNull();
});

test('a refused step says why and stays on offer', async () => {
  place('message');
  // Only the delivery step is refused. The order itself stays `NON_DEMARREE`, so the same step
  // must be there again once the message is closed.
  server.answer = (request) =>
    request.path.endsWith('/start-delivery') ? { status: 403, body: { error: 'Refusé.' } } : answer(request);
  open();
  await press(HINT);
  await press('Démarrer la livraison');
  await screen.findByText('Refusé.');
  await press('OK');
  await press(HINT);
  await screen.findByRole('button', { name: 'Démarrer la livraison' });
});

test('an answer asked for before a delivery was started does not offer to start it again', async () => {
  place('message');
  open();
  await screen.findByRole('button', { name: HINT });
  // The promise's executor runs at once, so `release` is the real resolver before anything can
  // wait for `held`. The empty function only satisfies the compiler until then.
  let release = () => {};
  const held = new Promise<void>((resolve) => {
    release = resolve;
  });
  // The next poll reads the order as it was, and its answer comes after the step.
  server.answer = async (request) => {
    const reply = answer(request);
    if (request.path.endsWith('/start-delivery')) {
      orders.message = { ...orders.message!, delivery_status: 'EN_COURS' };
      return { body: { deliveryStatus: 'EN_COURS' } };
    }
    if (request.path.startsWith('/orders/by-message')) {
      // Copied before the wait, so that the reply carries the order as it stood when it was asked
      // for, even if the delivery starts in the meantime.
      const before = structuredClone(reply);
      await held;
      return before;
    }
    return reply;
  };
  const asked = () => server.requests.filter(({ path }) => path.startsWith('/orders/by-message')).length;
  const first = asked();
  // The step may only be pressed once a further request for the order is on its way and held back;
  // otherwise no outdated answer would arrive after it.
  await waitFor(() => expect(asked()).toBeGreaterThan(first));
  await press(HINT);
  await press('Démarrer la livraison');
  // Lets the outdated answer in and gives the screen 200 ms to deal with it. If it replaced the
  // newer state, the menu would offer "Démarrer" again instead of "Terminer".
  await act(async () => {
    release();
    await new Promise((resolve) => setTimeout(resolve, 200));
  });
  await press(HINT);
  await screen.findByRole('button', { name: 'Terminer la livraison' });
});

test('orders are asked for newest first, a few at a time, and settled ones only once', async () => {
  const done = { payment_status: 'PAYEE', delivery_status: 'LIVREE' } as const;
  // Nine orders, m0 to m8, of which only m4 still has something to come. They are placed oldest
  // first, so newest first means starting at m8.
  for (let number = 0; number < 9; number++) place(`m${number}`, number === 4 ? {} : done);
  let [waiting, most] = [0, 0];
  const asked: string[] = [];
  server.answer = async (request) => {
    if (!request.path.startsWith('/orders/by-message')) return answer(request);
    asked.push(request.path.slice(-2));
    // `waiting` counts the requests that are open at the same time and `most` keeps its peak. Each
    // request stays open until four have been asked, so fewer than four at a time would never get
    // any further.
    waiting += 1;
    most = Math.max(most, waiting);
    // Whoever comes first waits for the others, and for one too many.
    do await new Promise((resolve) => setTimeout(resolve, 20));
    while (asked.length < 4);
    waiting -= 1;
    return answer(request);
  };
  open();
  // Nine first requests and one more make ten. In the second round only m4 is asked for again, as
  // the other eight are paid and delivered.
  await waitFor(() => expect(asked).toHaveLength(10));
  expect(most).toBe(4);
  // Sorted because the four run side by side: which ones are in the first batch is the rule, not
  // their order within it.
  expect(asked.slice(0, 4).sort()).toEqual(['m5', 'm6', 'm7', 'm8']);
  expect(asked[9]).toBe('m4');
});

test('an order paid long ago is asked for once, and again when the service has written of a change', async () => {
  // Paid but not delivered, so neither order is settled; only the age of the payment sets them
  // apart, 48 hours against 12.
  const paidDaysAgo = (days: number) => ({
    payment_status: 'PAYEE' as const,
    paid_at: new Date(Date.now() - days * 24 * 60 * 60_000).toISOString(),
  });
  place('old', paidDaysAgo(2));
  place('new', paidDaysAgo(0.5));
  const asked = (id: string) => server.requests.filter(({ path }) => path.endsWith(`message/${id}`)).length;
  open();
  // The second request for "new" shows that another round has taken place. Without that wait, a
  // single request for "old" would prove nothing.
  await waitFor(() => expect(asked('new')).toBe(2));
  expect(asked('old')).toBe(1);
  // A colleague has brought it.
  orders.old = { ...orders.old!, delivery_status: 'EN_COURS' };
  const card = { kind: 'DELIVERY_STARTED' as const, lines: [], orderNumber: '0001', businessName: 'Awa' };
  // The message about the delivery is what makes the screen ask for "old" again; the changed order
  // alone would go unnoticed.
  messages = [...messages, aMessage('started', { card_data: card })];
  await waitFor(() => expect(asked('old')).toBe(2));
  fireEvent(screen.getByText('Texte old'), 'longPress', { nativeEvent: { pageY: 300 } });
  await screen.findByRole('button', { name: 'Terminer la livraison' });
});

/** Notes what these orders bring for the stock. */
async function restock(orderIds: string[]): Promise<void> {
  // Links the shop's rice to the wholesaler's "rice-25", then records each order with one bag at
  // 500. The ids must be those that `place` makes, such as `order-first` for the message "first",
  // or the screen's orders wouldn't meet these records.
  const db = await getDatabase();
  const supplier = {
    supplierBusinessId: 'wholesaler',
    supplierArticleId: 'rice-25',
    supplierName: 'Grossiste',
  };
  await db.transaction((tx) =>
    addSupplierLink(tx, { ...shop, ...supplier, articleId: rice.id, actingUserId: shop.userId }),
  );
  for (const orderId of orderIds) {
    await trackReapproOrder({
      ...shop,
      supplierBusinessId: 'wholesaler',
      interactionId: 'talk',
      orderId,
      lines: [{ articleId: 'rice-25', quantity: 1, unitLabel: 'Sac', unitPrice: 500 }],
    });
  }
}

test('only the paid one of two orders becomes an expense', async () => {
  await restock(['order-first', 'order-second']);
  // With the wholesaler as seller, the shop is the one that buys, and a paid order is money spent.
  place('first', { business_id: 'wholesaler', payment_status: 'PAYEE' });
  place('second', { business_id: 'wholesaler' });
  open();
  const db = await getDatabase();
  const booked = () =>
    db.all(`SELECT network_order_id AS id FROM reappro_orders WHERE expense_id IS NOT NULL`);
  await waitFor(async () => expect(await booked()).toEqual([{ id: 'order-first' }]));
  // The next poll changes nothing.
  const polls = () => server.requests.filter(({ path }) => path.endsWith('/messages')).length;
  const before = polls();
  // Two more polls rather than one: when the second is sent, the first has had time to be dealt
  // with.
  await waitFor(() => expect(polls()).toBeGreaterThan(before + 1));
  expect(await booked()).toHaveLength(1);
});

test('restocking paid on delivery leaves the till, what was paid online does not', async () => {
  await restock(['order-online', 'order-cash']);
  // Expenses only touch the till of a business that has this switched on.
  await updateRow(await getDatabase(), 'businesses', shop.businessId, { link_expenses_to_cash: 1 });
  const card = { kind: 'ORDER' as const, lines: [], orderNumber: '0001', total: 500, clientName: null };
  for (const [id, mode] of [
    ['online', 'ONLINE'],
    ['cash', 'ON_DELIVERY'],
  ] as const) {
    const paid = { payment_status: 'PAYEE', paid_at: new Date().toISOString() } as const;
    place(id, { business_id: 'wholesaler', ...paid });
    // The way of paying stands on the card, not on the order, so it is set on the message that
    // `place` has just added.
    messages.at(-1)!.card_data = { ...card, mode };
  }
  open();
  const figures = () => getDashboardSummary(shop.businessId, 'TODAY');
  // Both orders are expenses, 2 × 500 = 1000, but only the one paid on delivery is taken from the
  // till. Nothing was sold, hence -500.
  await waitFor(async () => expect(await figures()).toMatchObject({ depenses: 1000, encaisse: -500 }));
});

describe('who cancels a booking', () => {
  // Half of the deposit of 2000 that `openBooking` sets gives the 1 000 F in `rule`; half of the
  // total of 5000 would be 2 500. The dots in the pattern accept whichever kind of space the
  // formatting puts there.
  const contract = { refundPercentage: 50, delayHours: 1, terms: null, acceptedAt: null, reference: 'C-1' };
  const rule = /^Remboursement de 1.000.F \(50 %\)/;
  const QUESTION = 'Annuler la réservation ?';

  /** With what the service answers at these paths. */
  const openBooking = async (replies: Record<string, () => ScriptedReply | Promise<ScriptedReply>>) => {
    // Sent by the shop itself, which makes the user the buyer, while the order's seller is another
    // business. Only a buyer is offered "Annuler ma réservation".
    messages.push(
      aMessage('message', { sender_identity_id: shop.businessId, order_data: [{ articleId: 'x' }] as never }),
    );
    orders.message = aReservation({ business_id: 'seller', reservation_price: 2000, total_amount: 5000 });
    server.answer = (request) => {
      // Paths are matched by their end, and a test's own replies go before the defaults: a
      // contract that can be read, and no budget. A reply is a function, so it can fail or keep
      // the request waiting.
      const own = Object.keys(replies).find((path) => request.path.endsWith(path));
      if (own) return replies[own]!();
      if (request.path.endsWith('/contract')) return { body: { contract } };
      return request.path.endsWith('-spends') ? { body: { active: false } } : answer(request);
    };
    open();
    await screen.findByRole('button', { name: HINT });
  };
  const holdCard = () =>
    fireEvent(screen.getByText('Texte message'), 'longPress', { nativeEvent: { pageY: 300 } });
  const cancel = async () => {
    holdCard();
    await press('Annuler ma réservation');
  };

  test.each(['contract', 'startup-budget-spends'])(
    'reads that its terms are unknown while the service fails at its %s, and may go on',
    async (ill) => {
      // One of the two reads fails and the other works. Either failure is enough to leave the
      // refund unknown, so the question must say so instead of naming a sum, yet still let the
      // user cancel.
      await openBooking({ [ill]: () => ({ status: 500, body: {} }) });
      await cancel();
      await screen.findByText(QUESTION);
      await screen.findByText(/^Impossible de vérifier les conditions/);
      expect(screen.queryByText(rule)).toBeNull();
      await press('Oui, annuler');
      await waitFor(() =>
        expect(server.requests.some(({ path }) => path.endsWith('/cancel-reservation'))).toBe(true),
      );
    },
  );

  test('is asked nothing without a line', async () => {
    // Here no reply comes at all, unlike the status 500 above: there is a message to close, and
    // the question doesn't follow.
    await openBooking({ '/contract': () => null });
    await cancel();
    await press('OK');
    expect(screen.queryByText(QUESTION)).toBeNull();
  });

  test('reads of a budget whose sums and list the service has left out', async () => {
    // The reply says that a budget is active and nothing more; the missing sums have to read as 0
    // F instead of breaking the question.
    await openBooking({ '-spends': () => ({ body: { active: true } }) });
    await cancel();
    await screen.findByText(/ 0.F au plus/);
  });

  /** Whose contract comes when it is released. */
  const openWaiting = async (): Promise<() => void> => {
    let release = () => {};
    const held = new Promise<void>((resolve) => {
      release = resolve;
    });
    await openBooking({ '/contract': () => held.then(() => ({ body: { contract } })) });
    await cancel();
    // The "…" button shows that the cancelling has begun and waits for the contract, so callers
    // start from that very state.
    await screen.findByRole('button', { name: '…' });
    return release;
  };

  test('is asked once, and the card says that it waits', async () => {
    const release = await openWaiting();
    // Holding the card a second time during the wait must not open the menu, or two questions
    // could come up for one booking.
    holdCard();
    expect(screen.queryByRole('button', { name: 'Annuler ma réservation' })).toBeNull();
    release();
    await screen.findByText(rule);
    await screen.findByRole('button', { name: HINT });
  });

  test('is asked nothing on another screen', async () => {
    const release = await openWaiting();
    // Leaves for another screen while the contract is still awaited. Its late arrival must not
    // bring up a question about a conversation that is no longer in view.
    await press('Partager une position');
    release();
    // Where it is asked, it is within a few milliseconds.
    await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
    expect(screen.queryByText(QUESTION)).toBeNull();
  });
});
