import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { saveSession } from '@/api/sessionStorage';
import type { PublicBoutiqueArticle } from '@/api/shop';
import { createToken } from '../../../../local-service/accounts/accounts';
import { addNeighbourhood, neighbourId } from '../../../../local-service/network/neighbourhood';
import { dressShops } from '../../../../local-service/shop/demo';
import { accounts, balanceOf, giveMoney } from '../../../../local-service/wallet/ledger';
import { emptyDatabase } from '../../../../tests/support/database';
import { openScreen, press } from '../../../../tests/support/screen';
import { withService } from '../../../../tests/support/service';
import { addPerson } from '../../../../tests/support/servicePerson';
import { DemanderCheckoutScreen } from './DemanderCheckoutScreen';

const service = withService();
const SELLER = 'Plomberie Express';

beforeAll(() => {
  addNeighbourhood(service.db);
  dressShops(service.db);
});
beforeEach(emptyDatabase);

/** Somebody with money wants the plumber tomorrow. Returns the buyer. */
async function openCheckout(hour: string, columns: Partial<PublicBoutiqueArticle> = {}): Promise<string> {
  const userId = await open(columns);
  await press('Demain');
  await press(hour);
  return userId;
}

async function open(columns: Partial<PublicBoutiqueArticle>): Promise<string> {
  const { userId } = addPerson(service, 'Kofi');
  giveMoney(service.db, accounts.wallet(userId), 5000);
  await saveSession(createToken(service.db, { userId, byCode: false }), '', 'kofi');
  const name = "Pose d'un robinet";
  const article = { id: neighbourId(SELLER, name), name, selling_price: 7500, ...columns };
  openScreen('DemanderCheckout', DemanderCheckoutScreen, {
    params: {
      ...{ businessId: neighbourId(SELLER), businessName: SELLER, certificationStatus: null },
      serviceLines: [{ article: article as PublicBoutiqueArticle, quantity: 1 }],
    },
    session: { userId },
  });
  return userId;
}

test('a press of the grey button says what is missing, one thing after the other', async () => {
  await open({ reservation_price: 2000 });
  await waitFor(() => expect(screen.getByRole('checkbox')).toBeEnabled());
  await press(/^Réserver — /);
  await screen.findByText('Choisissez un jour.');
  await press("Aujourd'hui");
  await screen.findByText('Choisissez une heure précise.');
  // It names no hour that could be kept.
  await press('Maintenant');
  await screen.findByText('Choisissez une heure précise.');
  await press('Demain');
  await press('10:00');
  await screen.findByText('Acceptez les conditions de réservation.');
  await press(/^J'accepte/, 'checkbox');
  expect(screen.queryByText('Acceptez les conditions de réservation.')).toBeNull();
  expect(screen.getByRole('button', { name: /^Réserver — / })).toBeEnabled();
});

test('a request asks for its day and hour alone, beside a reservation too', async () => {
  await open({ reservation_price: 2000 });
  await press('Envoyer ma demande');
  await screen.findByText('Choisissez un jour.');
  await press("Aujourd'hui");
  await screen.findByText('Choisissez une heure précise.');
  await press('Maintenant');
  expect(screen.queryByText(/^Choisissez/)).toBeNull();
  expect(screen.getByRole('button', { name: 'Envoyer ma demande' })).toBeEnabled();
});

test('a request accepted while its reply was lost has not taken the hour from itself', async () => {
  const userId = await openCheckout('10:00');
  // The conversation, the wished hour, then the message.
  service.fail({ path: '/network/interactions/start-with-business', delayMs: 1, times: 1 });
  service.fail({ path: '/network/interactions/*', method: 'POST', lose: 'reply', times: 1 });
  await press('Envoyer ma demande');
  expect(await screen.findByText(/^Connexion impossible/)).toBeTruthy();
  const { changes } = service.db
    .prepare(`UPDATE orders SET request_status = 'ACCEPTEE' WHERE buyer_id = ?`)
    .run(userId);
  expect(changes).toBe(1);
  await press('Envoyer ma demande');
  expect(await screen.findByText('Commande envoyée !')).toBeTruthy();
  expect(service.db.prepare('SELECT 1 FROM orders WHERE buyer_id = ?').all(userId)).toHaveLength(1);
});

test('a deposit that is still being paid has not taken the hour from itself', async () => {
  const userId = await openCheckout('14:00', { reservation_price: 2000, questions: ['Étage'] });
  for (const [label, text] of [
    ['Étage', 'Troisième'],
    ['Commentaire', 'Porte bleue\n\nSonnez deux fois'],
  ] as const) {
    // After its caption.
    fireEvent.changeText((await screen.findAllByLabelText(label)).at(-1)!, text);
  }
  await waitFor(() => expect(screen.getByRole('checkbox')).toBeEnabled());
  await press(/^J'accepte/, 'checkbox');
  // The order, then its payment.
  service.fail({ path: '/orders/*', method: 'POST', delayMs: 1, times: 1 });
  service.fail({ path: '/orders/*', method: 'POST', lose: 'request', times: 1 });
  await press(/^Réserver — /);
  expect(await screen.findByText(/^Connexion impossible/)).toBeTruthy();
  const taken = { blockedRanges: [], occupiedRanges: [{ start: '14:00', end: '15:00' }] };
  service.fail({
    path: `/network/businesses/${neighbourId(SELLER)}/availability`,
    rewrite: () => JSON.stringify(taken),
  });
  await press(/^Réserver — /);
  expect(await screen.findByText(/^Acompte payé : 2.000 F/)).toBeTruthy();
  expect(balanceOf(service.db, accounts.wallet(userId))).toBe(3000);
  service.recover();
  const sent = service.db.prepare('SELECT content FROM messages WHERE sender_id = ? ORDER BY number DESC');
  const wishes = /Heure : 14:00\nCommentaire : Porte bleue\nSonnez deux fois\nÉtage : Troisième$/;
  await waitFor(() => expect(sent.pluck().get(userId)).toMatch(wishes));
});
