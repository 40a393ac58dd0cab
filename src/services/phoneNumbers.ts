import { parseJson } from '@/api/replies';
import type { BusinessRow } from '@/db/rows';

/** How many numbers a business has beside its main one. */
export const MAX_EXTRA_PHONES = 3;

/** A stored number in international form. One without "+" is read as a number of Benin, in its old or new length. */
export function formatPhoneWithCountryCode(phone: string | null | undefined): string {
  const text = phone?.trim() ?? '';
  if (text.startsWith('+')) return text;
  const digits = text.replace(/\D/g, '');
  if (digits === '') return '';
  if (digits.length >= 10 && digits.startsWith('01')) return `+229${digits}`;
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
