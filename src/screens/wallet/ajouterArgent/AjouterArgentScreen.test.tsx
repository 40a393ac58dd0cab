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

  const pay = async (typed: string, destination: string, payoutNumber = '+22890000000') => {
    openScreen('AjouterArgent', AjouterArgentScreen, { session: { ...shop, phoneNumber: '+22890112233' } });
    const number = payoutNumber
      ? await screen.findByDisplayValue(payoutNumber)
      : await screen.findByLabelText('Numéro Mobile Money');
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

  changeRecord(service.db, 'USER', userId, { payout_phone_number: '0197000000' });
  await pay('', 'MTN 0197000000', '0197000000');
  // Nothing names a country: it is that of the shop.
  changeRecord(service.db, 'USER', userId, { payout_phone_number: null, payout_network: null });
  await pay('92 00 00 00', 'TOGOCOM +22892000000', '');
});
