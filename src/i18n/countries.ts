/*
 * Lists the countries offered for phone sign-in, names them in the user's language and finds the
 * dial code at the start of a number. The lookup works on codes derived from `COUNTRIES`, so
 * adding a country there extends both the list and the recognition. The order of that list also
 * decides the default country.
 */
import type { Language } from './translate';

/**
 * `dialCode` includes the plus sign, and the lookup depends on it. `name` is the French form,
 * `nameEn` the English one.
 */
export interface DialCountry {
  dialCode: string;
  name: string;
  nameEn: string;
}

/** The countries whose numbers people sign in with, in the order in which they are listed. */
export const COUNTRIES: readonly DialCountry[] = [
  { dialCode: '+229', name: 'Bénin', nameEn: 'Benin' },
  { dialCode: '+228', name: 'Togo', nameEn: 'Togo' },
  { dialCode: '+233', name: 'Ghana', nameEn: 'Ghana' },
  { dialCode: '+234', name: 'Nigeria', nameEn: 'Nigeria' },
  { dialCode: '+225', name: "Côte d'Ivoire", nameEn: 'Ivory Coast' },
  { dialCode: '+226', name: 'Burkina Faso', nameEn: 'Burkina Faso' },
  { dialCode: '+227', name: 'Niger', nameEn: 'Niger' },
  { dialCode: '+223', name: 'Mali', nameEn: 'Mali' },
  { dialCode: '+221', name: 'Sénégal', nameEn: 'Senegal' },
  { dialCode: '+220', name: 'Gambie', nameEn: 'Gambia' },
  { dialCode: '+224', name: 'Guinée', nameEn: 'Guinea' },
  { dialCode: '+245', name: 'Guinée-Bissau', nameEn: 'Guinea-Bissau' },
  { dialCode: '+238', name: 'Cap-Vert', nameEn: 'Cape Verde' },
  { dialCode: '+232', name: 'Sierra Leone', nameEn: 'Sierra Leone' },
  { dialCode: '+231', name: 'Libéria', nameEn: 'Liberia' },
  { dialCode: '+237', name: 'Cameroun', nameEn: 'Cameroon' },
  { dialCode: '+235', name: 'Tchad', nameEn: 'Chad' },
  { dialCode: '+236', name: 'République centrafricaine', nameEn: 'Central African Republic' },
  { dialCode: '+242', name: 'Congo', nameEn: 'Congo' },
  { dialCode: '+243', name: 'RD Congo', nameEn: 'DR Congo' },
  { dialCode: '+241', name: 'Gabon', nameEn: 'Gabon' },
  { dialCode: '+240', name: 'Guinée équatoriale', nameEn: 'Equatorial Guinea' },
  { dialCode: '+212', name: 'Maroc', nameEn: 'Morocco' },
  { dialCode: '+213', name: 'Algérie', nameEn: 'Algeria' },
  { dialCode: '+216', name: 'Tunisie', nameEn: 'Tunisia' },
  { dialCode: '+20', name: 'Égypte', nameEn: 'Egypt' },
  { dialCode: '+27', name: 'Afrique du Sud', nameEn: 'South Africa' },
  { dialCode: '+33', name: 'France', nameEn: 'France' },
  { dialCode: '+32', name: 'Belgique', nameEn: 'Belgium' },
  { dialCode: '+49', name: 'Allemagne', nameEn: 'Germany' },
  { dialCode: '+44', name: 'Royaume-Uni', nameEn: 'United Kingdom' },
  { dialCode: '+1', name: 'États-Unis / Canada', nameEn: 'United States / Canada' },
];

/**
 * The first entry, Benin at present, so reordering the list changes the default. The `!` holds as
 * long as the list is not empty.
 */
export const DEFAULT_COUNTRY = COUNTRIES[0]!;

export const countryDisplayName = (country: DialCountry, language: Language): string =>
  language === 'en' ? country.nameEn : country.name;

/**
 * Longer codes come first so that a short code cannot hide a longer one that begins with it. No
 * two listed codes clash that way now, but a new entry could. `map` makes a new array, so the
 * in-place sort leaves `COUNTRIES` in its display order.
 */
const longestCodesFirst = COUNTRIES.map((country) => country.dialCode).sort((a, b) => b.length - a.length);

/** The dial code with which an international number begins, when it is one of `COUNTRIES`. */
export function callingCodeFromPhoneNumber(phoneNumber: string | null | undefined): string | null {
  // Null and undefined become an empty string, which no code matches, so they end as null.
  const number = phoneNumber?.trim() ?? '';
  // Only the beginning is compared, not the length or the remaining digits: '+2012345678' gives
  // '+20', while '0022997000000' gives null for want of a plus sign.
  return longestCodesFirst.find((code) => number.startsWith(code)) ?? null;
}
