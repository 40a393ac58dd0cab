import type { DepositCountry } from '@/api/wallet';

/** Numbers of Benin go without theirs. */
const DIAL_CODES: Partial<Record<DepositCountry, string>> = {
  TG: '228',
  CI: '225',
  CG: '242',
  BF: '226',
  ML: '223',
};

/** The number that the operator asks, whole unless the country needs no prefix. */
export function numberToSend(phone: string, country: DepositCountry): string {
  const number = phone.replace(/[^\d+]/g, '');
  const dialCode = DIAL_CODES[country];
  return number.startsWith('+') || !dialCode ? number : `+${dialCode}${number}`;
}
