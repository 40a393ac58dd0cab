import { press, type } from './screen';
import type { Phone } from './world';

/** From the cart to the end of the sale, with the money that the customer hands over. */
export async function payAtTill(phone: Phone, amount: string): Promise<void> {
  await press(phone, 'Valider la vente');
  await type(phone, 'Montant reçu', amount);
  await press(phone, 'Encaisser');
}
