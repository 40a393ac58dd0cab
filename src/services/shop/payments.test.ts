import { attend, forgetOld } from '@/api/once';
import { saveSession } from '@/api/sessionStorage';
import type { Database } from '@/db/connection';
import { nowISO } from '@/db/ids';
import { listNotes, writeNote } from '@/db/notes';
import { comeBack, putAway } from '@/platform/front.node';
import { createArticle } from '@/services/catalogue/articles';
import { addSupplierLink } from '@/services/catalogue/supplierLinks';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import { withScriptedServer } from '../../../tests/support/scriptedServer';
import { newCheckout, type Payment } from './payments';
import type { PurchaseBooks } from './purchaseBooks';
import { convertOldNotes, finishEarlierPurchases } from './purchaseNotes';

const server = withScriptedServer();
let db: Database;
let shop: Shop;
/** What the service knows of the order when it is asked. */
let known: { payment_status: string; total_amount: number } | null;
/** What it answers to a payment: null when the reply is lost. */
let outcomes: ('paid' | 'lost' | 'refused')[];
let payments: { orderId: string; key: string }[];
let orders: number;

beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  await saveSession('token', '+22990000000');
  known = null;
  outcomes = [];
  payments = [];
  orders = 0;
  server.answer = () => (known ? { body: { order: known } } : null);
});

const booksOf = (orderId: string, amount: number): PurchaseBooks => ({
  ...{ businessId: shop.businessId, userId: shop.userId, sellerId: 'seller', sellerName: 'Chez Awa' },
  ...{ interactionId: 'talk', orderId, kind: 'goods', amount, paidAt: '2026-12-20T10:00:00.000Z' },
  lines: [{ articleId: 'rice', name: 'Riz', quantity: 2, unitLabel: 'BAG', unitPrice: 500 }],
});

const payment = (quantity = 2): Payment => ({
  purchase: {
    buyerId: shop.businessId,
    sellerId: 'seller',
    sellerName: 'Chez Awa',
    lines: [{ articleId: 'rice', quantity }],
  },
  order: async () => {
    orders += 1;
    return { orderId: `order ${orders}`, interactionId: 'talk', amount: 1000 };
  },
  acceptsBoth: async () => false,
  accepts: async (amount) => amount === 1000,
  pay: async (orderId, key) => {
    payments.push({ orderId, key });
    const outcome = outcomes.shift() ?? 'paid';
    if (outcome === 'paid') return { success: true, data: {} };
    return { success: false, errorMessage: outcome, errorCode: outcome === 'refused' ? 'NO' : undefined };
  },
  books: ({ orderId, amount }) => booksOf(orderId, amount),
});

const expenses = () => db.all<{ amount: number }>('SELECT amount FROM expenses');
const notes = () => listNotes(db, 'once:');

test('a promotion that sells out at the checkout is a changed price, of which the buyer is asked', async () => {
  const asked: number[] = [];
  const dearer = (isAccepted: boolean): Payment => ({
    ...payment(),
    order: async () => ({
      orderId: `order ${++orders}`,
      interactionId: 'talk',
      amount: orders % 2 ? 1000 : 1200,
    }),
    accepts: async (amount) => asked.push(amount) > 0 && (amount === 1000 || isAccepted),
    pay: async (orderId) =>
      orderId === `order ${orders}` && orders % 2 === 0
        ? { success: true, data: {} }
        : { success: false, errorMessage: 'Plus rien à ce prix.', errorCode: 'PRICE_CHANGED' },
  });
  expect(await newCheckout(shop.userId).pay(dearer(false))).toBeNull();
  expect(await newCheckout(shop.userId).pay(dearer(true))).toMatchObject({ orderId: 'order 4' });
  expect(asked).toEqual([1000, 1200, 1000, 1200]);
  expect(await expenses()).toEqual([{ amount: 1200 }]);
  expect(await notes()).toEqual([]);
});

