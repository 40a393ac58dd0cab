import type { Guides } from '../guides';

export const offersGuides = {
  Charte: [
    {
      icon: 'leaf-outline',
      title: { fr: 'Les règles du Réseau', en: 'The rules of the network' },
      text: {
        fr: 'La Charte dit ce qui est refusé, ce qui est surveillé et ce qui est encouragé.',
        en: 'The charter says what is refused, what is watched and what is encouraged.',
      },
    },
    {
      icon: 'list-outline',
      title: { fr: 'Famille par famille', en: 'Family by family' },
      text: {
        fr: 'Touchez une famille de produits pour voir ce qui vous concerne, et par quoi le remplacer.',
        en: 'Touch a family of products to see what concerns you, and what to sell instead.',
      },
    },
  ],
} satisfies Guides;
