import type { ArticleRow, BusinessRow, SaleRow } from '@/db/rows';
import type { ServiceDatabase } from '../../../local-service/database';
import type { Order } from '../../../local-service/shop/orders';
import { accounts, balanceOf } from '../../../local-service/wallet/ledger';
import { listJournal } from '../../../local-service/wallet/statements';
import { type Area, type Deed, read } from '../area';
import { type Records, rowsIn } from '../serverRecords';

const openOnline: Deed = async (actor) => {
  const { app, businessId } = actor;
  const { data } = await app.activateBoutique(businessId);
  if (data) await app.setBoutiqueStatus(businessId, true, data.slug);
  for (const { id } of (await read<ArticleRow>(actor, 'articles')).slice(0, 4)) {
    await app.setArticleBoutiqueVisible(id, true);
  }
};

/** Who works in the shop also buys there, out of their own wallet, and presses again when no answer comes. */
const buyOnline: Deed = async (actor, random) => {
  const { app, userId, businessId: sellerId } = actor;
  const article = random.pick(await read<ArticleRow>(actor, 'articles', 'boutique_visible = 1'));
  if (!article) return;
  const lines = [{ articleId: article.id, quantity: 1 + random.upTo(2) }];
  const checkout = app.newCheckout(userId);
  const press = () =>
    checkout.pay({
      purchase: { buyerId: userId, sellerId, sellerName: '', lines },
      order: async () => {
        const { data, errorMessage } = await app.createOrderForImmediatePayment(sellerId, lines);
        if (!data) throw new Error(errorMessage);
        return { ...data, amount: data.totalAmount };
      },
      acceptsBoth: async () => true,
      accepts: async () => true,
      pay: app.payOrderImmediately,
    });
  await press().catch(press);
};

/** Each order paid online is one sale of the shop, and its journal tells where its whole balance comes from. */
function findFaults(server: Records, db: ServiceDatabase): string[] {
  const sales = rowsIn<SaleRow>(server, 'SALE').filter((sale) => sale.order_id);
  return rowsIn<BusinessRow>(server, 'BUSINESS').flatMap(({ id }) => {
    const paid = db
      .prepare<[string], Order>(
        `SELECT * FROM orders WHERE business_id = ? AND payment_status = 'PAYEE' AND reservation_price IS NULL`,
      )
      .all(id);
    const sold = (order: Order) => sales.filter((sale) => sale.order_id === order.id).length;
    const given = 1_000_000;
    const listed = listJournal(db, id)
      .filter(({ kind }) => kind !== 'PAYOUT_FAILED')
      .reduce((sum, { filter, amount }) => sum + (filter === 'in' ? amount : -amount), given);
    const balance = balanceOf(db, accounts.business(id));
    return [
      ...paid
        .filter((order) => sold(order) !== 1)
        .map((order) => `order ${order.id} is ${sold(order)} sales`),
      ...(sales.length === paid.length ? [] : [`${paid.length} orders are ${sales.length} sales`]),
      ...(Math.abs(listed - balance) < 0.01 ? [] : [`the journal lists ${listed} of ${balance}`]),
    ];
  });
}

export const onlineSales: Area = {
  findFaults,
  deeds: { 'open the shop online': [1, openOnline], 'buy in the online shop': [3, buyOnline] },
};
