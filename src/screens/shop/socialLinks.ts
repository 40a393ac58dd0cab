import type { BusinessRow } from '@/db/rows';
import { formatPhoneWithCountryCode } from '@/services/phoneNumbers';
import type { GlyphName } from '@/ui/glyph';
import { PHONE_COUNTRIES, splitPhoneValue } from '@/ui/phoneCountries';

/** An owner types "www.…" as readily as the whole address. */
export const webAddress = (link: string): string => (/^https?:\/\//i.test(link) ? link : `https://${link}`);

/** Where the 0 that a number begins with belongs to it, also from abroad. */
const KEEP_ZERO = ['bf', 'cg', 'ci', 'it'];

/**
 * What an owner types under "WhatsApp" is as often the number itself: its link, or the text as it is. A number that
 * names no country is one of the business's.
 */
export function whatsappLink(
  typed: string,
  business: Pick<BusinessRow, 'country_code' | 'phone_number'>,
): string {
  const text = typed.trim();
  const digits = text.replace(/\D/g, '');
  if (!/^\+?[\d\s().-]+$/.test(text) || digits.length < 6) return text;
  const linkTo = (number: string) => `https://wa.me/${number}`;
  if (text.startsWith('+')) return linkTo(digits);
  if (digits.startsWith('00')) return linkTo(digits.slice(2));
  const code = business.country_code?.toLowerCase();
  const { iso2, dialCode } =
    PHONE_COUNTRIES.find((country) => country.iso2 === code) ??
    splitPhoneValue(business.phone_number ?? '').country;
  if (digits.startsWith(dialCode) && digits.length >= dialCode.length + 8) return linkTo(digits);
  if (iso2 === 'bj') return linkTo(formatPhoneWithCountryCode(digits).slice(1));
  return linkTo(dialCode + (KEEP_ZERO.includes(iso2) ? digits : digits.replace(/^0/, '')));
}

/** Where else a business can be found: the field of its profile, the column, and how it is shown. */
export const SOCIAL_LINKS = [
  { key: 'facebookUrl', field: 'facebook_url', icon: 'logo-facebook', label: 'Facebook' },
  { key: 'instagramUrl', field: 'instagram_url', icon: 'logo-instagram', label: 'Instagram' },
  { key: 'tiktokUrl', field: 'tiktok_url', icon: 'logo-tiktok', label: 'TikTok' },
  { key: 'whatsappUrl', field: 'whatsapp_url', icon: 'logo-whatsapp', label: 'WhatsApp' },
  { key: 'telegramUrl', field: 'telegram_url', icon: 'paper-plane', label: 'Telegram' },
] as const satisfies { key: string; field: keyof BusinessRow; icon: GlyphName; label: string }[];

export type SocialLink = (typeof SOCIAL_LINKS)[number];