describe('after a lost reply', () => {
  let checkout: ReturnType<typeof newCheckout>;
  beforeEach(async () => {
    outcomes = ['lost'];
    checkout = newCheckout(shop.userId);
    await expect(checkout.pay(payment())).rejects.toThrow('lost');
  });

  test('what was paid is not paid again, whatever is in the cart by now, and stands in the books once', async () => {
    known = { payment_status: 'PAYEE', total_amount: 1000 };
    expect(await checkout.pay(payment(3))).toMatchObject({ orderId: 'order 1', earlier: null });
    expect([orders, payments.length]).toEqual([1, 1]);
    expect(await expenses()).toEqual([{ amount: 1000 }]);
    // On purpose: another purchase.
    expect(await checkout.pay(payment())).toMatchObject({ orderId: 'order 2' });
    expect(await notes()).toEqual([]);
  });

  test('a later visit is told of it', async () => {
    known = { payment_status: 'PAYEE', total_amount: 1000 };
    const visit = newCheckout(shop.userId);
    expect(await visit.pay(payment())).toMatchObject({ earlier: { amount: 1000, sellerName: 'Chez Awa' } });
    expect(payments).toHaveLength(1);
  });

  test.each(['NON_PAYEE', 'EN_ATTENTE'])('the order goes on with its key while it is %s', async (status) => {
    known = { payment_status: status, total_amount: 1000 };
    expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({
      orderId: 'order 1',
      earlier: null,
    });
    expect(payments[1]).toEqual(payments[0]);
  });

  test('nothing is sent while the service can not say how it ended', async () => {
    await expect(checkout.pay(payment())).rejects.toThrow(/Connexion/);
    expect(payments).toHaveLength(1);
  });

  test('the next start books what was paid', async () => {
    await finishEarlierPurchases(shop.userId);
    expect(await notes()).toHaveLength(1);
    known = { payment_status: 'PAYEE', total_amount: 1000 };
    await finishEarlierPurchases(shop.userId);
    await finishEarlierPurchases(shop.userId);
    expect(await expenses()).toEqual([{ amount: 1000 }]);
    // Whoever comes back to the cart still has to be told.
    expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({ earlier: { amount: 1000 } });
    expect(await notes()).toEqual([]);
  });

  test('the next start also sends what the seller still has to read, and the receipt, each once', async () => {
    const receipt = { language: 'fr', currency: 'XOF' } as const;
    const message = async () => 'Livraison : demain';
    known = { payment_status: 'NON_PAYEE', total_amount: 1000 };
    outcomes = ['lost'];
    await expect(checkout.pay({ ...payment(), message, receipt })).rejects.toThrow('lost');
    known = { payment_status: 'PAYEE', total_amount: 1000 };
    const sendReceipt = jest.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
    for (let start = 0; start < 3; start += 1) await finishEarlierPurchases(shop.userId, sendReceipt);
    expect(sendReceipt.mock.calls).toEqual([1, 2].map(() => [{ orderId: 'order 1', ...receipt }]));
    const posted = server.requests.filter(({ method }) => method === 'POST');
    expect(posted.map(({ body }) => body)).toEqual([
      { content: 'Livraison : demain', actingIdentityId: shop.businessId },
    ]);
  });

  test('an order that the service no longer knows was never paid: the next press orders anew', async () => {
    server.answer = () => ({ status: 404, body: { error: 'Commande introuvable.', code: 'NOT_FOUND' } });
    expect(await checkout.pay(payment())).toMatchObject({ orderId: 'order 2', earlier: null });
  });

  test('of an order that is not found, without a reason, nobody hears more: another cart can be bought', async () => {
    server.answer = () => ({ status: 404, body: {} });
    await expect(newCheckout(shop.userId).pay(payment())).rejects.toThrow();
    expect(await newCheckout(shop.userId).pay(payment(5))).toMatchObject({ orderId: 'order 2' });
  });

  test('another cart is paid only by who wants both, while the first payment may still arrive', async () => {
    known = { payment_status: 'NON_PAYEE', total_amount: 1000 };
    expect(await checkout.pay(payment(5))).toBeNull();
    expect([orders, payments.length]).toEqual([1, 1]);
    const acceptsBoth = jest.fn(async () => true);
    expect(await checkout.pay({ ...payment(5), acceptsBoth })).toMatchObject({ orderId: 'order 2' });
    expect(acceptsBoth).toHaveBeenCalledWith(expect.objectContaining({ amount: 1000, hasArrived: false }));
  });

  const waitHours = () => {
    const then = new Date(Date.now() - 5 * 60 * 60_000).toISOString();
    return db.run(
      `UPDATE schema_meta SET value = json_set(value, '$.sentAt', ?, '$.askedAt', ?) WHERE key LIKE 'once:%'`,
      [then, then],
    );
  };

  test.each([
    ['a changed cart', 5, async () => {}],
    ['the same cart hours later', 2, waitHours],
    [
      'the same cart hours later, after a restart',
      2,
      () => waitHours().then(() => finishEarlierPurchases(shop.userId)),
    ],
  ])(
    'on another visit, %s is paid by who has heard that the first payment arrived',
    async (_, quantity, wait) => {
      known = { payment_status: 'PAYEE', total_amount: 1000 };
      await wait();
      await forgetOld();
      const acceptsBoth = jest.fn(async () => false);
      const visit = newCheckout(shop.userId);
      expect(await visit.pay({ ...payment(quantity), acceptsBoth })).toBeNull();
      expect(acceptsBoth).toHaveBeenCalledWith(expect.objectContaining({ amount: 1000, hasArrived: true }));
      expect(payments).toHaveLength(1);
      // Told once is enough.
      expect(await visit.pay({ ...payment(quantity), acceptsBoth })).toMatchObject({ orderId: 'order 2' });
      expect([acceptsBoth.mock.calls.length, (await expenses()).length]).toEqual([1, 2]);
    },
  );

  test('on another visit, a changed cart is asked about while the first payment may still arrive, for an hour', async () => {
    known = { payment_status: 'NON_PAYEE', total_amount: 1000 };
    const acceptsBoth = jest.fn(async () => false);
    expect(await newCheckout(shop.userId).pay({ ...payment(5), acceptsBoth })).toBeNull();
    expect(acceptsBoth).toHaveBeenCalledWith(expect.objectContaining({ hasArrived: false }));
    await waitHours();
    expect(await newCheckout(shop.userId).pay({ ...payment(5), acceptsBoth })).toMatchObject({
      orderId: 'order 2',
    });
    expect(acceptsBoth).toHaveBeenCalledTimes(1);
  });

  test('who buys for the same business on the same phone is asked too, without a question to the service', async () => {
    server.answer = () => ({ status: 404, body: { error: 'Commande introuvable.', code: 'NOT_FOUND' } });
    const colleague = newCheckout('colleague');
    expect(await colleague.pay(payment())).toBeNull();
    const forThemselves = { ...payment().purchase, buyerId: 'colleague' };
    expect(await colleague.pay({ ...payment(), purchase: forThemselves })).toMatchObject({
      orderId: 'order 2',
    });
    // The one who has paid still hears of it.
    known = { payment_status: 'PAYEE', total_amount: 1000 };
    server.answer = () => ({ body: { order: known } });
    expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({ orderId: 'order 1' });
  });

  test('another seller has nothing to do with it', async () => {
    const purchase = { ...payment().purchase, sellerId: 'another seller' };
    expect(await newCheckout(shop.userId).pay({ ...payment(), purchase })).toMatchObject({
      orderId: 'order 2',
    });
  });
});

