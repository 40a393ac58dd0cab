import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import { createAccount, createToken } from '../../../../local-service/accounts/accounts';
import { changeRecord } from '../../../../local-service/records';
import { createShop, emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withService } from '../../../../tests/support/service';
import { AjouterArgentScreen } from './AjouterArgentScreen';

const service = withService();

test('a number from Togo is asked there, whether it is the payout number or typed', async () => {
  await emptyDatabase();
  const shop = await createShop();
  const { userId } = shop;
  createAccount(service.db, { userId, firstName: 'Awa' });
  changeRecord(service.db, 'USER', userId, { payout_phone_number: '+22890000000', payout_network: 'MTN' });
  await saveSession(createToken(service.db, { userId, byCode: false }), userId);
  const askedAt = service.db.prepare('SELECT destination FROM wallet_payments ORDER BY rowid DESC').pluck();

  const pay = async (typed: string, destination: string) => {
    openScreen('AjouterArgent', AjouterArgentScreen, { session: shop });
    const number = await screen.findByDisplayValue('+22890000000');
    if (typed) fireEvent.changeText(number, typed);
    fireEvent.changeText(screen.getByLabelText(/^Montant/), '3000');
    await press(/^Payer 3.\d+.F/);
    await waitFor(() => expect(askedAt.get()).toBe(destination));
    screen.unmount();
  };
  await pay('', 'TOGOCOM +22890000000');
  // The country that was named stays chosen.
  await pay('91 00 00 00', 'TOGOCOM +22891000000');
  await pay('00226 70 00 00 00', 'MOOV +22670000000');
});
