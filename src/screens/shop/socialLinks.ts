import type { BusinessRow } from '@/db/rows';
import type { GlyphName } from '@/ui/glyph';

/** An owner types "www.…" as readily as the whole address. */
export const webAddress = (link: string): string => (/^https?:\/\//i.test(link) ? link : `https://${link}`);

/** Where else a business can be found: the field of its profile, the column, and how it is shown. */
export const SOCIAL_LINKS = [
  { key: 'facebookUrl', field: 'facebook_url', icon: 'logo-facebook', label: 'Facebook' },
  { key: 'instagramUrl', field: 'instagram_url', icon: 'logo-instagram', label: 'Instagram' },
  { key: 'tiktokUrl', field: 'tiktok_url', icon: 'logo-tiktok', label: 'TikTok' },
  { key: 'whatsappUrl', field: 'whatsapp_url', icon: 'logo-whatsapp', label: 'WhatsApp' },
  { key: 'telegramUrl', field: 'telegram_url', icon: 'paper-plane', label: 'Telegram' },
] as const satisfies { key: string; field: keyof BusinessRow; icon: GlyphName; label: string }[];

export type SocialLink = (typeof SOCIAL_LINKS)[number];