test('a cart filled anew in another order is the same one', async () => {
  const [rice, oil] = [
    { articleId: 'rice', quantity: 2 },
    { articleId: 'oil', quantity: 1 },
  ];
  const buy = (lines: (typeof rice)[]) =>
    newCheckout(shop.userId).pay({ ...payment(), purchase: { ...payment().purchase, lines } });
  outcomes = ['lost'];
  await expect(buy([rice, oil])).rejects.toThrow('lost');
  known = { payment_status: 'PAYEE', total_amount: 1000 };
  expect(await buy([oil, rice])).toMatchObject({ orderId: 'order 1' });
  expect(payments).toHaveLength(1);
});

test('whoever has left before the answer came is told at the next visit', async () => {
  const checkout = newCheckout(shop.userId);
  const leave = attend(checkout.visit);
  const pressed = checkout.pay(payment());
  leave();
  await pressed;
  expect(await expenses()).toEqual([{ amount: 1000 }]);
  known = { payment_status: 'PAYEE', total_amount: 1000 };
  expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({ earlier: { amount: 1000 } });
  expect([payments.length, await notes(), await expenses()]).toEqual([1, [], [{ amount: 1000 }]]);
});

test('an answer that comes behind another app is read by who comes back; who has to start anew is told', async () => {
  const checkout = newCheckout(shop.userId);
  putAway();
  await checkout.pay(payment());
  comeBack();
  expect(await checkout.pay(payment())).toMatchObject({ orderId: 'order 2', earlier: null });
  putAway();
  await checkout.pay(payment());
  expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({
    orderId: 'order 3',
    earlier: { amount: 1000 },
  });
  comeBack();
  expect(payments).toHaveLength(3);
});

