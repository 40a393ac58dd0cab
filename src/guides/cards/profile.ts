import type { Guides } from '../guideTypes';

export const profileGuides = {
  BusinessProfile: [
    {
      icon: 'storefront-outline',
      title: { fr: 'Changer de commerce', en: 'Switch business' },
      text: {
        fr: 'Touchez un commerce de la liste pour y travailler. Tout ce que vous ouvrez ensuite est le sien.',
        en: 'Touch a business in the list to work in it. Everything you open next belongs to it.',
      },
    },
    {
      icon: 'add-circle-outline',
      title: { fr: 'Un nouveau commerce', en: 'A new business' },
      text: {
        fr: "Touchez « Créer un nouveau commerce », donnez-lui un nom, et il s'ouvre aussitôt.",
        en: 'Touch "Create a new business", give it a name, and it opens at once.',
      },
    },
  ],
  BusinessProfileEdit: [
    {
      icon: 'create-outline',
      title: { fr: 'Votre commerce tel quel', en: 'Your business as it is' },
      text: {
        fr: 'Nom, métier, numéros et adresse : vos clients les voient sur les reçus et dans la boutique.',
        en: 'Name, trade, numbers and address: customers see them on receipts and in the shop.',
      },
    },
    {
      icon: 'time-outline',
      title: { fr: 'Vos horaires', en: 'Your hours' },
      text: {
        fr: 'Choisissez un jour avec les flèches, ouvrez-le, puis déplacez le début et la fin.',
        en: 'Choose a day with the arrows, open it, then move its start and its end.',
      },
    },
  ],
  LocationPicker: [
    {
      icon: 'location-outline',
      title: { fr: "L'épingle rouge", en: 'The red pin' },
      text: {
        fr: 'Elle montre le lieu qui sera enregistré. Pour un commerce, touchez la carte pour la déplacer.',
        en: 'It shows the place that will be saved. For a business, touch the map to move it.',
      },
    },
    {
      icon: 'checkmark-circle-outline',
      title: { fr: 'Enregistrer le lieu', en: 'Save the place' },
      text: {
        fr: 'Touchez « Confirmer cette position » quand l’épingle est au bon endroit.',
        en: 'Touch "Confirm this position" when the pin is in the right place.',
      },
    },
  ],
  Settings: [
    {
      icon: 'person-outline',
      title: { fr: 'Votre compte', en: 'Your account' },
      text: {
        fr: 'Touchez « Modifier » pour changer votre nom, votre ville, votre photo ou votre numéro.',
        en: 'Touch "Edit" to change your name, your city, your photo or your number.',
      },
    },
    {
      icon: 'cloud-upload-outline',
      title: { fr: 'Envoi et déconnexion', en: 'Sending and signing out' },
      text: {
        fr: "L'état de la synchronisation dit ce qui reste à envoyer. « Se déconnecter » est tout en bas.",
        en: 'The sync status says what is still to be sent. "Sign out" is at the very bottom.',
      },
    },
  ],
  Appearance: [
    {
      icon: 'color-palette-outline',
      title: { fr: 'Trois apparences', en: 'Three looks' },
      text: {
        fr: "Touchez Clair, Nuit verte ou Économie : toute l'application change aussitôt.",
        en: 'Touch Light, Green night or Economy: the whole app changes at once.',
      },
    },
    {
      icon: 'phone-portrait-outline',
      title: { fr: 'Comme votre téléphone', en: 'Like your phone' },
      text: {
        fr: 'Activez « Suivre le réglage du téléphone » pour passer en sombre en même temps que lui.',
        en: 'Turn on "Follow the phone setting" to go dark when your phone does.',
      },
    },
  ],
  InviteEmployee: [
    {
      icon: 'people-outline',
      title: { fr: 'Votre équipe', en: 'Your team' },
      text: {
        fr: 'Chaque ligne est un employé, avec ce que son rôle lui laisse voir. Touchez-la pour ouvrir son profil.',
        en: 'Each line is an employee, with what their role lets them see. Touch it to open their profile.',
      },
    },
    {
      icon: 'person-add-outline',
      title: { fr: 'Inviter quelqu’un', en: 'Invite someone' },
      text: {
        fr: 'Entrez son numéro, choisissez son poste et ses permissions, puis envoyez l’invitation.',
        en: 'Enter their number, choose their position and permissions, then send the invitation.',
      },
    },
  ],
  PendingInvitations: [
    {
      icon: 'mail-open-outline',
      title: { fr: 'Vos invitations', en: 'Your invitations' },
      text: {
        fr: 'Touchez « Accepter » pour travailler dans un commerce. Il apparaît alors parmi vos commerces.',
        en: 'Touch "Accept" to work in a business. It then appears among your businesses.',
      },
    },
    {
      icon: 'document-text-outline',
      title: { fr: 'Votre parcours', en: 'Your work history' },
      text: {
        fr: 'Ouvrez votre CV, ou calculez le salaire qui paie vraiment vos journées.',
        en: 'Open your CV, or work out the wage that really pays for your days.',
      },
    },
  ],
  EmployeeCv: [
    {
      icon: 'ribbon-outline',
      title: { fr: 'Votre CV', en: 'Your CV' },
      text: {
        fr: 'Les commerces où vous avez travaillé et les avis reçus. Il se remplit tout seul.',
        en: 'The businesses you have worked for and the reviews you received. It fills itself.',
      },
    },
  ],
  SalaireJuste: [
    {
      icon: 'calculator-outline',
      title: { fr: 'Votre salaire juste', en: 'Your fair wage' },
      text: {
        fr: 'Entrez vos heures et ce que vous coûte une journée : le salaire qui les couvre s’affiche.',
        en: 'Enter your hours and what a day costs you: the wage that covers them is shown.',
      },
    },
  ],
} satisfies Guides;
