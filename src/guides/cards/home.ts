import type { Guides } from '../guides';

export const homeGuides = {
  Accueil: [
    {
      icon: 'cart-outline',
      title: { fr: 'Vendre', en: 'Sell' },
      text: {
        fr: 'Touchez le grand bouton vert « Vendre » pour commencer une vente.',
        en: 'Touch the big green "Sell" button to start a sale.',
      },
    },
    {
      icon: 'search-outline',
      title: { fr: 'Un article, une vente', en: 'One item, one sale' },
      text: {
        fr: 'Cherchez un article et touchez-le : la vente commence avec lui.',
        en: 'Search for an item and touch it: the sale starts with it.',
      },
    },
    {
      icon: 'storefront-outline',
      title: { fr: 'Vos commerces', en: 'Your businesses' },
      text: {
        fr: 'Touchez le nom de votre commerce pour passer à un autre ou en créer un.',
        en: 'Touch the name of your business to switch to another one or create one.',
      },
    },
  ],
  More: [
    {
      icon: 'apps-outline',
      title: { fr: 'Tout le reste', en: 'Everything else' },
      text: {
        fr: 'Ici se trouvent les autres écrans de votre commerce : ventes, dettes, catalogue, stock.',
        en: 'Here are the other screens of your business: sales, debts, catalogue, stock.',
      },
    },
    {
      icon: 'finger-print-outline',
      title: { fr: 'Ouvrir un écran', en: 'Open a screen' },
      text: {
        fr: "Touchez une ligne pour l'ouvrir. Vous ne voyez que ce que votre rôle permet.",
        en: 'Touch a line to open it. You only see what your role allows.',
      },
    },
  ],
} satisfies Guides;
