import { DEPOSIT_COUNTRIES, type DepositCountry } from '@/api/wallet';
import { PHONE_COUNTRIES, readPhone, type SplitPhone, withPlus } from '@/ui/phoneCountries';

/** The typed number without its dial code, and the country that it names, or else the chosen one. */
function read(phone: string, chosen: DepositCountry): SplitPhone {
  const country = PHONE_COUNTRIES.find(({ iso2 }) => iso2 === chosen.toLowerCase())!;
  return readPhone(phone, { country, number: '' });
}

/** Where a number is from: the country that it names, if deposits come from there, or else the chosen one. */
export function countryOf(phone: string, chosen: DepositCountry): DepositCountry {
  const { iso2 } = read(phone, chosen).country;
  return DEPOSIT_COUNTRIES.find(({ code }) => code.toLowerCase() === iso2)?.code ?? chosen;
}

/** What stays of a number when somebody chooses another country for it. */
export const withoutCountry = (phone: string, chosen: DepositCountry): string => read(phone, chosen).number;

/** The number that the operator asks: whole, but those of Benin may go without their dial code. */
export function numberToSend(phone: string, chosen: DepositCountry): string {
  const written = withPlus(phone);
  if (written.startsWith('+')) return written.replace(/[^\d+]/g, '');
  const { country, number } = read(phone, chosen);
  return country.iso2 === 'bj' ? number : `+${country.dialCode}${number}`;
}
