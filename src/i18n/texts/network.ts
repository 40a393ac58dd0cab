import type { Texts } from '.';

export const networkTexts = {
  'reseau.filterOpenNow': { fr: 'Ouvert maintenant', en: 'Open now' },
  'reseau.filterInStock': { fr: 'En stock', en: 'In stock' },
  'reseau.sortRelevance': { fr: 'Pertinence', en: 'Relevance' },
  'reseau.sortDistance': { fr: 'Distance', en: 'Distance' },
  'reseau.sortRating': { fr: 'Note', en: 'Rating' },
  'reseau.sortRecent': { fr: 'Récent', en: 'Recent' },
  'reseau.radiusDefault': { fr: 'Par défaut', en: 'Default' },
  'reseau.countryAuto': { fr: 'Automatique', en: 'Automatic' },
  'reseau.categoryAll': { fr: 'Toutes catégories', en: 'All categories' },
  'reseau.noResultsFilter': { fr: 'Rien ne correspond à ces filtres.', en: 'Nothing matches these filters.' },
  'reseau.clearFiltersButton': { fr: 'Retirer les filtres', en: 'Remove the filters' },
} satisfies Texts;
