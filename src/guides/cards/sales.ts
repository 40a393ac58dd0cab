import type { Guides } from '../guides';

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
        fr: 'Choisissez le jour où le client paiera le reste : sa dette est notée pour vous.',
        en: 'Choose the day the customer will pay the rest: the debt is recorded for you.',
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
} satisfies Guides;
