/*
 * Turns a table of countries and dial codes into entries with flags, and converts phone numbers
 * between one international text and a country with the rest of the number. `splitPhoneValue`
 * takes a stored text apart, `readPhone` interprets what is typed or pasted and may change the
 * country, and `joinPhoneValue` puts the parts together again. The lists are built once, on load.
 * The functions keep no state of their own, so the result of `readPhone` has to be handed back to
 * it with the next text.
 */
import { matches } from '@/services/search';

/**
 * `iso2` tells two entries apart, `dialCode` doesn't: Canada and États-Unis share "1".
 */
export interface PhoneCountry {
  name: string;
  /** Two letters, lower case. */
  iso2: string;
  /** Digits, without "+". */
  dialCode: string;
  /**
   * Derived from `iso2`: in "bj", B is 1 and J is 9 places after A, which gives U+1F1E7 and
   * U+1F1EF.
   */
  flag: string;
}

/** Each letter as its regional indicator: a pair of them is drawn as a flag. */
const isoToFlagEmoji = (iso2: string): string =>
  String.fromCodePoint(...[...iso2.toUpperCase()].map((letter) => letter.charCodeAt(0) - 65 + 0x1f1e6));

// In the order of their names. Sorting them as people do takes an old phone longer than opening the list may.
const TABLE: readonly [iso2: string, dialCode: string, name: string][] = [
  ['af', '93', 'Afghanistan'],
  ['za', '27', 'Afrique du Sud'],
  ['al', '355', 'Albanie'],
  ['dz', '213', 'Algérie'],
  ['de', '49', 'Allemagne'],
  ['ad', '376', 'Andorre'],
  ['ao', '244', 'Angola'],
  ['ai', '1264', 'Anguilla'],
  ['ag', '1268', 'Antigua-et-Barbuda'],
  ['sa', '966', 'Arabie saoudite'],
  ['ar', '54', 'Argentine'],
  ['am', '374', 'Arménie'],
  ['aw', '297', 'Aruba'],
  ['au', '61', 'Australie'],
  ['at', '43', 'Autriche'],
  ['az', '994', 'Azerbaïdjan'],
  ['bs', '1242', 'Bahamas'],
  ['bh', '973', 'Bahreïn'],
  ['bd', '880', 'Bangladesh'],
  ['bb', '1246', 'Barbade'],
  ['be', '32', 'Belgique'],
  ['bz', '501', 'Belize'],
  ['bj', '229', 'Bénin'],
  ['bm', '1441', 'Bermudes'],
  ['bt', '975', 'Bhoutan'],
  ['by', '375', 'Biélorussie'],
  ['bo', '591', 'Bolivie'],
  ['ba', '387', 'Bosnie-Herzégovine'],
  ['bw', '267', 'Botswana'],
  ['br', '55', 'Brésil'],
  ['bn', '673', 'Brunei'],
  ['bg', '359', 'Bulgarie'],
  ['bf', '226', 'Burkina Faso'],
  ['bi', '257', 'Burundi'],
  ['kh', '855', 'Cambodge'],
  ['cm', '237', 'Cameroun'],
  ['ca', '1', 'Canada'],
  ['cv', '238', 'Cap-Vert'],
  ['cl', '56', 'Chili'],
  ['cn', '86', 'Chine'],
  ['cy', '357', 'Chypre'],
  ['co', '57', 'Colombie'],
  ['km', '269', 'Comores'],
  ['cg', '242', 'Congo'],
  ['kp', '850', 'Corée du Nord'],
  ['kr', '82', 'Corée du Sud'],
  ['cr', '506', 'Costa Rica'],
  ['ci', '225', "Côte d'Ivoire"],
  ['hr', '385', 'Croatie'],
  ['cu', '53', 'Cuba'],
  ['cw', '599', 'Curaçao'],
  ['dk', '45', 'Danemark'],
  ['dj', '253', 'Djibouti'],
  ['dm', '1767', 'Dominique'],
  ['eg', '20', 'Égypte'],
  ['ae', '971', 'Émirats arabes unis'],
  ['ec', '593', 'Équateur'],
  ['er', '291', 'Érythrée'],
  ['es', '34', 'Espagne'],
  ['ee', '372', 'Estonie'],
  ['sz', '268', 'Eswatini'],
  ['us', '1', 'États-Unis'],
  ['et', '251', 'Éthiopie'],
  ['fj', '679', 'Fidji'],
  ['fi', '358', 'Finlande'],
  ['fr', '33', 'France'],
  ['ga', '241', 'Gabon'],
  ['gm', '220', 'Gambie'],
  ['ge', '995', 'Géorgie'],
  ['gh', '233', 'Ghana'],
  ['gi', '350', 'Gibraltar'],
  ['gr', '30', 'Grèce'],
  ['gd', '1473', 'Grenade'],
  ['gl', '299', 'Groenland'],
  ['gp', '590', 'Guadeloupe'],
  ['gu', '1671', 'Guam'],
  ['gt', '502', 'Guatemala'],
  ['gn', '224', 'Guinée'],
  ['gq', '240', 'Guinée équatoriale'],
  ['gw', '245', 'Guinée-Bissau'],
  ['gy', '592', 'Guyana'],
  ['gf', '594', 'Guyane française'],
  ['ht', '509', 'Haïti'],
  ['hn', '504', 'Honduras'],
  ['hk', '852', 'Hong Kong'],
  ['hu', '36', 'Hongrie'],
  ['nf', '672', 'Île Norfolk'],
  ['ky', '1345', 'Îles Caïmans'],
  ['ck', '682', 'Îles Cook'],
  ['fo', '298', 'Îles Féroé'],
  ['fk', '500', 'Îles Malouines'],
  ['mp', '1670', 'Îles Mariannes du Nord'],
  ['mh', '692', 'Îles Marshall'],
  ['sb', '677', 'Îles Salomon'],
  ['tc', '1649', 'Îles Turques-et-Caïques'],
  ['vg', '1284', 'Îles Vierges britanniques'],
  ['vi', '1340', 'Îles Vierges des États-Unis'],
  ['in', '91', 'Inde'],
  ['id', '62', 'Indonésie'],
  ['iq', '964', 'Irak'],
  ['ir', '98', 'Iran'],
  ['ie', '353', 'Irlande'],
  ['is', '354', 'Islande'],
  ['il', '972', 'Israël'],
  ['it', '39', 'Italie'],
  ['jm', '1876', 'Jamaïque'],
  ['jp', '81', 'Japon'],
  ['jo', '962', 'Jordanie'],
  ['kz', '7', 'Kazakhstan'],
  ['ke', '254', 'Kenya'],
  ['kg', '996', 'Kirghizstan'],
  ['ki', '686', 'Kiribati'],
  ['xk', '383', 'Kosovo'],
  ['kw', '965', 'Koweït'],
  ['re', '262', 'La Réunion'],
  ['la', '856', 'Laos'],
  ['ls', '266', 'Lesotho'],
  ['lv', '371', 'Lettonie'],
  ['lb', '961', 'Liban'],
  ['lr', '231', 'Liberia'],
  ['ly', '218', 'Libye'],
  ['li', '423', 'Liechtenstein'],
  ['lt', '370', 'Lituanie'],
  ['lu', '352', 'Luxembourg'],
  ['mo', '853', 'Macao'],
  ['mk', '389', 'Macédoine du Nord'],
  ['mg', '261', 'Madagascar'],
  ['my', '60', 'Malaisie'],
  ['mw', '265', 'Malawi'],
  ['mv', '960', 'Maldives'],
  ['ml', '223', 'Mali'],
  ['mt', '356', 'Malte'],
  ['ma', '212', 'Maroc'],
  ['mq', '596', 'Martinique'],
  ['mu', '230', 'Maurice'],
  ['mr', '222', 'Mauritanie'],
  ['yt', '262', 'Mayotte'],
  ['mx', '52', 'Mexique'],
  ['fm', '691', 'Micronésie'],
  ['md', '373', 'Moldavie'],
  ['mc', '377', 'Monaco'],
  ['mn', '976', 'Mongolie'],
  ['me', '382', 'Monténégro'],
  ['ms', '1664', 'Montserrat'],
  ['mz', '258', 'Mozambique'],
  ['mm', '95', 'Myanmar'],
  ['na', '264', 'Namibie'],
  ['nr', '674', 'Nauru'],
  ['np', '977', 'Népal'],
  ['ni', '505', 'Nicaragua'],
  ['ne', '227', 'Niger'],
  ['ng', '234', 'Nigeria'],
  ['nu', '683', 'Niue'],
  ['no', '47', 'Norvège'],
  ['nc', '687', 'Nouvelle-Calédonie'],
  ['nz', '64', 'Nouvelle-Zélande'],
  ['om', '968', 'Oman'],
  ['ug', '256', 'Ouganda'],
  ['uz', '998', 'Ouzbékistan'],
  ['pk', '92', 'Pakistan'],
  ['pw', '680', 'Palaos'],
  ['ps', '970', 'Palestine'],
  ['pa', '507', 'Panama'],
  ['pg', '675', 'Papouasie-Nouvelle-Guinée'],
  ['py', '595', 'Paraguay'],
  ['nl', '31', 'Pays-Bas'],
  ['bq', '599', 'Pays-Bas caribéens'],
  ['pe', '51', 'Pérou'],
  ['ph', '63', 'Philippines'],
  ['pl', '48', 'Pologne'],
  ['pf', '689', 'Polynésie française'],
  ['pr', '1787', 'Porto Rico'],
  ['pt', '351', 'Portugal'],
  ['qa', '974', 'Qatar'],
  ['cd', '243', 'RD Congo'],
  ['cf', '236', 'République centrafricaine'],
  ['do', '1809', 'République dominicaine'],
  ['ro', '40', 'Roumanie'],
  ['gb', '44', 'Royaume-Uni'],
  ['ru', '7', 'Russie'],
  ['rw', '250', 'Rwanda'],
  ['eh', '212', 'Sahara occidental'],
  ['kn', '1869', 'Saint-Christophe-et-Niévès'],
  ['sm', '378', 'Saint-Marin'],
  ['sx', '1721', 'Sint Maarten'],
  ['pm', '508', 'Saint-Pierre-et-Miquelon'],
  ['vc', '1784', 'Saint-Vincent-et-les Grenadines'],
  ['sh', '290', 'Sainte-Hélène'],
  ['lc', '1758', 'Sainte-Lucie'],
  ['sv', '503', 'Salvador'],
  ['ws', '685', 'Samoa'],
  ['as', '1684', 'Samoa américaines'],
  ['st', '239', 'Sao Tomé-et-Principe'],
  ['sn', '221', 'Sénégal'],
  ['rs', '381', 'Serbie'],
  ['sc', '248', 'Seychelles'],
  ['sl', '232', 'Sierra Leone'],
  ['sg', '65', 'Singapour'],
  ['sk', '421', 'Slovaquie'],
  ['si', '386', 'Slovénie'],
  ['so', '252', 'Somalie'],
  ['sd', '249', 'Soudan'],
  ['ss', '211', 'Soudan du Sud'],
  ['lk', '94', 'Sri Lanka'],
  ['se', '46', 'Suède'],
  ['ch', '41', 'Suisse'],
  ['sr', '597', 'Suriname'],
  ['sy', '963', 'Syrie'],
  ['tj', '992', 'Tadjikistan'],
  ['tw', '886', 'Taïwan'],
  ['tz', '255', 'Tanzanie'],
  ['td', '235', 'Tchad'],
  ['cz', '420', 'Tchéquie'],
  ['io', '246', "Territoire britannique de l'océan Indien"],
  ['th', '66', 'Thaïlande'],
  ['tl', '670', 'Timor oriental'],
  ['tg', '228', 'Togo'],
  ['tk', '690', 'Tokelau'],
  ['to', '676', 'Tonga'],
  ['tt', '1868', 'Trinité-et-Tobago'],
  ['tn', '216', 'Tunisie'],
  ['tm', '993', 'Turkménistan'],
  ['tr', '90', 'Turquie'],
  ['tv', '688', 'Tuvalu'],
  ['ua', '380', 'Ukraine'],
  ['uy', '598', 'Uruguay'],
  ['vu', '678', 'Vanuatu'],
  ['ve', '58', 'Venezuela'],
  ['vn', '84', 'Viêt Nam'],
  ['wf', '681', 'Wallis-et-Futuna'],
  ['ye', '967', 'Yémen'],
  ['zm', '260', 'Zambie'],
  ['zw', '263', 'Zimbabwe'],
];

