export type SwatchTone = 'green' | 'orange' | 'blue' | 'red' | 'amber';

/** Each tone as [light, dark], the same in every theme. */
export const swatch: Record<SwatchTone, [string, string]> = {
  green: ['#2BD0A0', '#0F6E56'],
  orange: ['#FFB48A', '#E8673A'],
  blue: ['#7FA6FF', '#3A5BB5'],
  red: ['#F28B78', '#C8452D'],
  amber: ['#F5D27A', '#E0A93B'],
};

export interface NoteColors {
  bg: string;
  pin: string;
  text: string;
  catBg: string;
}

/** The papers of customer notes, by the name stored with a note. */
export const noteColors = {
  citron: { bg: '#FFF3C4', pin: '#E0A93B', text: '#6B4E0B', catBg: 'rgba(224, 169, 59, .22)' },
  peche: { bg: '#FFE3D1', pin: '#D97A42', text: '#8A4420', catBg: 'rgba(217, 122, 66, .22)' },
  rose: { bg: '#FBDDEA', pin: '#C85C8B', text: '#8A3A5D', catBg: 'rgba(200, 92, 139, .22)' },
  lavande: { bg: '#EADFFB', pin: '#8C6FD6', text: '#5B3F97', catBg: 'rgba(140, 111, 214, .22)' },
  menthe: { bg: '#D9F2EA', pin: '#2F9D80', text: '#17604C', catBg: 'rgba(47, 157, 128, .22)' },
  ciel: { bg: '#DCEAFC', pin: '#4C85D6', text: '#2A4F8A', catBg: 'rgba(76, 133, 214, .22)' },
} satisfies Record<string, NoteColors>;

export type NoteColorName = keyof typeof noteColors;

export const noteColorPapier: NoteColors = {
  bg: '#F2F0E8',
  pin: '#9A9A90',
  text: '#5E5E54',
  catBg: 'rgba(120, 120, 108, .18)',
};

export const getNoteColor = (name?: string | null): NoteColors =>
  name && Object.hasOwn(noteColors, name) ? noteColors[name as NoteColorName] : noteColorPapier;

export type FontWeight = 400 | 500 | 600 | 700;

const outfitFaces: Record<FontWeight, string> = {
  400: 'Outfit_400Regular',
  500: 'Outfit_500Medium',
  600: 'Outfit_600SemiBold',
  700: 'Outfit_700Bold',
};

/** The font family that draws a weight: each weight is a face of its own. */
export const outfit = (weight: FontWeight = 400): string => outfitFaces[weight];

/** The sizes of text, by their use. A drawing, or the one figure that a screen is about, has a size of its own. */
export const textSize = {
  /** Capitals over a value. */
  small: 12,
  /** Tags, dates, section labels. */
  caption: 13,
  /** Second lines, field labels, what is wrong with a field. */
  detail: 14,
  /** Notices, the text of dialogs, filters, searches. */
  message: 15,
  /** Running text, choices, links. */
  body: 16,
  /** Names in lists, what is typed, the other buttons. */
  item: 17,
  /** What a card says first. */
  lead: 18,
  /** The main button, the heading of a card. */
  heading: 20,
  /** Dialogs and sheets. */
  title: 21,
  /** A figure among texts. */
  figure: 22,
  /** The name of a screen in its header. */
  header: 24,
  /** Totals, large inputs. */
  amount: 26,
  /** The one sentence or name that a screen opens with. */
  headline: 28,
};

export type TextSize = keyof typeof textSize;

/** Behind logos and photos of goods, which may be see-through: they are drawn for white paper. */
export const pictureGround = '#FFFFFF';

/** Fixed colours of the screens that keep their light look in every theme. */
export const colors = {
  background: '#FFFFFF',
  card: '#FFFFFF',
  primary: '#0F6E56',
  success: '#0F6E56',
  text: '#1C1C1E',
  textMuted: '#8E8E93',
  border: '#E5E5EA',
  danger: '#E63946',
  reseauAccent: '#E8A33D',
  accent: '#D85A30',
};

export const spacing = { sm: 8, md: 16, lg: 24, xl: 32 };
