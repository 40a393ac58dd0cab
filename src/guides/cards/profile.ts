import type { Guides } from '../guides';

export const profileGuides = {
  BusinessProfile: [
    {
      icon: 'storefront-outline',
      title: { fr: 'Changer de commerce', en: 'Switch business' },
      text: {
        fr: 'Touchez un commerce de la liste pour y travailler. Tout ce que vous ouvrez ensuite est le sien.',
        en: 'Touch a business in the list to work in it. Everything you open next belongs to it.',
      },
    },
    {
      icon: 'add-circle-outline',
      title: { fr: 'Un nouveau commerce', en: 'A new business' },
      text: {
        fr: "Touchez « Créer un nouveau commerce », donnez-lui un nom, et il s'ouvre aussitôt.",
        en: 'Touch "Create a new business", give it a name, and it opens at once.',
      },
    },
  ],
} satisfies Guides;