/**
 * Keeps the order of the table. The same objects are handed out by the functions below, so
 * changing one would change it everywhere.
 */
export const PHONE_COUNTRIES: readonly PhoneCountry[] = TABLE.map(([iso2, dialCode, name]) => ({
  name,
  iso2,
  dialCode,
  flag: isoToFlagEmoji(iso2),
}));

/**
 * Stands in wherever a number names no known country. The `!` holds as long as the table has a row
 * for 'bj'; the compiler wouldn't notice its removal.
 */
export const DEFAULT_PHONE_COUNTRY = PHONE_COUNTRIES.find((country) => country.iso2 === 'bj')!;

/**
 * "1" is also the start of longer codes: in table order, "1876…" would stop at Canada before it
 * reached Jamaïque. The sort works on a copy, since it would otherwise reorder the list of names.
 * It is stable, so among countries with the same code the first in the table wins: "7" gives
 * Kazakhstan, not Russie.
 */
const longestCodesFirst = [...PHONE_COUNTRIES].sort((a, b) => b.dialCode.length - a.dialCode.length);

/**
 * Both a result and an input: `readPhone` needs the previous one for its country and for
 * `beganWithPlus`.
 */
export interface SplitPhone {
  country: PhoneCountry;
  /**
   * Without the dial code. From `readPhone` it is digits only; from `splitPhoneValue` it can hold
   * blanks and, if the code is unknown, the "+".
   */
  number: string;
  /** Who types the "+" by hand sees it vanish, and goes on with the dial code. */
  beganWithPlus?: boolean;
}

