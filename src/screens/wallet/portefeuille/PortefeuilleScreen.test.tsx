import { screen } from '@testing-library/react-native';
import { readCacheFile } from '@/api/readCacheFile';
import { saveSession } from '@/api/sessionStorage';
import { getWalletHistory } from '@/api/wallet';
import { forgetShown } from '@/ui/useCachedLoad';
import { createAccount, createToken } from '../../../../local-service/accounts/accounts';
import { accounts, giveMoney } from '../../../../local-service/wallet/ledger';
import { createShop, emptyDatabase, type Shop } from '../../../../tests/support/database';
import { openScreen, waitUntilGone } from '../../../../tests/support/screen';
import { withService } from '../../../../tests/support/service';
import { HistoriquePmScreen } from '../historiquePm/HistoriquePmScreen';
import { formatFrancs } from '../labels';
import { PortefeuilleScreen } from './PortefeuilleScreen';

const service = withService();
const BANNER = /^Hors connexion/;

let shop: Shop;

beforeEach(async () => {
  service.recover();
  await emptyDatabase();
  shop = await createShop();
  const { userId } = shop;
  createAccount(service.db, { userId, firstName: 'Awa' });
  const wallet = accounts.wallet(userId);
  giveMoney(service.db, wallet, 23_000, { [wallet]: { title: 'Dépôt' } });
  await saveSession(createToken(service.db, { userId, byCode: false }), userId);
});

const storedAt = async (path: string, moment: string) =>
  (await readCacheFile()).run('UPDATE read_cache SET saved_at = ? WHERE k LIKE ?', [
    new Date(moment).toISOString(),
    `%|${path}%`,
  ]);

test('without a line the wallet says from when its own figures are, the oldest of them', async () => {
  const open = () =>
    openScreen('Portefeuille', PortefeuilleScreen, { session: shop, params: { userId: shop.userId } });
  open();
  await screen.findAllByText(formatFrancs(23_000));
  await screen.findByText('Dépôt');
  expect(screen.queryByText(BANNER)).toBeNull();
  screen.unmount();

  // What another screen has read since is no younger balance.
  await getWalletHistory('in');
  await storedAt('/wallet/overview', '2026-03-04T20:00:00');
  await storedAt('/wallet/history?filter=all', '2026-03-05T07:30:00');
  forgetShown();
  service.fail({ path: '*', lose: 'request' });
  open();
  await screen.findByText(/données connues \(4 mars.* 20:00\)\.$/);
  screen.unmount();

  service.recover();
  open();
  await waitUntilGone(() => screen.queryByText(BANNER));
});

test('the history of the wallet says so too, for the filter that is shown', async () => {
  await getWalletHistory('all');
  await storedAt('/wallet/history?filter=all', '2026-03-04T20:00:00');
  service.fail({ path: '*', lose: 'request' });
  openScreen('HistoriquePm', HistoriquePmScreen, { session: shop });
  await screen.findByText(/données connues \(4 mars.* 20:00\)\.$/);
});
