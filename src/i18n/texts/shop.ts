import type { Texts } from '../texts';

/** The online shop and its orders: `boutique`, `boutiqueManage`. */
export const shopTexts = {
  'boutique.allCategories': { fr: 'Tout', en: 'All' },
  'boutique.newCategoryPlaceholder': { fr: 'Nouvelle catégorie', en: 'New category' },
  'boutiqueManage.categoryLabel': { fr: 'Catégorie', en: 'Category' },
  'boutiqueManage.title': { fr: 'Mon espace', en: 'My space' },
  'boutique.downloadQuote': { fr: 'Télécharger le devis', en: 'Download the quote' },
  'boutique.title': { fr: 'Boutique', en: 'Shop' },
} satisfies Texts;
