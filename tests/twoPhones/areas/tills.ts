import type { InteractionMessage } from '@/api/conversations';
import type { ArticleRow, CustomerDebtRow, CustomerRow, SaleItemRow, SaleRow } from '@/db/rows';
import type { ServiceDatabase } from '../../../local-service/database';
import { articlesOf, findOrder, toNetworkOrder } from '../../../local-service/shop/orders';
import { type Area, type Deed, read } from '../area';
import { type Records, rowsIn } from '../serverRecords';

/** The last orders that came to each shop, as an open conversation shows them. */
const orders = new Map<string, InteractionMessage[]>();

const orderFromShop: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const article = random.pick(await read<ArticleRow>(actor, 'articles'));
  if (!article) return;
  const sent = await app.submitStructuredOrder({
    userId,
    buyer: { type: 'USER', id: userId },
    sellerBusinessId: businessId,
    messageContent: `Commande ${app.generateId()}`,
    orderItems: [{ articleId: article.id, quantity: 2, unitPrice: article.selling_price }],
  });
  if (!sent.success || !sent.messageId) return;
  const { data } = await app.getInteractionMessages(sent.interaction.id);
  const order = data?.messages.find(({ id }) => id === sent.messageId);
  if (order) orders.set(businessId, [order, ...(orders.get(businessId) ?? [])].slice(0, 3));
};

/** Few orders, so that two phones cash the same one in; sometimes on credit, or less than was ordered. */
const cashIn: Deed = async (actor, random) => {
  const { app, userId, businessId } = actor;
  const order = random.pick(orders.get(businessId) ?? []);
  if (!order) return;
  const seller = { business_id: businessId };
  const [line] = await app.readOrderedCart(order.order_data!, seller, businessId, order.card_data);
  const customer = random.pick(await read<CustomerRow>(actor, 'customers'));
  const quantity = 1 + random.upTo(2);
  const amount = line!.unitPrice! * quantity * (customer && random.chance(0.3) ? 0.5 : 1);
  // On a line that is too slow, the till goes on without an answer.
  if (random.chance(0.6)) await app.checkOrder(order.id, { businessId, userId });
  await app.createSale({
    ...{ businessId, createdByUserId: userId, customerId: customer?.id, sourceMessageId: order.id },
    items: [{ ...line!, quantity }],
    encaissements: [{ amount, method: 'CASH' }],
  });
};

/** What was ordered before keeps its price. */
const changePrice: Deed = async ({ app, userId, businessId }, random) => {
  const order = random.pick(orders.get(businessId) ?? []);
  if (!order) return;
  await app.updateArticle(
    order.order_data![0]!.articleId,
    { sellingPrice: 100 * (1 + random.upTo(90)) },
    userId,
  );
};

/** Does what the first screen asks for. */
const cancelDoubles: Deed = async (actor) => {
  const { app, userId, businessId } = actor;
  for (let doubles = await app.findDoubleSales(businessId); doubles.length > 0; ) {
    const [sale] = await read<SaleRow>(actor, 'sales', `sale_number = '${doubles[0]![1]}'`);
    await app.cancelSale(sale!.id, userId);
    doubles = await app.findDoubleSales(businessId);
  }
};

/** Each order is one sale at most, at the price that was ordered, and its buyer reads what the shop has written. */
function findFaults(server: Records, db: ServiceDatabase): string[] {
  const sales = rowsIn<SaleRow>(server, 'SALE').filter(
    (sale) => sale.source_message_id && !sale.order_id && sale.sale_status === 'ACTIVE',
  );
  const debts = rowsIn<CustomerDebtRow>(server, 'CUSTOMER_DEBT');
  const items = rowsIn<SaleItemRow>(server, 'SALE_ITEM');
  return sales.flatMap(({ id, source_message_id, payment_status, total_amount }) => {
    const twins = sales.filter((sale) => sale.source_message_id === source_message_id);
    if (twins.length > 1) return [`the order of sale ${id} is ${twins.length} sales`];
    const ordered = findOrder(db, 'message_id', source_message_id!)!;
    const agreed = articlesOf(ordered)[0]!.unitPrice;
    const price = items.find((item) => item.sale_id === id)?.unit_price;
    if (price !== agreed) return [`sale ${id} is at ${price}, ordered at ${agreed}`];
    const order = toNetworkOrder(db, ordered);
    const isRepaid = debts.some((debt) => debt.sale_id === id && debt.debt_status === 'PAID');
    const isPaid = payment_status === 'PAID' || isRepaid;
    const reads = [order.payment_status, order.paid_amount === total_amount].join();
    return reads === [isPaid ? 'PAYEE' : 'NON_PAYEE', isPaid].join()
      ? []
      : [`the buyer of sale ${id}, ${payment_status}, reads ${reads}`];
  });
}

/** Orders that are cashed in, at whichever till. */
export const tills: Area = {
  deeds: {
    'order from the shop': [2, orderFromShop],
    'cash an order in': [6, cashIn],
    'change the price of what was ordered': [1, changePrice],
    'cancel what was cashed in twice': [1, cancelDoubles],
  },
  lastDeed: cancelDoubles,
  findFaults,
};
