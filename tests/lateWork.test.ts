import type {
  ArticleRow,
  ChangeDueRow,
  CustomerDebtRow,
  CustomerRow,
  FinancialMovementRow,
  SaleRow,
  StockMovementRow,
} from '@/db/rows';
import { withService } from './support/service';
import { read } from './twoPhones/area';
import {
  CODE,
  closeTheDay,
  dismiss,
  nextMoment,
  openShop,
  pullEverything,
  sendEverything,
  signIn,
  whoWorks,
} from './twoPhones/days';
import { heldFor } from './twoPhones/hands';
import type { Phone } from './twoPhones/phone';
import { rowsIn, serverRecords } from './twoPhones/serverRecords';

const service = withService({ code: CODE });

jest.setTimeout(60_000);

test('an employee is removed while sales wait on their phone: these reach the books, and nothing comes back', async () => {
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const shop = await openShop(service, 5);
  const { businessId } = shop;
  for (const phone of shop.phones) phone.clockAheadMs = 0;
  const [first, second] = shop.phones as [Phone, Phone];
  await closeTheDay(shop);
  // The one who sees everything.
  await signIn(second, shop.people[1]!);
  const { userId } = (await whoWorks(second))!;
  const seller = { app: second.app, userId, businessId };
  await second.app.pullForUser(businessId, userId);
  const owner = { ...(await whoWorks(first))!, businessId };
  const [article] = await read<ArticleRow>(seller, 'articles');
  const sell = (customerId?: string) =>
    second.app.createSale({
      businessId,
      createdByUserId: userId,
      items: [{ article: article!, quantity: 1, unitPrice: 1000 }],
      encaissements: [{ amount: customerId ? 100 : 1000, method: 'CASH' }],
      customerId,
    });
  const { sale: cancelled } = await sell();
  await sendEverything(second);

  const [known] = await read<CustomerRow>(seller, 'customers');
  await second.app.updateCustomer(known!.id, { fullName: 'Autre nom' }, userId);
  const { id: customerId } = await second.app.createCustomer({
    businessId,
    createdByUserId: userId,
    fullName: 'Afi',
  });
  const { sale: onCredit, receipt } = await sell(customerId);
  const [debt] = await read<CustomerDebtRow>(seller, 'customer_debts', `sale_id = '${onCredit.id}'`);
  await nextMoment();
  await second.app.recordDebtPayment({
    debtId: debt!.id,
    amountReceived: 300,
    paymentMethod: 'CASH',
    createdByUserId: userId,
  });
  await second.app.cancelSale(cancelled.id, userId);
  const { sale: undoneTooLate } = await sell(customerId);
  const [owed] = await read<CustomerDebtRow>(seller, 'customer_debts', `sale_id = '${undoneTooLate.id}'`);
  await nextMoment();
  await second.app.recordDebtPayment({
    debtId: owed!.id,
    amountReceived: 1000,
    paymentMethod: 'CASH',
    createdByUserId: userId,
  });
  const [due] = await read<ChangeDueRow>(seller, 'change_dues', `sale_id = '${undoneTooLate.id}'`);
  await second.app.returnChange(due!.id, 100, userId);
  await nextMoment();
  dismiss(shop, { userId });
  await nextMoment();
  await second.app.cancelSale(undoneTooLate.id, userId);
  const { sale: afterwards } = await sell();
  const { id: news } = await first.app.createCustomer({
    businessId,
    createdByUserId: owner.userId,
    fullName: 'Kodjo',
  });
  await sendEverything(first);

  // Until the phone gives up what is refused: what belongs to it no longer waits.
  for (let round = 0; round < 25; round++) await second.app.runSyncCycle(second.app.httpTransport);
  await sendEverything(second);
  expect(await read(seller, 'customers', `id = '${news}'`)).toEqual([]);
  const server = serverRecords(shop);
  const sales = rowsIn<SaleRow>(server, 'SALE');
  expect(sales.find(({ id }) => id === onCredit.id)).toBeDefined();
  expect(sales.find(({ id }) => id === cancelled.id)).toMatchObject({ sale_status: 'CANCELLED' });
  for (const { id: refused } of [undoneTooLate, afterwards])
    expect(sales.find(({ id }) => id === refused)).toBeUndefined();
  const parts = ['SALE_PAYMENT', 'CHANGE_DUE', 'CHANGE_RETURN'] as const;
  const sources = parts.flatMap((type) => rowsIn<{ id: string }>(server, type).map(({ id }) => id));
  const movedMoney = rowsIn<FinancialMovementRow>(server, 'FINANCIAL_MOVEMENT');
  const ofSales = movedMoney.filter(({ source_entity_type }) => source_entity_type !== 'EXPENSE');
  expect(ofSales.filter(({ source_entity_id }) => !sources.includes(source_entity_id))).toEqual([]);
  const items = rowsIn<{ id: string }>(server, 'SALE_ITEM').map(({ id }) => id);
  const movedGoods = rowsIn<StockMovementRow>(server, 'STOCK_MOVEMENT');
  const sold = movedGoods.filter(({ source_entity_type }) => source_entity_type === 'SALE_ITEM');
  expect(sold.filter(({ source_entity_id }) => !items.includes(source_entity_id!))).toEqual([]);
  expect(rowsIn<CustomerRow>(server, 'CUSTOMER').find(({ id }) => id === known!.id)).toMatchObject({
    full_name: known!.full_name,
  });
  expect(rowsIn<{ id: string }>(server, 'RECEIPT').map(({ id }) => id)).toContain(receipt.id);
  expect(await read(seller, 'sales', `id = '${afterwards.id}'`)).toHaveLength(1);
  // The other name, the seven records of the last sale, and the twenty-five of the one before.
  expect(second.app.getSyncStatus()).toMatchObject({ pending: 0, blocked: 33 });

  await signIn(first, shop.owner);
  await first.app.pullForUser(businessId, owner.userId);
  expect(await read(owner, 'customer_debts', `id = '${debt!.id}'`)).toMatchObject([
    { remaining_amount: 600 },
  ]);
  expect([heldFor(onCredit.id), heldFor(cancelled.id)]).toEqual([400, 0]);
  await pullEverything({ ...shop, phones: [first] });
});
