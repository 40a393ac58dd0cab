import type { Guides } from '../guideTypes';

const check = {
  icon: 'eye-outline' as const,
  title: { fr: 'Vérifier', en: 'Check' },
  text: {
    fr: 'Relisez bien avant de publier. Touchez ensuite le bouton en bas.',
    en: 'Read it again before publishing. Then tap the button at the bottom.',
  },
};

/** The two cards of a form: what it publishes, then to read it again. */
const publishing = (fr: string, en: string) => [
  {
    icon: 'create-outline' as const,
    title: { fr: `Publier ${fr}`, en: `Publish ${en}` },
    text: {
      fr: 'Remplissez les cases : titre, dates, prix. Les clients verront ceci.',
      en: 'Fill in the boxes: title, dates, price. Customers will see this.',
    },
  },
  check,
];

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
  OpportunityTypeSelect: [
    {
      icon: 'help-circle-outline',
      title: { fr: 'Quel type d’offre ?', en: 'Which kind of offer?' },
      text: {
        fr: 'Choisissez ce que vous voulez proposer : un rendez-vous, un événement, une promotion, une vente spéciale…',
        en: 'Choose what you want to offer: an appointment, an event, a promotion, a special sale…',
      },
    },
  ],
  ReferenceEvent: publishing('un événement', 'an event'),
  ReferencePromotion: publishing('une promotion', 'a promotion'),
  ReferenceSpecialSale: publishing('une vente spéciale', 'a special sale'),
  ReferenceAppointment: publishing('un rendez-vous', 'an appointment'),
  ReferenceOpportunity: publishing('une opportunité', 'an opportunity'),
  ReferenceOther: publishing('une autre offre', 'another offer'),
  OpportunityPreview: [
    {
      icon: 'eye-outline',
      title: { fr: 'Ce que verront les clients', en: 'What customers will see' },
      text: {
        fr: 'Voici votre offre telle que les clients la verront dans Découvrir.',
        en: 'This is your offer as customers will see it in Discover.',
      },
    },
    {
      icon: 'checkmark-circle-outline',
      title: { fr: 'Publier ou corriger', en: 'Publish or correct' },
      text: {
        fr: 'Touchez « Référencer » pour publier, ou « Modifier » pour corriger.',
        en: 'Tap "Publish" to publish, or "Edit" to correct.',
      },
    },
  ],
  OpportunityDetail: [
    {
      icon: 'pricetag-outline',
      title: { fr: "L'offre en détail", en: 'The offer in detail' },
      text: {
        fr: 'Voyez ce que propose ce commerce, jusqu’à quand et à quel prix.',
        en: 'See what this business offers, until when and at what price.',
      },
    },
    {
      icon: 'chatbubble-outline',
      title: { fr: 'Répondre', en: 'Answer' },
      text: {
        fr: 'Commandez un article, demandez un rendez-vous ou écrivez au commerce.',
        en: 'Order an item, ask for an appointment or write to the business.',
      },
    },
  ],
  OpportunityHistory: [
    {
      icon: 'list-outline',
      title: { fr: 'Vos offres', en: 'Your offers' },
      text: {
        fr: 'Les offres en cours sont en haut, les offres terminées en bas.',
        en: 'Running offers are at the top, past ones below.',
      },
    },
    {
      icon: 'create-outline',
      title: { fr: 'Corriger ou retirer', en: 'Correct or withdraw' },
      text: {
        fr: '« Modifier » change le titre ou le prix. « Supprimer » retire l’offre de Découvrir.',
        en: '"Edit" changes the title or the price. "Delete" takes the offer out of Discover.',
      },
    },
  ],
  Certification: [
    {
      icon: 'shield-checkmark-outline',
      title: { fr: 'Un commerce vérifié', en: 'A verified business' },
      text: {
        fr: 'Un commerce vérifié porte un badge, et ses offres apparaissent dans Découvrir.',
        en: 'A verified business carries a badge, and its offers appear in Discover.',
      },
    },
    {
      icon: 'list-outline',
      title: { fr: 'Votre profil', en: 'Your profile' },
      text: {
        fr: 'Complétez les lignes en rouge dans votre profil et celui du commerce.',
        en: 'Fill in the red lines in your profile and that of the business.',
      },
    },
    {
      icon: 'leaf-outline',
      title: { fr: 'La Charte', en: 'The Charter' },
      text: {
        fr: 'Lisez la Charte, cochez la case, puis envoyez votre demande. C’est gratuit.',
        en: 'Read the Charter, tick the box, then send your request. It is free.',
      },
    },
  ],
} satisfies Guides;
