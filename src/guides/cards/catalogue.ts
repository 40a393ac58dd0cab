import type { Guides } from '../guideTypes';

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
  ExpenseHistory: [
    {
      icon: 'cash-outline',
      title: { fr: "L'argent qui sort", en: 'Money going out' },
      text: {
        fr: 'Chaque achat payé à un fournisseur du réseau apparaît ici tout seul.',
        en: 'Each purchase paid to a supplier of the network appears here by itself.',
      },
    },
    {
      icon: 'search-outline',
      title: { fr: 'Retrouver une dépense', en: 'Find an expense' },
      text: {
        fr: 'Cherchez un mot, choisissez une période ou une catégorie. Le total suit ce qui est affiché.',
        en: 'Search for a word, choose a period or a category. The total follows what is shown.',
      },
    },
    {
      icon: 'pricetag-outline',
      title: { fr: 'Ranger par catégorie', en: 'File under a category' },
      text: {
        fr: 'Touchez la catégorie sous une dépense pour en choisir une autre ou en ajouter une.',
        en: 'Touch the category under an expense to choose another one or to add one.',
      },
    },
  ],
  ExpenseDetail: [
    {
      icon: 'receipt-outline',
      title: { fr: 'Une dépense en détail', en: 'An expense in detail' },
      text: {
        fr: 'Vous voyez ici ce qui a été payé, quand, et à quel fournisseur.',
        en: 'Here you see what was paid, when, and to which supplier.',
      },
    },
    {
      icon: 'chatbubbles-outline',
      title: { fr: 'Revenir à la commande', en: 'Back to the order' },
      text: {
        fr: 'Touchez « Voir la commande » pour ouvrir la conversation avec le fournisseur.',
        en: 'Touch "See the order" to open the conversation with the supplier.',
      },
    },
  ],
  ArticleBatch: [
    {
      icon: 'calculator-outline',
      title: { fr: 'Votre vrai coût', en: 'Your real cost' },
      text: {
        fr: "Écrivez combien d'unités vos achats ont données, puis touchez « Découvrir mon vrai coût ».",
        en: 'Enter how many units your purchases gave, then touch "Discover my real cost".',
      },
    },
    {
      icon: 'pricetag-outline',
      title: { fr: 'Le prix juste', en: 'The fair price' },
      text: {
        fr: 'Si votre prix est trop bas, touchez « Fixer ce nouveau prix » : il change partout.',
        en: 'If your price is too low, touch "Set this new price": it changes everywhere.',
      },
    },
  ],
  ReapproEntry: [
    {
      icon: 'search-outline',
      title: { fr: 'Cherchez', en: 'Search' },
      text: {
        fr: "Écrivez le nom d'un fournisseur ou d'un article pour trouver qui le vend près de vous.",
        en: 'Enter the name of a supplier or an article to find who sells it near you.',
      },
    },
    {
      icon: 'swap-horizontal-outline',
      title: { fr: 'Comparez', en: 'Compare' },
      text: {
        fr: 'Faites glisser les cartes pour comparer les prix. Touchez celle de devant pour commander.',
        en: 'Swipe the cards to compare prices. Touch the one in front to order.',
      },
    },
    {
      icon: 'link-outline',
      title: { fr: 'Liez', en: 'Link' },
      text: {
        fr: 'Ouvrez une boutique trouvée et choisissez son article : ce fournisseur reste lié au vôtre.',
        en: 'Open a shop that you found and choose its article: this supplier stays linked to yours.',
      },
    },
  ],
} satisfies Guides;
