import { useEffect, useState } from 'react';
import { getBoutiqueBySlug, type PublicBoutique } from '@/api/shop';
import { showAnswer } from '@/ui/showAnswer';

const AT_ONCE = 4;

/**
 * Reads the shops behind search results: a few at a time, and each once for as long as the screen lives. One that
 * could not be read is asked for again when its card comes back.
 */
export function createShopPages(read = getBoutiqueBySlug) {
  const answers = new Map<string, Promise<PublicBoutique | null>>();
  const waiting: (() => void)[] = [];
  let running = 0;

  async function ask(slug: string): Promise<PublicBoutique | null> {
    if (running >= AT_ONCE) await new Promise<void>((resolve) => waiting.push(resolve));
    running++;
    try {
      const shop = (await read(slug)).data ?? null;
      if (!shop) answers.delete(slug);
      return shop;
    } finally {
      running--;
      waiting.shift()?.();
    }
  }

  return (slug: string): Promise<PublicBoutique | null> => {
    const answer = answers.get(slug) ?? ask(slug);
    answers.set(slug, answer);
    return answer;
  };
}

export type ShopPages = ReturnType<typeof createShopPages>;

/** The shop of a card: undefined until it has been read, null when it can't be. */
export function useShopPage(pages: ShopPages, slug: string | null): PublicBoutique | null | undefined {
  const [shown, setShown] = useState<{ slug: string | null; shop: PublicBoutique | null }>();
  useEffect(() => {
    const settle = (shop: PublicBoutique | null) => setShown({ slug, shop });
    if (slug) return showAnswer(pages(slug), settle, () => settle(null));
  }, [pages, slug]);
  if (!slug) return null;
  return shown?.slug === slug ? shown.shop : undefined;
}
