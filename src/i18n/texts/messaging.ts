import type { Texts } from '../textTypes';

/** The list of conversations, and what is sent into one of them from elsewhere. */
export const messagingTexts = {
  'messagerie.searchPlaceholder': { fr: 'Rechercher une discussion', en: 'Search for a chat' },
  'messagerie.empty': { fr: "Aucune conversation pour l'instant.", en: 'No conversation yet.' },
  'messagerie.noSearchResults': {
    fr: 'Aucune discussion ne correspond à cette recherche.',
    en: 'No chat matches this search.',
  },
  'messagerie.noMessageYet': { fr: 'Aucun message.', en: 'No message.' },
  'shareToConversation.title': { fr: 'Envoyer à', en: 'Send to' },
  'shareToConversation.subtitle': {
    fr: 'Choisissez une conversation SORIMO',
    en: 'Choose a SORIMO conversation',
  },
  'shareToConversation.noConversationsYet': {
    fr: "Aucune conversation pour l'instant.",
    en: 'No conversation yet.',
  },
  'shareToConversation.sendOutside': {
    fr: 'Envoyer par WhatsApp ou SMS',
    en: 'Send by WhatsApp or SMS',
  },
} satisfies Texts;
