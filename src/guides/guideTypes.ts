import type { Language } from '@/i18n/translate';
import type { GlyphName } from '@/ui/glyph';

/** One help card as a screen shows it. */
export interface GuideCard {
  icon: GlyphName;
  title: string;
  text: string;
}

/** The cards of each screen, by the name under which the screen asks for them; both languages side by side. */
export type Guides = Record<
  string,
  { icon: GlyphName; title: Record<Language, string>; text: Record<Language, string> }[]
>;
