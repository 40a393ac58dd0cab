import { act, screen } from '@testing-library/react-native';
import { createArticle } from '@/services/catalogue/articles';
import { createSale } from '@/services/sales/sales';
import { atTime } from '../../../../local-service/demo/otherTime';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { withOtherApps } from '../../../../tests/support/front';
import { openScreen } from '../../../../tests/support/screen';
import { ActivityLogScreen } from './ActivityLogScreen';

test("left open over night, the journal doesn't count yesterday's sales as today's", async () => {
  const show = withOtherApps();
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
    const encaissements = [{ amount: 45_000, method: 'CASH' }] as const;
    await createSale({ ...made, items: [{ article, quantity: 1 }], encaissements });
    openScreen('ActivityLog', ActivityLogScreen, { params: shop, session: shop });
    // The sale itself, and the sales of the day.
    expect(await screen.findAllByText(/^45.000.F$/)).toHaveLength(2);
  });
  await atTime(new Date(2026, 5, 16, 7), async () => {
    await act(async () => show('active'));
    expect(await screen.findByText('HIER')).toBeTruthy();
    expect(screen.getAllByText(/^45.000.F$/)).toHaveLength(1);
  });
});
