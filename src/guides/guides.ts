/*
 * Merges the card sets of all areas into one table and turns a screen name and a language into
 * cards ready to show. `getGuide` looks the name up in `GUIDES`, falls back to `missingGuide`, and
 * otherwise reduces each bilingual card to one language.
 */
import type { Language } from '@/i18n/translate';
import { balanceGuides } from './cards/balance';
import { catalogueGuides } from './cards/catalogue';
import { homeGuides } from './cards/home';
import { kingdomGuides } from './cards/kingdom';
import { networkGuides } from './cards/network';
import { offersGuides } from './cards/offers';
import { profileGuides } from './cards/profile';
import { programGuides } from './cards/programs';
import { quotesGuides } from './cards/quotes';
import { salesGuides } from './cards/sales';
import { shopGuides } from './cards/shop';
import { walletGuides } from './cards/wallet';
import type { GuideCard, Guides } from './guideTypes';

/**
 * Later spreads win: a screen name present in two sets keeps only the list of the later one,
 * without an error.
 */
export const GUIDES: Guides = {
  ...homeGuides,
  ...catalogueGuides,
  ...salesGuides,
  ...quotesGuides,
  ...profileGuides,
  ...networkGuides,
  ...shopGuides,
  ...offersGuides,
  ...walletGuides,
  ...balanceGuides,
  ...kingdomGuides,
  ...programGuides,
};

/**
 * Already in the `GuideCard` shape, with plain strings, so it skips the language step.
 */
const missingGuide: GuideCard[] = [
  {
    icon: 'help-circle-outline',
    title: "Besoin d'aide ?",
    text: 'Le guide de cet écran sera bientôt disponible.',
  },
];

/** The help cards of a screen, never none. */
export function getGuide(screen: string | undefined, language: Language): GuideCard[] {
  // `Object.hasOwn` keeps out names every object inherits: 'constructor' would otherwise yield a
  // function, on which `map` fails. An undefined or empty name also ends as undefined.
  const cards = screen && Object.hasOwn(GUIDES, screen) ? GUIDES[screen] : undefined;
  if (!cards) return missingGuide;
  // Builds new objects on each call, so the bilingual table stays untouched.
  return cards.map(({ icon, title, text }) => ({ icon, title: title[language], text: text[language] }));
}
