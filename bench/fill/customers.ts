/*
 * Writes the customers and leaves their ids in `shop.customers`. The order matters: index 0 is
 * "Client 1", and the quotes work out a customer's name from that position instead of reading it
 * back.
 */
import { randomUUID } from 'node:crypto';
import type { Fill } from '../fillShop';

const CUSTOMERS = 1_000;

const fill: Fill = (shop) => {
  const { insert, made, opened } = shop;
  shop.customers = Array.from({ length: CUSTOMERS }, (_, index) => {
    const id = randomUUID();
    const number = String(index + 1).padStart(6, '0');
    insert('customers', {
      id,
      customer_reference: `CLI-0A1B-${number}`,
      full_name: `Client ${index + 1}`,
      phone_number: `+22890${number}`,
      ...made,
      ...opened,
    });
    return id;
  });
};

export default fill;
