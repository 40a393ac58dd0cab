import type { Texts } from '../texts';

/** The online shop and its orders: `boutique`, `boutiqueManage`. */
export const shopTexts = {
  'boutique.allCategories': { fr: 'Tout', en: 'All' },
  'boutique.newCategoryPlaceholder': { fr: 'Nouvelle catégorie', en: 'New category' },
  'boutiqueManage.categoryLabel': { fr: 'Catégorie', en: 'Category' },
  'boutiqueManage.title': { fr: 'Mon espace', en: 'My space' },
  'boutique.downloadQuote': { fr: 'Télécharger le devis', en: 'Download the quote' },
  'boutique.title': { fr: 'Boutique', en: 'Shop' },
  'reviews.showMore': { fr: 'Voir {count} avis de plus', en: 'Show {count} more reviews' },
  'shopHours.hours': { fr: 'Horaires', en: 'Hours' },
  'shopHours.days': { fr: 'Jours', en: 'Days' },
  'shopHours.closed': { fr: 'Fermé ce jour', en: 'Closed this day' },
} satisfies Texts;
