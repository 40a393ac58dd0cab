import { parseJson } from '@/api/replies';
import type { BusinessRow } from '@/db/rows';
import { callingCodeFromPhoneNumber } from '@/i18n/countries';

/** Where a number begins with a 0 inside the country alone. Elsewhere, as in Côte d'Ivoire, the 0 belongs to it. */
const ZERO_AT_HOME = '+233 +234 +231 +232 +243 +212 +213 +20 +27 +33 +32 +49 +44'.split(' ');

/** Countries where numbers are written with and without their first digits, and which is today's form. */
const OPTIONAL_STARTS = [
  // Since the end of 2024 the eight digits that a number of Benin had follow 01.
  { dialCode: '+229', start: '01', rest: /^[1-9]\d{7}$/, isWrittenToday: true },
  ...ZERO_AT_HOME.map((dialCode) => ({ dialCode, start: '0', rest: /^[1-9]\d{6,}$/, isWrittenToday: false })),
];

/** What older versions stored as it was typed has blanks and hyphens. */
const withoutBlanks = (phoneNumber: string): string => phoneNumber.replace(/[^\d+]/g, '');

/** Today's form first. */
function formsOf(plain: string): string[] {
  const country = OPTIONAL_STARTS.find(({ dialCode }) => plain.startsWith(dialCode));
  if (!country) return [plain];
  const { dialCode, start, rest, isWrittenToday } = country;
  const number = plain.slice(dialCode.length);
  const short = number.startsWith(start) ? number.slice(start.length) : number;
  if (!rest.test(short)) return [plain];
  const forms = [dialCode + start + short, dialCode + short];
  return isWrittenToday ? forms : forms.reverse();
}

/** An international number in today's form: new accounts and changed numbers take it. */
export const inTodaysForm = (phoneNumber: string): string => formsOf(withoutBlanks(phoneNumber))[0]!;

/**
 * All usual ways to write an international number. In old data two of them can belong to two people: the one that was
 * given comes first.
 */
export function spellingsOf(phoneNumber: string): string[] {
  const plain = withoutBlanks(phoneNumber);
  return [...new Set([plain, ...formsOf(plain), phoneNumber])];
}

/** Where a number can have seven digits; elsewhere one of seven lacks some. */
const SHORT_NUMBERS = ['+220', '+238'];

/** Whether enough digits follow the dial code of an international number. */
export function isLongEnough(phoneNumber: string): boolean {
  const dialCode = callingCodeFromPhoneNumber(phoneNumber);
  // Of a country that nobody signs in from, only as much is known.
  if (!dialCode) return phoneNumber.length >= 8;
  return phoneNumber.length - dialCode.length >= (SHORT_NUMBERS.includes(dialCode) ? 7 : 8);
}

/** How many numbers a business has beside its main one. */
export const MAX_EXTRA_PHONES = 3;

/** A stored number in international form. One that names no country is of Benin, in its old or new length. */
export function formatPhoneWithCountryCode(phone: string | null | undefined): string {
  const text = phone?.trim() ?? '';
  if (text.startsWith('+')) return text;
  const digits = text.replace(/\D/g, '');
  if (digits === '') return '';
  if (digits.length >= 10 && digits.startsWith('01')) return `+229${digits}`;
  // One of a neighbour that only lacks its "+" would lead to a stranger in Benin.
  const international = `+${digits.replace(/^00/, '')}`;
  const dialCode = digits.length > 10 && callingCodeFromPhoneNumber(international);
  if (dialCode && dialCode !== '+229') return international;
  return `+22901${digits.slice(-8)}`;
}

/** The number as people read it: those of Benin in pairs of digits. */
export function prettyPhone(phone: string): string {
  const number = formatPhoneWithCountryCode(phone);
  const local = /^\+229(\d{10})$/.exec(number.replace(/\s/g, ''))?.[1];
  return local ? `+229 ${local.match(/\d\d/g)!.join(' ')}` : number;
}

export function parseExtraPhones(json: BusinessRow['extra_phone_numbers'] | undefined): string[] {
  const stored = parseJson(json ?? '');
  if (!Array.isArray(stored)) return [];
  return stored
    .filter((phone): phone is string => typeof phone === 'string' && phone.trim() !== '')
    .slice(0, MAX_EXTRA_PHONES);
}

/** Every number of a business on one line, as its receipts and quotes print them. */
export function allBusinessPhones(
  mainPhone: string | null | undefined,
  extraPhonesJson: string | null | undefined,
): string | null {
  const phones = [mainPhone?.trim() ?? '', ...parseExtraPhones(extraPhonesJson)];
  return [...new Set(phones.filter(Boolean).map(prettyPhone))].join(' / ') || null;
}
