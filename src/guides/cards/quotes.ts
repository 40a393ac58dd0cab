import type { Guides } from '../guideTypes';

export const quotesGuides: Guides = {
  Quotes: [
    {
      icon: 'document-text-outline',
      title: { fr: 'Vos devis', en: 'Your quotes' },
      text: {
        fr: 'Tous les devis que vous avez faits, le plus récent en haut. Touchez-en un pour le voir.',
        en: 'All the quotes that you have made, the newest first. Touch one to see it.',
      },
    },
    {
      icon: 'add-circle-outline',
      title: { fr: 'En faire un nouveau', en: 'Make a new one' },
      text: {
        fr: 'Touchez « Nouveau devis » et choisissez ce que vous proposez au client.',
        en: 'Touch "New quote" and choose what you offer to the customer.',
      },
    },
  ],
  QuoteForm: [
    {
      icon: 'list-outline',
      title: { fr: 'Choisissez les prestations', en: 'Choose the items' },
      text: {
        fr: 'Cherchez un article, touchez-le, puis ajustez la quantité et la remise.',
        en: 'Search for an article, touch it, then set the quantity and the discount.',
      },
    },
    {
      icon: 'person-outline',
      title: { fr: 'Pour quel client ?', en: 'For which customer?' },
      text: {
        fr: 'Écrivez son nom et son numéro, puis touchez « Créer le devis » : il est prêt.',
        en: 'Enter the name and the number, then touch "Create the quote": it is ready.',
      },
    },
  ],
  QuoteDetail: [
    {
      icon: 'trending-up-outline',
      title: { fr: 'Des prix à jour', en: 'Prices up to date' },
      text: {
        fr: 'Tant que le devis est en cours, ses prix suivent votre catalogue et vos fournisseurs.',
        en: 'As long as the quote is open, its prices follow your catalogue and your suppliers.',
      },
    },
    {
      icon: 'send-outline',
      title: { fr: 'Envoyez-le', en: 'Send it' },
      text: {
        fr: 'Touchez « Envoyer » ou « Partager (PDF) » pour le donner à votre client.',
        en: 'Touch "Send" or "Share (PDF)" to give it to your customer.',
      },
    },
  ],
};
