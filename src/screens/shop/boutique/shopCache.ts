import type { PublicBoutique } from '@/api/shop';
import { getShown, keepShown } from '@/ui/useCachedLoad';

// The shops seen since the start of the app: they are drawn at once when they are opened again.

const keyOf = (slug: string): string => `boutique/${slug}`;

export const getBoutiqueCache = (slug: string): PublicBoutique | null => getShown(keyOf(slug));
export const setBoutiqueCache = (slug: string, shop: PublicBoutique): void => keepShown(keyOf(slug), shop);
