import type { Guides } from '../guideTypes';

export const balanceGuides: Guides = {
  BusinessBalance: [
    {
      icon: 'wallet-outline',
      title: { fr: 'Votre solde en ligne', en: 'Your online balance' },
      text: {
        fr: 'Ici arrive l’argent de vos ventes payées en ligne.',
        en: 'The money of your sales paid online arrives here.',
      },
    },
    {
      icon: 'list-outline',
      title: { fr: 'Chaque mouvement', en: 'Each movement' },
      text: {
        fr: 'Touchez une ligne pour voir comment son montant a été calculé.',
        en: 'Touch a line to see how its amount was worked out.',
      },
    },
    {
      icon: 'cash-outline',
      title: { fr: 'Retirer', en: 'Withdraw' },
      text: {
        fr: 'Le bouton « Retirer » envoie l’argent sur un compte Mobile Money.',
        en: 'The “Withdraw” button sends the money to a Mobile Money account.',
      },
    },
  ],
  PayoutInfo: [
    {
      icon: 'phone-portrait-outline',
      title: { fr: 'Où arrive votre argent', en: 'Where your money goes' },
      text: {
        fr: 'Vos ventes en ligne et vos commissions sont versées sur ce numéro.',
        en: 'Your online sales and commissions are paid to this number.',
      },
    },
    {
      icon: 'lock-closed-outline',
      title: { fr: 'Changer de numéro', en: 'Change the number' },
      text: {
        fr: 'Touchez « Modifier », puis confirmez avec votre mot de passe.',
        en: 'Touch “Edit”, then confirm with your password.',
      },
    },
  ],
  CoffreHistory: [
    {
      icon: 'gift-outline',
      title: { fr: 'Remboursements et pourboires', en: 'Refunds and tips' },
      text: {
        fr: 'Chaque ligne dit combien vous avez reçu, de qui et pourquoi.',
        en: 'Each line says how much you received, from whom and why.',
      },
    },
  ],
};
