import { button, press, read } from './screen';
import type { Phone } from './world';

/** Puts the first piece of an article from the shelves into the cart: by a press that lasts until it is there. */
export async function putIntoCart(phone: Phone, name: string): Promise<void> {
  const { mouse } = phone.page;
  await button(phone, new RegExp(`^${name}, `)).hover();
  await mouse.down();
  await button(phone, new RegExp(`^${name}, .*× 1`)).waitFor();
  await mouse.up();
}

/**
 * Has the goods delivered tomorrow, once the buyer's balance stands there: whoever chooses the day before that is
 * offered to pay on delivery.
 */
export async function chooseTomorrow(phone: Phone): Promise<void> {
  await read(phone, /^Solde \d/);
  await press(phone, 'Demain');
}