describe('who has paid', () => {
  let checkout: ReturnType<typeof newCheckout>;
  let leave: () => void;
  beforeEach(() => {
    checkout = newCheckout(shop.userId);
    leave = attend(checkout.visit);
  });

  /** The books wait for other work of the phone, and the buyer doesn't. */
  const leaveBeforeBooks = () =>
    db.transaction(async () => {
      await new Promise((resolve) => setTimeout(resolve, 100));
      leave();
    });

  test('and leaves while that is booked is told at the next visit', async () => {
    const { pay } = payment();
    await checkout.pay({
      ...payment(),
      pay: (...sent) => {
        void leaveBeforeBooks();
        return pay(...sent);
      },
    });
    expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({ earlier: { amount: 1000 } });
    expect(payments).toHaveLength(1);
  });

  test('and leaves before the answer has a colleague on the same phone told, and is told at the next visit', async () => {
    const pressed = checkout.pay(payment());
    leave();
    await pressed;
    const acceptsBoth = jest.fn(async () => false);
    expect(await newCheckout('colleague').pay({ ...payment(), acceptsBoth })).toBeNull();
    expect(acceptsBoth).toHaveBeenCalledWith(expect.objectContaining({ hasArrived: true }));
    expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({ earlier: { amount: 1000 } });
    expect(payments).toHaveLength(1);
  });

  test('and leaves while an earlier payment is booked is told at the next visit', async () => {
    outcomes = ['lost'];
    await expect(newCheckout(shop.userId).pay(payment())).rejects.toThrow('lost');
    server.answer = () => {
      void leaveBeforeBooks();
      return { body: { order: { payment_status: 'PAYEE', total_amount: 1000 } } };
    };
    await checkout.pay(payment());
    expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({ earlier: { amount: 1000 } });
    expect(payments).toHaveLength(1);
  });

  test('a deposit is told of it without the service being asked how the booking stands', async () => {
    server.requests.length = 0;
    const books = () => ({ ...booksOf('order 1', 1000), kind: 'deposit' as const });
    expect(await checkout.pay({ ...payment(), books })).toMatchObject({ orderId: 'order 1' });
    expect(server.requests).toEqual([]);
    expect(await notes()).toMatchObject([{ value: expect.stringContaining('order 1') }]);
  });

  test('is told so, whatever a phone that is full since can note of it', async () => {
    const silence = jest.spyOn(console, 'warn').mockImplementation(() => {});
    const { pay } = payment();
    const paid = await checkout
      .pay({
        ...payment(),
        pay: async (...sent) => {
          await db.exec('PRAGMA query_only = ON');
          return pay(...sent);
        },
      })
      .finally(() => db.exec('PRAGMA query_only = OFF'));
    expect(paid).toMatchObject({ orderId: 'order 1' });
    silence.mockRestore();
  });
});

