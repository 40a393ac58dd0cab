import { createContext, type ReactNode, useContext, useEffect, useRef, useState } from 'react';
import { useColorScheme } from 'react-native';
import { readItem, writeItem } from '@/platform/storage';
import { type AubePalette, palettes, type ThemeMode } from './palettes';

const STORAGE_KEY = 'sorimo.apparence.v1';

interface ThemeChoice {
  mode: ThemeMode;
  followSystem: boolean;
}

export interface AubeTheme {
  palette: AubePalette;
  /** The theme on screen; while following the phone it can differ from the stored one. */
  mode: ThemeMode;
  followSystem: boolean;
  setMode: (mode: ThemeMode) => void;
  setFollowSystem: (followSystem: boolean) => void;
  apply: (mode: ThemeMode, followSystem: boolean) => void;
}

const defaultChoice: ThemeChoice = { mode: 'clair', followSystem: false };
const nothing = () => {};

const ThemeContext = createContext<AubeTheme>({
  ...defaultChoice,
  palette: palettes.clair,
  setMode: nothing,
  setFollowSystem: nothing,
  apply: nothing,
});

export const useAube = (): AubeTheme => useContext(ThemeContext);

export function AubeThemeProvider({ children }: { children: ReactNode }) {
  const [choice, setChoice] = useState(defaultChoice);
  const latest = useRef(defaultChoice);
  const phoneScheme = useColorScheme();

  const adopt = (next: ThemeChoice) => {
    latest.current = next;
    setChoice(next);
  };

  useEffect(() => {
    readItem(STORAGE_KEY)
      .then((text) => {
        const stored = parseChoice(text);
        if (stored) adopt(stored);
      })
      .catch(nothing);
  }, []);

  const change = (part: Partial<ThemeChoice>) => {
    adopt({ ...latest.current, ...part });
    writeItem(STORAGE_KEY, JSON.stringify(latest.current)).catch(nothing);
  };

  const mode = effectiveMode(choice, phoneScheme === 'dark');
  return (
    <ThemeContext
      value={{
        palette: palettes[mode],
        mode,
        followSystem: choice.followSystem,
        setMode: (next) => change({ mode: next }),
        setFollowSystem: (followSystem) => change({ followSystem }),
        apply: (next, followSystem) => change({ mode: next, followSystem }),
      }}
    >
      {children}
    </ThemeContext>
  );
}

function effectiveMode({ mode, followSystem }: ThemeChoice, phoneIsDark: boolean): ThemeMode {
  if (mode === 'eco' || !followSystem) return mode;
  return phoneIsDark ? 'nuit' : 'clair';
}

function parseChoice(text: string | null): ThemeChoice | null {
  const stored = text ? JSON.parse(text) : null;
  if (!stored || !Object.hasOwn(palettes, stored.mode)) return null;
  return { mode: stored.mode, followSystem: Boolean(stored.followSystem) };
}
