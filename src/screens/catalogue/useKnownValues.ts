import { useEffect, useEffectEvent, useState } from 'react';
import {
  getKnownColorsAndSizes,
  getKnownUnits,
  renameKnownColor,
  renameKnownSize,
  renameKnownUnit,
} from '@/services/articleAttributes';
import type { ArticleType } from '@/services/articles';

/** Texts that the business's articles share, such as colours, as a form offers them. */
export interface KnownValues {
  items: string[];
  /** Puts a new text among the choices; it is stored with the article that uses it. */
  add: (item: string) => void;
  /** Renames the text on every article of the business. */
  rename: (from: string, to: string) => Promise<void>;
}

type Store = (businessId: string, from: string, to: string) => Promise<void>;

const once = (items: string[]): string[] => [...new Set(items)];

function useValues(businessId: string, store: Store): KnownValues & { setItems: (items: string[]) => void } {
  const [items, setItems] = useState<string[]>([]);
  return {
    items,
    setItems,
    add: (item) => setItems((known) => once([...known, item])),
    rename: async (from, to) => {
      await store(businessId, from, to);
      setItems((known) => once(known.map((item) => (item === from ? to : item))));
    },
  };
}

/** The units to choose from for a type of article. `onLoad` is told them each time they are read. */
export function useKnownUnits(
  businessId: string,
  articleType: ArticleType,
  onLoad?: (units: string[]) => void,
): KnownValues {
  const { setItems, ...units } = useValues(businessId, renameKnownUnit);
  const show = useEffectEvent((known: string[]) => {
    setItems(known);
    onLoad?.(known);
  });
  useEffect(() => {
    let outdated = false;
    getKnownUnits(businessId, articleType).then(
      (known) => {
        if (!outdated) show(known);
      },
      () => {},
    );
    return () => {
      outdated = true;
    };
  }, [businessId, articleType]);
  return units;
}

/** The colours and sizes in use. `reload` reads them again. */
export function useKnownColorsAndSizes(businessId: string) {
  const { setItems: setColors, ...colors } = useValues(businessId, renameKnownColor);
  const { setItems: setSizes, ...sizes } = useValues(businessId, renameKnownSize);
  const reload = async () => {
    const known = await getKnownColorsAndSizes(businessId);
    setColors(known.colors);
    setSizes(known.sizes);
  };
  useEffect(() => {
    reload().catch(() => {});
  }, [businessId]);
  return { colors, sizes, reload };
}
