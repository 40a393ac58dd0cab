import type { Guides } from '../guideTypes';

export const salesGuides = {
  Payment: [
    {
      icon: 'cash-outline',
      title: { fr: 'Ce que le client a donné', en: 'What the customer gave' },
      text: {
        fr: 'Écrivez le montant reçu, choisissez le moyen de paiement, puis touchez « Encaisser ».',
        en: 'Enter the amount received, choose the payment method, then touch "Collect".',
      },
    },
    {
      icon: 'calendar-outline',
      title: { fr: "S'il manque de l'argent", en: 'If money is missing' },
      text: {
        fr: 'Le client doit payer une partie maintenant. Choisissez le jour où il paiera le reste : sa dette est notée pour vous.',
        en: 'The customer has to pay a part now. Choose the day they will pay the rest: the debt is recorded for you.',
      },
    },
  ],
  CustomerId: [
    {
      icon: 'person-outline',
      title: { fr: 'Qui est le client ?', en: 'Who is the customer?' },
      text: {
        fr: "Cherchez son nom ou son numéro et touchez-le. S'il est nouveau, ajoutez-le.",
        en: 'Search for the name or number and touch it. If the customer is new, add them.',
      },
    },
  ],
  Receipt: [
    {
      icon: 'receipt-outline',
      title: { fr: 'Le reçu', en: 'The receipt' },
      text: {
        fr: 'La vente est enregistrée. Partagez le reçu avec le client, ou commencez une nouvelle vente.',
        en: 'The sale is recorded. Share the receipt with the customer, or start a new sale.',
      },
    },
  ],
  Clients: [
    {
      icon: 'people-outline',
      title: { fr: 'Vos clients', en: 'Your customers' },
      text: {
        fr: "Chaque client avec ses achats, ce qu'il doit et ce que vous lui devez. Touchez-en un pour l'ouvrir.",
        en: 'Each customer with their purchases, what they owe and what you owe them. Touch one to open it.',
      },
    },
    {
      icon: 'filter-outline',
      title: { fr: 'Qui doit quoi', en: 'Who owes what' },
      text: {
        fr: 'Touchez « Avec dette » ou « Monnaie à rendre » pour ne voir que ceux-là.',
        en: 'Touch "In debt" or "Change due" to see only those.',
      },
    },
    {
      icon: 'search-outline',
      title: { fr: 'Retrouver un client', en: 'Find a customer' },
      text: {
        fr: 'Écrivez une partie de son nom ou de son numéro.',
        en: 'Type part of the name or of the number.',
      },
    },
    {
      icon: 'person-add-outline',
      title: { fr: 'Ajouter un client', en: 'Add a customer' },
      text: {
        fr: "Touchez le bouton du bas et donnez un nom. Avec un numéro, vous pourrez l'appeler d'ici.",
        en: 'Touch the button at the bottom and give a name. With a number, you can call from here.',
      },
    },
  ],
  ClientDetail: [
    {
      icon: 'person-outline',
      title: { fr: 'Un client', en: 'One customer' },
      text: {
        fr: "Ses achats, ses dettes et la monnaie à lui rendre. Touchez une ligne pour l'ouvrir, encaisser ou rendre.",
        en: 'Purchases, debts and change due. Touch a line to open it, collect or give back.',
      },
    },
    {
      icon: 'call-outline',
      title: { fr: "L'appeler", en: 'Call them' },
      text: {
        fr: 'Touchez « Appeler ». « Infos » sert à corriger le nom ou le numéro.',
        en: 'Touch "Call". "Details" is for correcting the name or number.',
      },
    },
  ],
  ClientNotes: [
    {
      icon: 'create-outline',
      title: { fr: "Ce qu'il faut retenir", en: 'What to remember' },
      text: {
        fr: 'Notez ses goûts, ses mesures ou ses habitudes de paiement. Touchez une note pour la changer.',
        en: 'Note tastes, sizes or payment habits. Touch a note to change it.',
      },
    },
    {
      icon: 'trash-outline',
      title: { fr: 'Supprimer une note', en: 'Delete a note' },
      text: {
        fr: 'Gardez le doigt sur la note, puis confirmez.',
        en: 'Keep your finger on the note, then confirm.',
      },
    },
  ],
  Debts: [
    {
      icon: 'cash-outline',
      title: { fr: "Ce qu'on vous doit", en: 'What you are owed' },
      text: {
        fr: "Les dettes en attente, la plus ancienne d'abord. Touchez-en une pour encaisser ou appeler le client.",
        en: 'Open debts, the oldest first. Touch one to collect it or call the customer.',
      },
    },
    {
      icon: 'search-outline',
      title: { fr: 'Retrouver une dette', en: 'Find a debt' },
      text: {
        fr: "Cherchez le client, son téléphone ou l'article vendu.",
        en: 'Search for the customer, the phone number or the item sold.',
      },
    },
  ],
  DebtDetail: [
    {
      icon: 'cash-outline',
      title: { fr: 'Encaisser un versement', en: 'Collect a payment' },
      text: {
        fr: 'Écrivez ce que le client vous donne, touchez « Encaisser », vérifiez, puis confirmez.',
        en: 'Enter what the customer gives you, touch "Collect", check, then confirm.',
      },
    },
    {
      icon: 'calendar-outline',
      title: { fr: 'Déplacer la date', en: 'Move the date' },
      text: {
        fr: 'Touchez la date de recouvrement pour en choisir une autre.',
        en: 'Touch the collection date to choose another.',
      },
    },
  ],
  ChangeDueDetail: [
    {
      icon: 'swap-horizontal-outline',
      title: { fr: 'Rendre la monnaie', en: 'Return the change' },
      text: {
        fr: 'Écrivez ce que vous rendez maintenant, puis confirmez. Le reste sera rendu plus tard.',
        en: 'Enter what you give back now, then confirm. The rest can be returned later.',
      },
    },
    {
      icon: 'wallet-outline',
      title: { fr: 'Sans espèces', en: 'Without cash' },
      text: {
        fr: 'Si le client a un compte SORIMO, vous pouvez payer dans son portefeuille.',
        en: 'If the customer has a SORIMO account, you can pay into their wallet.',
      },
    },
  ],
  SalesHistory: [
    {
      icon: 'time-outline',
      title: { fr: 'Toutes vos ventes', en: 'All your sales' },
      text: {
        fr: "La plus récente d'abord. Touchez une vente pour revoir ses reçus ou l'annuler.",
        en: 'The latest first. Touch a sale to see its receipts again or cancel it.',
      },
    },
    {
      icon: 'search-outline',
      title: { fr: 'Retrouver une vente', en: 'Find a sale' },
      text: {
        fr: 'Cherchez le numéro de la vente ou le nom du client.',
        en: "Search for the sale number or the customer's name.",
      },
    },
  ],
  SaleDetail: [
    {
      icon: 'receipt-outline',
      title: { fr: 'Une vente et ses reçus', en: 'A sale and its receipts' },
      text: {
        fr: "Envoyez à nouveau chaque reçu, ou annulez la vente : le stock revient et l'argent reçu est inversé.",
        en: 'Send each receipt again, or cancel the sale: the stock comes back and the money received is reversed.',
      },
    },
  ],
} satisfies Guides;
