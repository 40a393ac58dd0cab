/*
 * Sends a receipt from one phone to another shop while the reply to the sending request is lost,
 * then checks that pressing again left a single message. The conversation is created straight in
 * the service's database, so both phones can be pointed at it by the same id. The sender starts
 * from the receipt screen; the reader opens the conversation afterwards and finds the PDF by its
 * file name.
 */
import type { ReceiptParams } from '@/navigation/params/sales';
import { findOrStartConversation } from '../../local-service/network/conversations';
import { addShop } from './support/employees';
import { signIn } from './support/people';
import { press, read } from './support/screen';
import { loseNextReply, openPhone, openRoute, openService, photograph } from './support/world';

/**
 * The amounts agree: 2 × 1250 makes the line total of 2500, one cash payment covers it, and debt
 * and change stay 0. The test later looks for 'Paiement complet' in the PDF, so keep payment and
 * total equal.
 */
const receiptOf = (shop: { businessId: string; ownerId: string }): ReceiptParams => ({
  businessId: shop.businessId,
  userId: shop.ownerId,
  saleId: '3f2a9c1e-5b7d-4e21-9c77-0a1b2c3d4e5f',
  businessName: 'Chez Awa',
  saleNumber: 'V-2026-0A1B-000011',
  receiptNumber: 'R-2026-0A1B-000012',
  saleDate: '2026-12-22T17:44:00.000Z',
  lines: [
    {
      article_id: 'rice',
      article_name: 'Riz parfumé',
      article_type: 'PRODUCT',
      quantity: 2,
      unit_price: 1250,
      line_total: 2500,
    },
  ],
  totalAmount: 2500,
  payments: [{ amount: 2500, method: 'CASH' }],
  debtAmount: 0,
  changeDueAmount: 0,
  customerName: null,
  customerPhone: null,
  isFirstSale: false,
  soldByName: 'Awa',
});

test('a receipt sent on a line that loses the reply reaches the other phone once, and opens there', async () => {
  const { db } = await openService();
  const [shop, other] = [await addShop('Chez Awa'), await addShop('Chez Kofi')];
  const { id } = findOrStartConversation(db, { from: shop.ownerId, to: other.businessId });
  const [sender, reader] = await Promise.all([openPhone(), openPhone()]);
  await Promise.all([signIn(sender, shop.identifier), signIn(reader, other.identifier)]);
  await sender.page.getByRole('button', { name: 'Chez Awa' }).waitFor();

  await openRoute(sender, 'Receipt', receiptOf(shop));
  await press(sender, 'Envoyer');
  // Set after 'Envoyer' and before the recipient is chosen, because choosing the recipient is the
  // press that posts the message.
  await loseNextReply(sender, `/network/interactions/${id}/messages`);
  await press(sender, /^Chez Kofi/);
  await read(sender, /^Connexion impossible/);
  await press(sender, 'OK');
  await press(sender, /^Chez Kofi/);
  // Back at the receipt.
  await sender.page.getByRole('button', { name: 'Envoyer' }).waitFor();

  await openRoute(reader, 'InteractionDetail', {
    interactionId: id,
    businessId: other.businessId,
    userId: other.ownerId,
  });
  const file = reader.page.getByRole('button', { name: /recu-R-2026-0A1B-000012\.pdf/ });
  await file.waitFor();
  // count() takes the page as it is at that moment, so the wait has to come first.
  expect(await file.count()).toBe(1);
  await photograph(reader, 'receivedMessage');
  await file.click();
  await reader.page.frameLocator('iframe').getByText('Paiement complet').waitFor();
  await photograph(reader, 'receivedReceipt');
});
