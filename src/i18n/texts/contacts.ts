import type { Texts } from '../textTypes';

/** Who of the phone's address book is on the network. */
export const contactsTexts = {
  'contactsSorimo.title': { fr: 'Mes contacts', en: 'My contacts' },
  'contactsSorimo.permissionText': {
    fr: "L'accès aux contacts est nécessaire pour retrouver vos amis déjà sur SORIMO.",
    en: 'Access to your contacts is needed to find your friends who are already on SORIMO.',
  },
  'contactsSorimo.onSorimoLabel': { fr: 'Sur SORIMO', en: 'On SORIMO' },
  'contactsSorimo.writeButton': { fr: 'Écrire', en: 'Write' },
  'contactsSorimo.notOnSorimoLabel': { fr: 'Pas encore sur SORIMO', en: 'Not on SORIMO yet' },
  'contactsSorimo.inviteButton': { fr: 'Inviter', en: 'Invite' },
  'contactsSorimo.noContactsFound': {
    fr: 'Aucun contact avec un numéro trouvé.',
    en: 'No contact with a number was found.',
  },
  'contactsSorimo.writeToModalTitle': { fr: 'Écrire à {name}', en: 'Write to {name}' },
  'contactsSorimo.writeToModalSubtitle': {
    fr: "Ce premier message sera visible dès l'acceptation de votre contact.",
    en: 'This first message can be read as soon as your contact accepts.',
  },
  'contactsSorimo.messagePlaceholder': { fr: 'Votre message...', en: 'Your message...' },
  'reviewsManagement.errorTitle': { fr: 'Erreur', en: 'Error' },
  'contactsSorimo.cancelButton': { fr: 'Annuler', en: 'Cancel' },
} satisfies Texts;
