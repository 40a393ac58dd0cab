import type { Language } from '@/i18n/translate';

/** Blanks of any width, and the invisible marks of direction that messages carry. */
const NOT_SEEN = /[\s\u200b-\u200f\u2060-\u2069]/g;

/**
 * The amount of money in a typed or pasted text, or null without one. Blanks and what stands around the number don't
 * count ("12 500 FCFA"). A price has no three decimals, so "12.500" and "12,500" are twelve thousand five hundred; of
 * two different signs the last one is the decimal sign.
 */
export function readAmount(text: string): number | null {
  const [typed] = text.replace(NOT_SEEN, '').match(/(^-?[.,]?)?\d([\d.,]*\d)?/) ?? [];
  if (!typed) return null;
  const last = Math.max(typed.lastIndexOf('.'), typed.lastIndexOf(','));
  const isDecimal = last >= 0 && !separatesThousands(typed, last);
  const digits = (part: string) => part.replace(/[.,]/g, '');
  const amount = Number(
    isDecimal ? `${digits(typed.slice(0, last))}.${typed.slice(last + 1)}` : digits(typed),
  );
  // The number of a transaction, pasted with the rest of a message: no sum that could be counted to the cent.
  return Number.isSafeInteger(Math.round(amount * 100)) ? amount : null;
}

function separatesThousands(typed: string, position: number): boolean {
  const before = typed.slice(0, position).replace('-', '');
  // More than three: a digit or zeros were added to "12.500". "833.33333" comes from a calculator.
  if (!/^\d{3}(\d|0*)$/.test(typed.slice(position + 1))) return false;
  const signsBefore = before.replace(/\d/g, '');
  if (signsBefore) return [...signsBefore].every((sign) => sign === typed[position]);
  return /^\d{1,3}$/.test(before) && before !== '0';
}

/** An amount as a field for money shows it, with two decimals or none: `readAmount` takes three for thousands. */
export function amountText(amount: number, language: Language): string {
  const [whole = '', cents] = (Math.round(amount * 100) / 100).toFixed(2).split('.');
  return groupDigits(whole) + (cents === '00' ? '' : (language === 'fr' ? ',' : '.') + cents);
}

/** Puts a blank between each three digits of a number that is being typed; any other text stays as it is. */
export function groupDigits(typed: string): string {
  const [, whole, decimals = ''] = typed.match(/^([-\d\s]+)([.,]\d*)?$/) ?? [];
  if (whole === undefined) return typed;
  return whole.replace(/\s/g, '').replace(/\B(?=(\d{3})+$)/g, ' ') + decimals;
}
