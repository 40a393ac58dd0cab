/** The colours in which a public shop is drawn, whatever the theme of whoever looks at it. */
export interface Visage {
  key: 'cristal' | 'aube' | 'nuit';
  label: string;
  /** Light text on a dark ground. */
  dark: boolean;
  bg: string;
  ink: string;
  muted: string;
  card: string;
  cardBorder: string;
  /** Hairlines, empty stars, what stands in for content that is still loading. */
  hair: string;
  accent: string;
  /** Of the main buttons, from the top left to the bottom right. */
  grad: readonly [string, string];
  gradInk: string;
  cover: readonly [string, string, string];
  soft: string;
  softInk: string;
  /** Buttons that float over the cover. */
  glass: string;
  ok: string;
  halo: readonly [string, string, string];
}

/** The looks that an owner can choose from, in the order in which they are offered. */
export const VISAGES: Readonly<Record<Visage['key'], Visage>> = {
  cristal: {
    key: 'cristal',
    label: 'Cristal',
    dark: false,
    bg: '#F7F4FF',
    ink: '#241B3D',
    muted: '#6B6285',
    card: 'rgba(255,255,255,0.78)',
    cardBorder: '#FFFFFF',
    hair: 'rgba(36,27,61,0.08)',
    accent: '#5B3FD6',
    grad: ['#7C5CFF', '#FF6FA8'],
    gradInk: '#FFFFFF',
    cover: ['#7C5CFF', '#FF6FA8', '#FFB86F'],
    soft: 'rgba(124,92,255,0.12)',
    softInk: '#5B3FD6',
    glass: 'rgba(255,255,255,0.6)',
    ok: '#0B7A5E',
    halo: ['rgba(255,170,205,0.45)', 'rgba(150,170,255,0.45)', 'rgba(160,240,220,0.45)'],
  },
  aube: {
    key: 'aube',
    label: 'Aube',
    dark: false,
    bg: '#FBFAF6',
    ink: '#14231E',
    muted: '#5E5E63',
    card: '#FFFFFF',
    cardBorder: '#EEF0EA',
    hair: '#EEF0EA',
    accent: '#0F6E56',
    grad: ['#0F6E56', '#1FB38A'],
    gradInk: '#FFFFFF',
    cover: ['#0B5C47', '#1FB38A', '#BDEBD6'],
    soft: '#DDF4E9',
    softInk: '#0F6E56',
    glass: 'rgba(255,255,255,0.8)',
    ok: '#0F6E56',
    halo: ['rgba(189,235,214,0.75)', 'rgba(255,211,184,0.6)', 'rgba(245,210,122,0.3)'],
  },
  nuit: {
    key: 'nuit',
    label: 'Nuit',
    dark: true,
    bg: '#0E0B1A',
    ink: '#F2EEFF',
    muted: '#A79FC4',
    card: 'rgba(255,255,255,0.07)',
    cardBorder: 'rgba(255,255,255,0.14)',
    hair: 'rgba(255,255,255,0.1)',
    accent: '#B7A6FF',
    grad: ['#7C5CFF', '#FF6FA8'],
    gradInk: '#FFFFFF',
    cover: ['#3B2A8F', '#7C5CFF', '#FF6FA8'],
    soft: 'rgba(124,92,255,0.22)',
    softInk: '#B7A6FF',
    glass: 'rgba(255,255,255,0.14)',
    ok: '#4FE0B6',
    halo: ['rgba(255,111,168,0.22)', 'rgba(124,92,255,0.28)', 'rgba(31,179,138,0.18)'],
  },
};

/** The look that a business has chosen; whoever has chosen none is shown in Cristal. */
export const visageFor = (key?: string | null): Visage =>
  key && Object.hasOwn(VISAGES, key) ? VISAGES[key as Visage['key']] : VISAGES.cristal;
