import type { Guides } from '../guides';

export const networkGuides: Guides = {
  Messagerie: [
    {
      icon: 'chatbubbles-outline',
      title: { fr: 'Vos discussions', en: 'Your chats' },
      text: {
        fr: 'Touchez une discussion pour la lire et répondre. Un point orange signale un nouveau message.',
        en: 'Touch a chat to read it and answer. An orange dot marks a new message.',
      },
    },
    {
      icon: 'add-outline',
      title: { fr: 'Écrire à quelqu’un', en: 'Write to somebody' },
      text: {
        fr: 'Touchez « + » pour trouver vos contacts qui utilisent SORIMO et leur écrire.',
        en: 'Touch "+" to find your contacts who use SORIMO and write to them.',
      },
    },
  ],
  ContactsSorimo: [
    {
      icon: 'people-outline',
      title: { fr: 'Retrouver vos amis', en: 'Find your friends' },
      text: {
        fr: 'Vos contacts déjà sur SORIMO sont en haut de la liste. Touchez « Écrire » pour leur parler.',
        en: 'Your contacts who are on SORIMO are at the top. Touch "Write" to talk to them.',
      },
    },
    {
      icon: 'send-outline',
      title: { fr: 'Inviter les autres', en: 'Invite the others' },
      text: {
        fr: 'Touchez « Inviter » pour leur envoyer un message avec l’adresse de l’application.',
        en: 'Touch "Invite" to send them a message with the address of the app.',
      },
    },
  ],
  ShareToConversation: [
    {
      icon: 'send-outline',
      title: { fr: 'Choisir à qui envoyer', en: 'Choose who gets it' },
      text: {
        fr: 'Touchez la personne ou le commerce : votre message part aussitôt dans sa discussion.',
        en: 'Touch the person or business: your message goes into that chat at once.',
      },
    },
  ],
};
