/*
 * Runs the whole journal screen against a database that the real services fill, and reads what it
 * shows. The first test moves the clock from one evening to the next morning while the screen
 * stays mounted. The second buries two sales and a cancellation under hundreds of newer entries,
 * then walks through the filters from everything to what is watched to one person.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { getDatabase } from '@/db/connection';
import { comeBack } from '@/platform/front.node';
import { logAction } from '@/services/accounts/auditLog';
import { createArticle } from '@/services/catalogue/articles';
import { cancelSale, createSale } from '@/services/sales/sales';
import { atTime } from '../../../../local-service/demo/otherTime';
import { createShop, emptyDatabase, hire } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { ActivityLogScreen } from './ActivityLogScreen';

test("left open over night, the journal doesn't count yesterday's sales as today's", async () => {
  await emptyDatabase();
  const shop = await createShop();
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  await atTime(new Date(2026, 5, 15, 20), async () => {
    const article = await createArticle({
      ...made,
      articleType: 'PRODUCT',
      name: 'Riz',
      sellingPrice: 45_000,
    });
    // The const assertion keeps 'CASH' a literal type; a plain string would not fit a union of
    // methods.
    const encaissements = [{ amount: 45_000, method: 'CASH' }] as const;
    await createSale({ ...made, items: [{ article, quantity: 1 }], encaissements });
    openScreen('ActivityLog', ActivityLogScreen, { params: shop, session: shop });
    // The sale itself, and the sales of the day.
    expect(await screen.findAllByText(/^45.000.F$/)).toHaveLength(2);
  });
  await atTime(new Date(2026, 5, 16, 7), async () => {
    // Midnight alone changes nothing on the screen: Log reads the date again when the user comes
    // back.
    await act(async () => comeBack());
    expect(await screen.findByText('HIER')).toBeTruthy();
    // The sale's own row is left under yesterday, while the day's total no longer reads 45 000.
    expect(screen.getAllByText(/^45.000.F$/)).toHaveLength(1);
  });
});

test('a new price that changes hundreds of quotes hides neither the sales of the day nor what is to be watched', async () => {
  await emptyDatabase();
  const shop = await createShop();
  const made = { businessId: shop.businessId, createdByUserId: await hire(shop, '+22890445566') };
  const article = await createArticle({
    ...made,
    articleType: 'PRODUCT',
    name: 'Riz',
    sellingPrice: 45_000,
  });
  const sell = () =>
    createSale({
      ...made,
      items: [{ article, quantity: 1 }],
      encaissements: [{ amount: 45_000, method: 'CASH' }],
    });
  // Two sales of 45 000, one of them cancelled, must still read 90 000: the cancellation is
  // counted apart, not taken off.
  await sell();
  await cancelSale((await sell()).sale.id, made.createdByUserId);
  // Gives the quotes a later time than the sales, so that they come first in a log read newest
  // first.
  await new Promise((resolve) => setTimeout(resolve, 2));
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const event = { ...shop, entityType: 'QUOTE', actionType: 'UPDATE' } as const;
    for (let quote = 0; quote < 310; quote++) await logAction(tx, { ...event, entityId: `quote ${quote}` });
  });
  openScreen('ActivityLog', ActivityLogScreen, { params: shop, session: shop });
  // The sales of the day, beside the cancelled sale.
  expect(await screen.findByText(/^90.000.F$/)).toBeTruthy();
  await press('À surveiller · 1');
  expect(await screen.findByText(/^a annulé la vente /)).toBeTruthy();
  fireEvent.press(screen.getByLabelText('Kofi'));
  // The four are the new article, the two sales and the cancellation.
  expect(await screen.findByText("Aujourd'hui : 4 actions, dont 1 à surveiller")).toBeTruthy();
  expect(screen.getByText(/^90.000.F$/)).toBeTruthy();
});
