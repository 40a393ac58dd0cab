import type { PublicBoutique } from '@/api/shop';

/** The shops seen since the start of the app: they are drawn at once when they are opened again. */
const shops = new Map<string, PublicBoutique>();

export const getBoutiqueCache = (slug: string): PublicBoutique | null => shops.get(slug) ?? null;

export function setBoutiqueCache(slug: string, shop: PublicBoutique): void {
  shops.set(slug, shop);
}
