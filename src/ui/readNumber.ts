/**
 * The number at the start of a typed text, or null without one. Blanks don't count ("1 500"), the first comma is
 * the decimal point, and what no longer fits is left out ("12 kg").
 */
export function readNumber(text: string): number | null {
  const number = Number.parseFloat(text.replace(/\s/g, '').replace(',', '.'));
  return Number.isFinite(number) ? number : null;
}

/** The same for what can't be below zero, such as a stock. */
export function readUnsigned(text: string): number | null {
  const number = readNumber(text);
  return number !== null && number >= 0 ? number : null;
}
