import type { Guides } from '../guideTypes';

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
  Dashboard: [
    {
      icon: 'cash-outline',
      title: { fr: 'Votre argent', en: 'Your money' },
      text: {
        fr: "La grande carte montre ce que vous avez encaissé aujourd'hui, cette semaine ou ce mois, puis votre solde en ligne.",
        en: 'The large card shows what you collected today, this week or this month, then your online balance.',
      },
    },
    {
      icon: 'people-outline',
      title: { fr: 'Ce qui est dû', en: 'What is owed' },
      text: {
        fr: "Touchez « Dettes » pour voir qui vous doit de l'argent, et « À rendre » pour la monnaie de vos clients.",
        en: 'Touch "Debts" to see who owes you money, and "To give back" for the change of your customers.',
      },
    },
    {
      icon: 'alert-circle-outline',
      title: { fr: 'Le stock à surveiller', en: 'Stock to watch' },
      text: {
        fr: 'En bas, les articles épuisés ou presque. Touchez-en un pour le réapprovisionner.',
        en: 'Below are the items that have run out or nearly. Touch one to restock it.',
      },
    },
  ],
  AdviceCenter: [
    {
      icon: 'bulb-outline',
      title: { fr: 'Un conseil à la fois', en: 'One piece of advice at a time' },
      text: {
        fr: "SORIMO regarde votre stock, vos dettes et votre calendrier, et montre d'abord ce qui est nouveau.",
        en: 'SORIMO looks at your stock, your debts and your calendar, and shows what is new first.',
      },
    },
    {
      icon: 'hand-left-outline',
      title: { fr: "Passez à l'action", en: 'Act on it' },
      text: {
        fr: 'Touchez le conseil : il vous mène là où vous pouvez vous en occuper. Une fois réglé, il disparaît.',
        en: 'Touch the advice: it takes you to where you can deal with it. Once settled, it disappears.',
      },
    },
  ],
  ActivityLog: [
    {
      icon: 'people-outline',
      title: { fr: 'Qui a fait quoi', en: 'Who did what' },
      text: {
        fr: 'Chaque vente, dépense ou changement de prix, avec le nom de la personne et son heure.',
        en: 'Each sale, expense or change of price, with the name of the person and the time.',
      },
    },
    {
      icon: 'eye-outline',
      title: { fr: 'À surveiller', en: 'To watch' },
      text: {
        fr: 'Les ventes annulées, les prix changés et le stock corrigé à la baisse sont réunis ici pendant 7 jours.',
        en: 'Cancelled sales, changed prices and stock corrected downwards are gathered here for 7 days.',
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
