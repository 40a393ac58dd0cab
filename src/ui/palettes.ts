/**
 * Holds the colours of three themes as plain data, one palette for each mode, with flags that tell
 * the screens whether to animate, draw gradients and cast shadows. `clair` is written out in full;
 * `nuit` and `eco` spread it and then override, so a value they don't name comes from `clair`, and
 * a change to it there reaches them too.
 */
export type ThemeMode = 'clair' | 'nuit' | 'eco';

/** One soft spot of colour behind a screen; distances in points from the screen's edges. */
export interface HaloSpec {
  /**
   * Written as `rgba(r, g, b, a)`: `splitAlpha` picks the numbers out of the text, so a hex colour
   * would come out wrong.
   */
  color: string;
  w: number;
  h: number;
  /**
   * A halo is held by one side and by its top or bottom; a negative distance pushes part of it off
   * the screen.
   */
  left?: number;
  right?: number;
  top?: number;
  bottom?: number;
}

/** A shadow before the platform has its say: see `shadowStyle`. */
export interface ShadowSpec {
  color: string;
  opacity: number;
  /**
   * Halved for `shadowRadius`, divided by three for `elevation`, which is at least 2: 16 gives 8
   * and 5.
   */
  radius: number;
  y: number;
}

/** `bg` and `bg2` are light and stronger surfaces, `tx` the text on them, `bd` their border. */
interface SignalColors {
  bg: string;
  bg2: string;
  tx: string;
  bd: string;
  accent: string;
}

/** Every colour of a screen, by its role. */
export interface AubePalette {
  /**
   * `nightEdge` compares this with 'nuit', so a palette that spreads another must set its own.
   */
  mode: ThemeMode;
  bg: string;
  ink: string;
  ink2: string;
  ink3: string;
  muted: string;
  placeholder: string;
  hairline: string;
  border: string;
  border2: string;
  brand: string;
  brandSoft: string;
  brandSoft2: string;
  glass: string;
  glassStrong: string;
  /** The surface of text inputs; white only in the light themes. */
  white: string;
  amber: SignalColors;
  red: SignalColors;
  blue: { bg: string; tx: string };
  orange: { bg: string; tx: string };
  /**
   * Three at most: `AubeScreen` delays each by its place in the list, and there are only three
   * drift curves to match.
   */
  halos: HaloSpec[];
  /**
   * Each location, from 0 to 1, belongs to the colour at the same place.
   */
  hero: { colors: [string, string, string]; locations: [number, number, number] };
  heroOff: { bg: string; fg: string };
  inkButton: { bg: string; fg: string };
  shadowSoft: ShadowSpec;
  shadowHero: ShadowSpec;
  shadowBar: ShadowSpec;
  animations: boolean;
  gradients: boolean;
  /**
   * When false, `shadowStyle` gives an empty style and `surfaceStyle` draws a thin border instead.
   */
  shadows: boolean;
}

/**
 * Themes differ in the colours alone; sizes and places are shared.
 */
const halos = (green: string, peach: string, amber: string): HaloSpec[] => [
  { color: green, w: 300, h: 260, left: -80, top: -60 },
  { color: peach, w: 260, h: 240, right: -90, top: 120 },
  { color: amber, w: 240, h: 200, left: 60, bottom: 140 },
];

export const clair: AubePalette = {
  mode: 'clair',
  bg: '#FBFAF6',
  ink: '#14231E',
  ink2: '#2F433C',
  ink3: '#4F625B',
  muted: '#5E5E63',
  placeholder: '#9A9AA0',
  hairline: '#EEF0EA',
  border: '#E0E4DC',
  border2: '#D8DCD3',
  brand: '#0F6E56',
  brandSoft: '#DDF4E9',
  brandSoft2: '#BFEBD7',
  glass: '#FEFEFD',
  glassStrong: '#FEFEFE',
  white: '#FFFFFF',
  amber: { bg: '#FFF6DA', bg2: '#FFE9A8', tx: '#5E3C05', bd: '#F2D58A', accent: '#8A5A0B' },
  red: { bg: '#FFEDE9', bg2: '#FBD3CB', tx: '#6E1F10', bd: '#F2B8AD', accent: '#B3361F' },
  blue: { bg: '#E3EBFF', tx: '#3A5BB5' },
  orange: { bg: '#FFE2CC', tx: '#B5471F' },
  halos: halos('rgba(189, 235, 214, .75)', 'rgba(255, 211, 184, .6)', 'rgba(245, 210, 122, .3)'),
  hero: { colors: ['#0B5C47', '#12856A', '#1FB38A'], locations: [0, 0.55, 1] },
  heroOff: { bg: '#DCDFD6', fg: '#7C847C' },
  inkButton: { bg: '#14231E', fg: '#FFFFFF' },
  shadowSoft: { color: '#14231E', opacity: 0.07, radius: 16, y: 4 },
  shadowHero: { color: '#0F6E56', opacity: 0.38, radius: 30, y: 14 },
  shadowBar: { color: '#14231E', opacity: 0.16, radius: 30, y: 10 },
  animations: true,
  gradients: true,
  shadows: true,
};

/**
 * The spread has to come first, or it would undo the overrides. `hero`, `heroOff`, `shadowHero`
 * and the three flags stay those of `clair`.
 */
export const nuit: AubePalette = {
  ...clair,
  mode: 'nuit',
  bg: '#0D1814',
  ink: '#EAF4EF',
  ink2: '#CFE0D8',
  ink3: '#A9BDB4',
  muted: '#A3B3AB',
  placeholder: '#7F918A',
  hairline: 'rgba(255, 255, 255, .09)',
  border: 'rgba(255, 255, 255, .14)',
  border2: 'rgba(255, 255, 255, .18)',
  brand: '#5DE0B8',
  brandSoft: '#17372D',
  brandSoft2: '#1F5444',
  glass: '#1F2B27',
  glassStrong: '#202C28',
  white: '#1D2925',
  amber: { bg: '#3A2F12', bg2: '#4A3A14', tx: '#FFE3A0', bd: '#6B5420', accent: '#F5D27A' },
  red: { bg: '#3A1B16', bg2: '#4A241C', tx: '#FFD2C8', bd: '#6B3027', accent: '#FF9C88' },
  blue: { bg: '#1E2A4A', tx: '#9DB5F5' },
  orange: { bg: '#4A2E22', tx: '#FFB394' },
  halos: halos('rgba(31, 179, 138, .22)', 'rgba(255, 138, 91, .14)', 'rgba(245, 210, 122, .10)'),
  inkButton: { bg: '#5DE0B8', fg: '#0D1814' },
  shadowSoft: { color: '#000000', opacity: 0.3, radius: 16, y: 4 },
  shadowBar: { color: '#000000', opacity: 0.4, radius: 30, y: 10 },
};

/** For slow phones and low batteries: nothing moves, no gradient, no shadow. */
export const eco: AubePalette = {
  ...clair,
  mode: 'eco',
  bg: '#FFFFFF',
  glass: '#FFFFFF',
  glassStrong: '#FFFFFF',
  halos: [],
  hero: { colors: ['#0B5C47', '#0B5C47', '#0B5C47'], locations: [0, 0.55, 1] },
  animations: false,
  gradients: false,
  shadows: false,
};

/**
 * The `Record` type makes a new mode without a palette a compile error.
 */
export const palettes: Record<ThemeMode, AubePalette> = { clair, nuit, eco };
