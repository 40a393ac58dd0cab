import type { Texts } from '../textTypes';

/** Tab bar, side drawer, the More screen and the loss of access to a business: `nav`, `drawer`, `more`, `team.ejected…`. */
export const shellTexts = {
  'nav.accueil': { fr: 'Accueil', en: 'Home' },
  'nav.dashboard': { fr: 'Chiffres', en: 'Figures' },
  'nav.messages': { fr: 'Messages', en: 'Messages' },
  'nav.clients': { fr: 'Clients', en: 'Clients' },
  'nav.more': { fr: 'Plus', en: 'More' },
  'nav.unread': { fr: '{tab}, non lus', en: '{tab}, unread' },

  'more.title': { fr: 'Plus', en: 'More' },
  'more.sectionSalesFinance': { fr: 'Ventes & Finances', en: 'Sales & Finance' },
  'more.itemSalesLabel': { fr: 'Ventes', en: 'Sales' },
  'more.itemQuotesLabel': { fr: 'Devis', en: 'Quotes' },
  'more.itemDebtsLabel': { fr: 'Dettes clients', en: 'Customer debts' },
  'more.itemExpenseHistoryLabel': { fr: 'Dépenses', en: 'Expenses' },
  'more.sectionCatalogue': { fr: 'Catalogue', en: 'Catalogue' },
  'more.itemCatalogueLabel': { fr: 'Catalogue', en: 'Catalog' },
  'more.itemStockLabel': { fr: 'Stock', en: 'Stock' },
  'more.sectionHelp': { fr: 'Aide', en: 'Help' },
  'more.itemAdviceLabel': { fr: 'Conseils SORIMO', en: 'SORIMO Tips' },
  'more.itemAdviceDescription': {
    fr: 'Observations et recommandations pour votre commerce',
    en: 'Observations and recommendations for your business',
  },
  'more.itemRoyaumeLabel': { fr: 'Mon Royaume', en: 'My Kingdom' },
  'more.itemActivityLogLabel': { fr: "Journal d'activité", en: 'Activity log' },
  'more.itemSettingsLabel': { fr: 'Paramètres', en: 'Settings' },
  'drawer.version': { fr: 'version {version}', en: 'version {version}' },

  'session.endedTitle': { fr: 'Session terminée', en: 'Signed out' },
  'session.endedBody': {
    fr: "Un nouveau mot de passe a été choisi sur un autre téléphone. Reconnectez-vous : ce qui n'est pas encore envoyé reste ici et partira ensuite.",
    en: 'A new password was chosen on another phone. Sign in again: what has not been sent yet stays here and leaves afterwards.',
  },
  'team.ejectedTitle': { fr: 'Accès retiré', en: 'Access removed' },
  'team.ejectedBody': {
    fr: "Vous n'avez plus accès à {businessName}. Un responsable de ce commerce a retiré votre accès.",
    en: 'You no longer have access to {businessName}. A manager of this business removed your access.',
  },
  'team.ejectedUnsent': {
    fr: "L'application envoie encore ce que vous avez enregistré avant. Ce qui est refusé reste sur ce téléphone.",
    en: 'The app still sends what you recorded before. What is refused stays on this phone.',
  },
} satisfies Texts;
