import type { Texts } from '../textTypes';

export const businessMapTexts = {
  'decouverteCarte.title': { fr: 'Carte SORIMO', en: 'SORIMO map' },
  'decouverteCarte.subtitle': {
    fr: '{count} commerce(s) dans cette zone — touchez une épingle',
    en: '{count} business(es) in this area — touch a pin',
  },
  'decouverteCarte.searchPlaceholder': { fr: 'Chercher un commerce...', en: 'Search for a business...' },
  'decouverteCarte.legendCertified': { fr: 'Certifié', en: 'Certified' },
  'decouverteCarte.legendActive': { fr: 'Actif', en: 'Active' },
  'decouverteCarte.legendInactive': { fr: 'Boutique inactive', en: 'Inactive shop' },
  'decouverteCarte.group': { fr: '{count} commerces', en: '{count} businesses' },
  'decouverteCarte.viewBoutique': { fr: 'Voir la Boutique', en: 'View the shop' },
  'decouverteCarte.guideMe': { fr: 'Itinéraire', en: 'Directions' },
  'decouverteCarte.close': { fr: 'Fermer', en: 'Close' },
} satisfies Texts;
