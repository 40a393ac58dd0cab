import type { NetworkOrder } from '@/api/orders';
import type { ArticleRow, ExpenseRow } from '@/db/rows';
import { neighbourId } from '../local-service/network/neighbourhood';
import { withService } from './support/service';
import { read } from './twoPhones/area';
import { CODE, closeTheDay, openShop, pullEverything, signIn, whoWorks } from './twoPhones/days';
import type { Phone } from './twoPhones/phone';

const service = withService({ code: CODE });

jest.setTimeout(60_000);

const supplierBusinessId = neighbourId('Grossiste Akossombo');
const RICE = 'rice';

/** Sold at the supplier's till, on a day to come: what was sold before this phone has kept books stays as it is. */
const soldOn = (day: number, quantity: number) =>
  ({
    ...{ id: 'order', business_id: supplierBusinessId, payment_status: 'PAYEE', currency: 'XOF', items: [] },
    ...{ paid_at: `2099-01-0${day}T00:00:00.000Z`, paid_amount: 100 * quantity, total_amount: 300 },
    sold_lines: [{ article_id: RICE, article_name: 'Riz', quantity, unit_price: 100 }],
  }) as unknown as NetworkOrder;

test.each([
  ['fills the shelves', true],
  ['is for something else', false],
])(
  'an order that %s and was paid anew is booked once, whatever each phone has seen of it',
  async (_, isRestocking) => {
    const shop = await openShop(service, 5);
    const [first, second] = shop.phones as [Phone, Phone];
    for (const phone of shop.phones) phone.clockAheadMs = 0;
    const actor = (await whoWorks(first))!;
    const { userId, businessId } = actor;
    const buyer = { businessId, userId, interactionId: 'talk' };
    if (isRestocking) {
      const [article] = await read<ArticleRow>(actor, 'articles');
      const link = { businessId, articleId: article!.id, actingUserId: userId, supplierBusinessId };
      const db = await first.app.getDatabase();
      await db.transaction((tx) => first.app.addSupplierLink(tx, { ...link, supplierArticleId: RICE }));
      const lines = [{ articleId: RICE, quantity: 3, unitLabel: null, unitPrice: 100 }];
      await first.app.trackReapproOrder({ ...buyer, supplierBusinessId, orderId: 'order', lines });
    }
    await closeTheDay(shop);
    await signIn(second, shop.owner);
    await pullEverything(shop);

    const look = ({ app }: Phone, order: NetworkOrder) => {
      const message = { id: 'message', sender_identity_id: businessId, card_data: null };
      return app.bookSeenOrders(buyer, [{ message, order }], false);
    };
    await look(first, soldOn(1, 3));
    await look(second, soldOn(2, 2));
    await closeTheDay(shop);
    for (const phone of shop.phones) await look(phone, soldOn(2, 2));
    await closeTheDay(shop);

    for (const { app } of shop.phones) {
      const booked = await read<ExpenseRow>({ ...actor, app }, 'expenses', `expense_status = 'ACTIVE'`);
      expect(booked.map(({ amount }) => amount)).toEqual([200]);
    }
  },
);
