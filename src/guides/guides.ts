import type { Language } from '@/i18n/translate';
import type { GlyphName } from '@/ui/glyph';
import { catalogueGuides } from './cards/catalogue';
import { homeGuides } from './cards/home';
import { profileGuides } from './cards/profile';
import { salesGuides } from './cards/sales';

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

export const GUIDES: Guides = { ...homeGuides, ...catalogueGuides, ...salesGuides, ...profileGuides };

const missingGuide: GuideCard[] = [
  {
    icon: 'help-circle-outline',
    title: "Besoin d'aide ?",
    text: 'Le guide de cet écran sera bientôt disponible.',
  },
];

/** The help cards of a screen, never none. */
export function getGuide(screen: string | undefined, language: Language): GuideCard[] {
  const cards = screen && Object.hasOwn(GUIDES, screen) ? GUIDES[screen] : undefined;
  if (!cards) return missingGuide;
  return cards.map(({ icon, title, text }) => ({ icon, title: title[language], text: text[language] }));
}