/** Tells the country of a stored number from the rest of it, which stays as it was written. */
export function splitPhoneValue(value: string): SplitPhone {
  // A blank in front would otherwise hide the "+".
  const text = value.trim();
  // Without a "+" the text counts as national, even if its digits happen to begin with a dial
  // code. A lone "+" gives an empty text, which matches no code either.
  const digits = text.startsWith('+') ? text.slice(1) : null;
  // Yields false without a "+" and undefined for an unknown code; both end in the default country.
  const country = digits !== null && longestCodesFirst.find(({ dialCode }) => digits.startsWith(dialCode));
  // With an unknown code the number keeps its "+", and `readPhone` relies on that to see that no
  // country was found. An empty value gives the default country and an empty number.
  if (!country) return { country: DEFAULT_PHONE_COUNTRY, number: text };
  // Only the code is cut off: "+229 01 97" leaves " 01 97", with its blank.
  return { country, number: digits.slice(country.dialCode.length) };
}

/** A pasted number, beginning with "+" where it names its country: "(+229) 01 97…", "00229 01 97…". */
export const withPlus = (text: string): string => text.replace(/^[^\d+]*(\+|00)/, '+');

/**
 * Whether a number whose "+" is missing, or has vanished, names a country all the same. Where dial codes have three digits,
 * as in West Africa, a number of the country itself is shorter or begins with 0. One with a digit too many is taken for
 * that of a neighbour at most.
 */
