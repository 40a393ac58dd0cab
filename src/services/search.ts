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

const digitsOf = (text: string): string => text.replace(/\D/g, '');

/** Whether the phone number contains the digits that somebody typed, in pairs or not. What is no number finds none. */
export function matchesPhone(phone: string | null, query: string): boolean {
  const isNumber = /^[\d\s+().-]*\d[\d\s+().-]*$/.test(query);
  return isNumber && phone !== null && digitsOf(phone).includes(digitsOf(query));
}
