/**
 * The number at the start of a typed text, or null without one. Blanks don't count ("1 500"), the first comma is
 * the decimal point, and what no longer fits is left out ("12 kg").
 */
export function readNumber(text: string): number | null {
  const number = Number.parseFloat(text.replace(/\s/g, '').replace(',', '.'));
  return Number.isFinite(number) ? number : null;
}

/** A typed quantity: the same, but nothing can be counted below zero. */
export function readQuantity(text: string): number | null {
  const quantity = readNumber(text);
  return quantity !== null && quantity >= 0 ? quantity : null;
}
