import { spellingsOf } from './phoneNumbers';

const MOST_KEPT = 20_000;

/** Lists are searched anew at each letter typed, and taking the accents off 5,000 names is slow on a cheap phone. */
const plainTexts = new Map<string, string>();

/** Without outer blanks, capitals and accents. */
export function toPlain(text: string): string {
  const known = plainTexts.get(text);
  if (known !== undefined) return known;
  const small = text.trim().toLowerCase();
  const hasAccents = /[^\x20-\x7e]/.test(small);
  const plain = hasAccents ? small.normalize('NFD').replace(/[\u0300-\u036f]/g, '') : small;
  if (plainTexts.size >= MOST_KEPT) plainTexts.clear();
  plainTexts.set(text, plain);
  return plain;
}

/** What is searched for stays the same for thousands of names on end. */
let last = { query: '', plain: '' };

/** Whether the text contains what somebody typed, whatever its case, accents and outer blanks. */
export function matches(text: string, query: string): boolean {
  if (query !== last.query) last = { query, plain: toPlain(query) };
  return last.plain === '' || toPlain(text).includes(last.plain);
}

/** The digits of a phone number in each of its usual spellings, with blanks between them. */
const knownDigits = new Map<string, string>();

function digitsOf(phone: string): string {
  const known = knownDigits.get(phone);
  if (known !== undefined) return known;
  const digits = spellingsOf(phone)
    .map((spelling) => spelling.replace(/\D/g, ''))
    .join(' ');
  if (knownDigits.size >= MOST_KEPT) knownDigits.clear();
  knownDigits.set(phone, digits);
  return digits;
}

/**
 * Whether the phone number contains the digits that somebody typed, in pairs or not, in any of its usual spellings. What
 * is no number finds none.
 */
export function matchesPhone(phone: string | null, query: string): boolean {
  if (phone === null || !/^[\d\s+().-]*\d[\d\s+().-]*$/.test(query)) return false;
  return digitsOf(phone).includes(query.replace(/\D/g, ''));
}
