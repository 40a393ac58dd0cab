/*
 * Checks that a price on a sale's screen takes the currency of the business in the screen's
 * params, not that of the session, and that it changes in place when that business's record is
 * updated.
 */
import { act, screen } from '@testing-library/react-native';
import { updateRow } from '@/db/writeRow';
import { followAccess } from '@/services/accounts/access';
import { createShop, emptyDatabase } from '../../tests/support/database';
import { openScreen } from '../../tests/support/screen';
import { AText } from './text';
import { useAmountFormat } from './useAmountFormat';

const Price = () => <AText>{useAmountFormat()(1500)}</AText>;

test('amounts are in the currency of the business that a screen is about, and follow it while it is open', async () => {
  const db = await emptyDatabase();
  const [shop, other] = [await createShop(), await createShop()];
  await updateRow(db, 'businesses', other.businessId, { default_currency: 'NGN' });
  openScreen('SaleDetail', Price, { params: { ...shop, saleId: 'sale' }, session: shop });
  expect(await screen.findByText(/^1\s500 F$/)).toBeTruthy();
  // As a pull does.
  await act(() =>
    followAccess(shop.businessId, shop.userId, () =>
      updateRow(db, 'businesses', shop.businessId, { default_currency: 'GHS' }),
    ),
  );
  expect(screen.getByText(/^1\s500 GH₵$/)).toBeTruthy();
  screen.unmount();
  // The session still belongs to the first shop, now in GHS, so the naira sign can only come from
  // the second shop named in the params.
  openScreen('SaleDetail', Price, { params: { ...other, saleId: 'sale' }, session: shop });
  expect(await screen.findByText(/^1\s500 ₦$/)).toBeTruthy();
});
