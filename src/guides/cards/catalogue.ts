import type { Guides } from '../guides';

export const catalogueGuides = {
  Catalogue: [
    {
      icon: 'cube-outline',
      title: { fr: 'Vos articles', en: 'Your items' },
      text: {
        fr: "Tous vos produits et services, avec leurs ventes et leur stock. Touchez-en un pour l'ouvrir.",
        en: 'All your products and services, with their sales and stock. Touch one to open it.',
      },
    },
    {
      icon: 'search-outline',
      title: { fr: 'Retrouver un article', en: 'Find an item' },
      text: {
        fr: 'Écrivez les premières lettres de son nom, ou touchez un filtre.',
        en: 'Type the first letters of its name, or touch a filter.',
      },
    },
    {
      icon: 'add-circle-outline',
      title: { fr: 'Ajouter un article', en: 'Add an item' },
      text: {
        fr: 'Touchez le bouton du bas, donnez un nom et un prix, puis enregistrez.',
        en: 'Touch the button at the bottom, give a name and a price, then save.',
      },
    },
  ],
  Stock: [
    {
      icon: 'layers-outline',
      title: { fr: 'Ce qui vous reste', en: 'What you have left' },
      text: {
        fr: "Chaque produit suivi montre sa quantité : en vert tout va bien, en rouge il n'y en a plus.",
        en: 'Each tracked product shows its quantity: green is fine, red means none left.',
      },
    },
    {
      icon: 'add-circle-outline',
      title: { fr: 'Suivre un produit', en: 'Track a product' },
      text: {
        fr: 'Touchez « Intégrer un produit au stock » en bas de la liste, puis choisissez le produit.',
        en: 'Touch "Add a product to the stock list" at the end, then choose it.',
      },
    },
  ],
  StockCard: [
    {
      icon: 'clipboard-outline',
      title: { fr: 'Le stock du produit', en: "The product's stock" },
      text: {
        fr: "Si le compte est faux, touchez « Ajuster le stock ». Chaque mouvement reste dans l'historique.",
        en: 'If the count is wrong, touch "Adjust stock". Every movement stays in the history.',
      },
    },
  ],
} satisfies Guides;
