import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import {
  getKnownColorsAndSizes,
  getKnownUnits,
  renameKnownColor,
  renameKnownSize,
  renameKnownUnit,
} from '@/services/catalogue/articleAttributes';
import type { ArticleType } from '@/services/catalogue/articles';
import { showAnswer } from '@/ui/showAnswer';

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

function useValues(businessId: string | null, store: Store) {
  const [stored, setStored] = useState<string[]>([]);
  const [added, setAdded] = useState<string[]>([]);
  const values: KnownValues = {
    items: once([...stored, ...added]),
    add: (item) => setAdded((items) => [...items, item]),
    rename: async (from, to) => {
      if (businessId) await store(businessId, from, to);
      const renamed = (items: string[]) => items.map((item) => (item === from ? to : item));
      setStored(renamed);
      setAdded(renamed);
    },
  };
  return { values, setStored, setAdded };
}

/**
 * The units to choose from for a type of article. `onLoad` is told them each time they are read. Here and below, without a
 * business nothing is read yet.
 */
export function useKnownUnits(
  businessId: string | null,
  articleType: ArticleType,
  onLoad?: (units: string[]) => void,
): KnownValues {
  const { values, setStored, setAdded } = useValues(businessId, renameKnownUnit);
  const show = useEffectEvent((units: string[]) => {
    setStored(units);
    setAdded([]);
    onLoad?.(units);
  });
  useEffect(() => {
    if (businessId) return showAnswer(getKnownUnits(businessId, articleType), show);
  }, [businessId, articleType]);
  return values;
}

/** The colours and sizes in use, read again whenever the screen comes into view. */
export function useKnownColorsAndSizes(businessId: string | null): {
  colors: KnownValues;
  sizes: KnownValues;
} {
  const { values: colors, setStored: setColors } = useValues(businessId, renameKnownColor);
  const { values: sizes, setStored: setSizes } = useValues(businessId, renameKnownSize);
  useFocusEffect(
    useCallback(() => {
      if (!businessId) return;
      return showAnswer(getKnownColorsAndSizes(businessId), (known) => {
        setColors(known.colors);
        setSizes(known.sizes);
      });
    }, [businessId]),
  );
  return { colors, sizes };
}
