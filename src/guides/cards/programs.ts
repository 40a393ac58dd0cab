import type { Guides } from '../guideTypes';

export const programGuides: Guides = {
  CommissionProgramManage: [
    {
      icon: 'people-outline',
      title: { fr: 'Récompensez qui vous aide', en: 'Reward who helps you' },
      text: {
        fr: 'Créez un programme : ses membres gagnent une part des ventes qu’ils amènent.',
        en: 'Create a program: its members earn a part of the sales that they bring.',
      },
    },
    {
      icon: 'person-add-outline',
      title: { fr: 'Invitez', en: 'Invite' },
      text: {
        fr: 'Touchez un programme pour inviter une personne ou un commerce.',
        en: 'Touch a program to invite a person or a business.',
      },
    },
  ],
  MesProgrammes: [
    {
      icon: 'gift-outline',
      title: { fr: 'Vos partenaires', en: 'Your partners' },
      text: {
        fr: 'Ces commerces vous paient une part des ventes que vous leur amenez.',
        en: 'These businesses pay you a part of the sales that you bring them.',
      },
    },
    {
      icon: 'share-outline',
      title: { fr: 'Recommandez', en: 'Recommend' },
      text: {
        fr: 'Touchez un commerce, remplissez un panier et envoyez son lien.',
        en: 'Touch a business, fill a cart and send its link.',
      },
    },
  ],
};
