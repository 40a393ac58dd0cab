import { refuse } from '../refusals';

/** Of goods also a part, such as half a kilo. JSON has numbers that are infinite. */
export function readQuantity(quantity: unknown): number {
  if (typeof quantity !== 'number' || !Number.isFinite(quantity) || quantity <= 0) {
    throw refuse(400, 'Quantité illisible.');
  }
  return quantity;
}
