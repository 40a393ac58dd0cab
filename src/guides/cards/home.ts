import type { Guides } from '../guides';

export const homeGuides = {
  Accueil: [
    {
      icon: 'cart-outline',
      title: { fr: 'Vendre', en: 'Sell' },
      text: {
        fr: 'Touchez le grand bouton vert pour enregistrer une vente.',
        en: 'Touch the big green button to record a sale.',
      },
    },
    {
      icon: 'bulb-outline',
      title: { fr: 'Vos conseils', en: 'Your advice' },
      text: {
        fr: 'Les cartes de conseil vous signalent ce qui demande votre attention. Touchez une carte pour agir.',
        en: 'Advice cards tell you what needs your attention. Touch a card to act on it.',
      },
    },
    {
      icon: 'menu-outline',
      title: { fr: 'Le menu', en: 'The menu' },
      text: {
        fr: 'Touchez le bouton en haut à gauche pour ouvrir vos paramètres et votre journal.',
        en: 'Touch the button at the top left to open your settings and your log.',
      },
    },
  ],
} satisfies Guides;
