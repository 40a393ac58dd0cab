import type { Guides } from '../guideTypes';

export const kingdomGuides = {
  Royaume: [
    {
      icon: 'ribbon-outline',
      title: { fr: 'Votre Royaume', en: 'Your Kingdom' },
      text: {
        fr: 'Ici, vous suivez les personnes et les commerces que vous avez parrainés.',
        en: 'Here you follow the people and businesses that you have sponsored.',
      },
    },
    {
      icon: 'notifications-outline',
      title: { fr: 'À suivre', en: 'To follow' },
      text: {
        fr: 'Une alerte signale un commerce qui ralentit. Touchez « Voir le commerce » pour agir.',
        en: 'An alert tells you when a business slows down. Tap "View business" to act.',
      },
    },
    {
      icon: 'cash-outline',
      title: { fr: 'Vos commissions', en: 'Your commissions' },
      text: {
        fr: 'La carte dorée « Reçu par moi » ouvre le détail de vos gains.',
        en: 'The gold card "Received by me" opens the details of what you earned.',
      },
    },
    {
      icon: 'compass-outline',
      title: { fr: 'Explorer', en: 'Explore' },
      text: {
        fr: 'En bas, ouvrez votre arbre, vos commerces, le journal ou le réseau.',
        en: 'At the bottom, open your tree, your businesses, the log or the network.',
      },
    },
  ],
  RoyaumeMesCommerces: [
    {
      icon: 'storefront-outline',
      title: { fr: 'Vos commerces', en: 'Your businesses' },
      text: {
        fr: 'Voici les commerces de votre Royaume, avec leurs ventes.',
        en: 'These are the businesses of your Kingdom, with their sales.',
      },
    },
    {
      icon: 'filter-outline',
      title: { fr: 'Trier', en: 'Sort' },
      text: {
        fr: 'Touchez « À suivre » pour voir les commerces qui ralentissent ou ne vendent plus.',
        en: 'Tap "To follow" to see the businesses that slow down or no longer sell.',
      },
    },
    {
      icon: 'open-outline',
      title: { fr: 'Voir la fiche', en: 'See the page' },
      text: {
        fr: 'Touchez un commerce pour voir sa fiche, lui écrire ou gérer son parrainage.',
        en: 'Tap a business to see its page, write to it or manage its sponsorship.',
      },
    },
  ],
  RoyaumeBusinessProfile: [
    {
      icon: 'trending-up-outline',
      title: { fr: 'Son activité', en: 'Its activity' },
      text: {
        fr: 'Comparez ses ventes des 30 derniers jours avec celles des 30 jours précédents.',
        en: 'Compare its sales of the last 30 days with those of the 30 days before.',
      },
    },
    {
      icon: 'chatbubble-outline',
      title: { fr: 'Contacter', en: 'Contact' },
      text: {
        fr: 'Touchez « Contacter » pour écrire au propriétaire. La conversation s’ouvre ensuite.',
        en: 'Tap "Contact" to write to the owner. The conversation opens next.',
      },
    },
    {
      icon: 'git-network-outline',
      title: { fr: 'Le parrainage', en: 'The sponsorship' },
      text: {
        fr: '« Gérer le parrainage » permet d’y mettre fin. Ce que vous avez gagné reste à vous.',
        en: '"Manage sponsorship" lets you end it. What you have earned stays yours.',
      },
    },
  ],
  MonPedigree: [
    {
      icon: 'git-network-outline',
      title: { fr: 'Votre arbre', en: 'Your tree' },
      text: {
        fr: 'Vous êtes en haut. Dessous, vos filleuls, puis les leurs. Faites glisser pour vous déplacer.',
        en: 'You are at the top. Below are your referrals, then theirs. Drag to move around.',
      },
    },
    {
      icon: 'finger-print-outline',
      title: { fr: 'Voir le détail', en: 'See details' },
      text: {
        fr: 'Touchez une personne ou un commerce pour voir son résumé et ouvrir sa fiche.',
        en: 'Tap a person or a business to see its summary and open its page.',
      },
    },
    {
      icon: 'share-social-outline',
      title: { fr: 'Inviter', en: 'Invite' },
      text: {
        fr: 'Envoyez votre code de parrainage avec le bouton Inviter ou Message.',
        en: 'Send your referral code with the Invite or Message button.',
      },
    },
  ],
  AchatsReseau: [
    {
      icon: 'cart-outline',
      title: { fr: 'Les achats du réseau', en: 'Network purchases' },
      text: {
        fr: 'Voici les achats de votre Royaume qui vous ont rapporté une commission.',
        en: 'These are the purchases of your Kingdom that earned you a commission.',
      },
    },
    {
      icon: 'cash-outline',
      title: { fr: 'Votre part', en: 'Your share' },
      text: {
        fr: 'Le montant en vert est arrivé dans votre porte-monnaie.',
        en: 'The amount in green has arrived in your wallet.',
      },
    },
  ],
  MesCommissions: [
    {
      icon: 'cash-outline',
      title: { fr: 'Ce que vous avez reçu', en: 'What you received' },
      text: {
        fr: 'Le total de vos commissions et remboursements, déjà dans votre porte-monnaie.',
        en: 'The total of your commissions and refunds, already in your wallet.',
      },
    },
    {
      icon: 'list-outline',
      title: { fr: 'D’où vient l’argent', en: 'Where it comes from' },
      text: {
        fr: 'Touchez une ligne pour voir les achats ou les programmes.',
        en: 'Tap a row to see the purchases or the programs.',
      },
    },
    {
      icon: 'wallet-outline',
      title: { fr: 'Le retirer', en: 'Withdraw it' },
      text: {
        fr: 'Touchez « Voir dans Mon porte-monnaie » pour l’utiliser ou le retirer.',
        en: 'Tap "See in My wallet" to use it or withdraw it.',
      },
    },
  ],
} satisfies Guides;
