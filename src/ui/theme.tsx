import { createContext, type ReactNode, useContext, useEffect, useRef, useState } from 'react';
import { AccessibilityInfo, useColorScheme } from 'react-native';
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

const lightTheme: AubeTheme = {
  ...defaultChoice,
  palette: palettes.clair,
  setMode: nothing,
  setFollowSystem: nothing,
  apply: nothing,
};

const ThemeContext = createContext(lightTheme);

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
  const palette = useStillIfAsked(palettes[mode]);
  return (
    <ThemeContext
      value={{
        palette,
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

/** The light theme, for what stands outside of the chosen one. */
export function LightTheme({ children }: { children: ReactNode }) {
  return (
    <ThemeContext value={{ ...lightTheme, palette: useStillIfAsked(palettes.clair) }}>
      {children}
    </ThemeContext>
  );
}

/** For a page that is light in every theme. The economy theme is light already, and nothing moves in it. */
export const PaperTheme = ({ children }: { children: ReactNode }) =>
  useAube().mode === 'eco' ? children : <LightTheme>{children}</LightTheme>;

/** The palette without its animations when the person has asked the phone for less motion. */
function useStillIfAsked(palette: AubePalette): AubePalette {
  const [asked, setAsked] = useState(false);
  useEffect(() => {
    AccessibilityInfo.isReduceMotionEnabled().then(setAsked).catch(nothing);
    const changes = AccessibilityInfo.addEventListener('reduceMotionChanged', setAsked);
    return () => changes.remove();
  }, []);
  return asked ? { ...palette, animations: false } : palette;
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