const beginsWithCode = (number: string, { country, beganWithPlus }: SplitPhone): boolean =>
  country.dialCode.length === 3 &&
  number.length > 10 &&
  PHONE_COUNTRIES.some(
    ({ dialCode }) =>
      dialCode.length === 3 &&
      number.startsWith(dialCode) &&
      (beganWithPlus || number.length > 11 || dialCode.startsWith('2')),
  );

/** What the number typed or pasted beside a country is, with its own country if it names one. */
export function readPhone(text: string, phone: SplitPhone): SplitPhone {
  // Used twice: on the text as typed, and on its form with "+", where it takes the "+" off again.
  const digitsOf = (written: string) => written.replace(/[^0-9]/g, '');
  // Taken from the raw text, so a leading "00" stays in the number until a country is recognised.
  const number = digitsOf(text);
  // "00229 01…" becomes "+229 01…"; a text that begins with neither "+" nor "00" stays as it is.
  const written = withPlus(text);
  // True for a leading "00" as well. It spares the text the stricter tests of `beginsWithCode`,
  // but not the need for ten digits, the first of them not 0.
  const hasPlus = written.startsWith('+');
  const international = hasPlus || beginsWithCode(number, phone) ? digitsOf(written) : '';
  // A stray "+" before a national number is none of a country.
  const named = /^[1-9]\d{9}/.test(international) && splitPhoneValue(`+${international}`);
  // A number that still begins with "+" matched no dial code, so the current country stays.
  // Otherwise "00229 0197000000" gives Bénin and "0197000000". The flag is cleared because the
  // code is now off the number, and what is typed next belongs to the national part.
  if (named && !named.number.startsWith('+')) return { ...named, beganWithPlus: false };
  // No country is recognised yet: only the digits are kept, so a typed "+" disappears from the
  // number. The flag remembers it over the following keystrokes, until a country is found or the
  // text is emptied. So "+", then "22901979797" digit by digit, switches to Bénin at the eleventh
  // digit and leaves "01979797".
  return { country: phone.country, number, beganWithPlus: hasPlus || (text !== '' && phone.beganWithPlus) };
}

/** The number in international form, or nothing while it has no digit. */
export const joinPhoneValue = ({ country, number }: SplitPhone): string =>
  number === '' ? '' : `+${country.dialCode}${number}`;

/** The countries whose name or dial code contains the text. */
export const searchPhoneCountries = (text: string): PhoneCountry[] =>
  PHONE_COUNTRIES.filter(({ name, dialCode }) => matches(name, text) || matches(dialCode, text));