test('after a refusal the next press orders anew; another price is asked for first', async () => {
  const checkout = newCheckout(shop.userId);
  outcomes = ['refused'];
  await expect(checkout.pay(payment())).rejects.toThrow('refused');
  await checkout.pay(payment());
  expect(payments.map(({ orderId }) => orderId)).toEqual(['order 1', 'order 2']);
  expect(await checkout.pay({ ...payment(), accepts: async () => false })).toBeNull();
  expect(payments).toHaveLength(2);
});

test('a purchase that the phone fails to book is paid all the same, and booked at the next start', async () => {
  await db.run(`CREATE TRIGGER full BEFORE INSERT ON expenses BEGIN SELECT raise(ABORT, 'disk full'); END`);
  expect(await newCheckout(shop.userId).pay(payment())).toMatchObject({ orderId: 'order 1' });
  await db.run('DROP TRIGGER full');
  await finishEarlierPurchases(shop.userId);
  expect(await expenses()).toEqual([{ amount: 1000 }]);
});

test('what older versions noted of purchases is booked too, and its unanswered payment goes on', async () => {
  const { purchase } = payment();
  const sent = { interactionId: 'talk', amount: 1000, userId: shop.userId, purchase, sentAt: nowISO() };
  const note = (orderId: string, part: object) =>
    writeNote(
      db,
      `purchase:${shop.userId}:${orderId}`,
      JSON.stringify({ ...sent, orderId, key: `key of ${orderId}`, books: booksOf(orderId, 1000), ...part }),
    );
  await note('unbooked', { isPaid: true });
  await note('unanswered', {});
  await convertOldNotes();
  await finishEarlierPurchases(shop.userId);
  expect(await expenses()).toEqual([{ amount: 1000 }]);
  known = { payment_status: 'NON_PAYEE', total_amount: 1000 };
  await newCheckout(shop.userId).pay(payment());
  expect(payments).toEqual([{ orderId: 'unanswered', key: 'key of unanswered' }]);
  expect([await notes(), await listNotes(db, 'purchase:')]).toEqual([[], []]);
});

test('restocking is booked at what was paid, by the links of the business, the rest as a purchase', async () => {
  const { businessId, userId } = shop;
  const article = { businessId, createdByUserId: userId, articleType: 'PRODUCT' as const, name: 'Riz' };
  const { id: articleId } = await createArticle({ ...article, sellingPrice: 600 });
  await db.transaction((tx) =>
    addSupplierLink(tx, {
      ...{ businessId, articleId, supplierBusinessId: 'seller', supplierName: 'Chez Awa' },
      ...{ supplierSlug: 'awa', supplierArticleId: 'rice', actingUserId: userId },
    }),
  );
  const bags = { articleId: 'bags', name: 'Sacs', quantity: 1, unitLabel: null, unitPrice: 200 };
  await newCheckout(userId).pay({
    ...payment(),
    order: async () => ({ orderId: 'restock', interactionId: 'talk', amount: 600 }),
    accepts: async () => true,
    books: ({ orderId, amount }) => {
      const books = booksOf(orderId, amount);
      return { ...books, isRestocking: true, lines: [...books.lines, bags] };
    },
  });
  expect(await db.all('SELECT amount, description, notes FROM expenses ORDER BY amount')).toEqual([
    { amount: 100, description: 'Achat réseau — Chez Awa', notes: '1 unités Sacs' },
    { amount: 500, description: 'Réapprovisionnement — Riz', notes: 'Fournisseur : Chez Awa · 2 Sac' },
  ]);
});
