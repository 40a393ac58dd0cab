import type { Texts } from '../textTypes';

/** The conversation screen. */
export const conversationTexts = {
  'reseau.opportuniteViewProfileButton': { fr: 'Voir le profil', en: 'View profile' },
  'reseau.interactionMessagesLabel': { fr: 'Messages', en: 'Messages' },
  'reseau.interactionMessagesEmpty': {
    fr: "Aucun message échangé pour l'instant.",
    en: 'No messages yet.',
  },
  'reseau.interactionMessagePlaceholder': { fr: 'Écrire un message...', en: 'Write a message...' },
  'reseau.interactionSendButton': { fr: 'Envoyer', en: 'Send' },
  'reseau.searchInConversationPlaceholder': {
    fr: 'Rechercher dans la conversation',
    en: 'Search in the conversation',
  },
  'interactionDetail.searchButton': { fr: 'Rechercher', en: 'Search' },
  'interactionDetail.callButton': { fr: 'Appeler', en: 'Call' },
  'interactionDetail.shareLocationButton': { fr: 'Partager une position', en: 'Share a position' },
  'interactionDetail.previousMatch': { fr: 'Résultat précédent', en: 'Previous match' },
  'interactionDetail.nextMatch': { fr: 'Résultat suivant', en: 'Next match' },
  'interactionDetail.acceptConversationQuestion': {
    fr: 'Accepter cette conversation ?',
    en: 'Accept this conversation?',
  },
  'interactionDetail.declineButton': { fr: 'Refuser', en: 'Decline' },
  'interactionDetail.acceptButton': { fr: 'Accepter', en: 'Accept' },
  'interactionDetail.waitingForAcceptance': {
    fr: "En attente d'acceptation...",
    en: 'Waiting for acceptance...',
  },
  'interactionDetail.reviewLeftBanner': { fr: 'Avis laissé', en: 'Review left' },
  'interactionDetail.leaveReviewButton': { fr: 'Laisser un avis', en: 'Leave a review' },
  'interactionDetail.followLocationButton': { fr: 'Itinéraire', en: 'Directions' },
  'interactionDetail.notFound': {
    fr: 'Cette conversation est introuvable.',
    en: "This conversation can't be found.",
  },
  'interactionDetail.longPressHint': { fr: 'Appui long pour les actions', en: 'Long press for actions' },
  'interactionDetail.downloadFailedBody': {
    fr: 'Impossible de télécharger le fichier.',
    en: 'The file could not be downloaded.',
  },
  'interactionDetail.recLinkUnavailable': {
    fr: "Ce lien de recommandation n'est plus disponible.",
    en: 'This recommendation link is no longer available.',
  },
  'interactionDetail.viewCartButton': { fr: 'Voir le panier', en: 'View cart' },
  'reseau.interactionDetailTitle': { fr: 'Échange', en: 'Exchange' },
  'reseau.interactionStatusInitiated': { fr: 'Initié', en: 'Started' },
  'reseau.interactionStatusInProgress': { fr: 'En cours', en: 'In progress' },
  'reseau.interactionStatusSuspended': { fr: 'Suspendu', en: 'Suspended' },
  'reseau.interactionStatusEndedWithoutFollowup': {
    fr: 'Terminé sans suite',
    en: 'Ended without follow-up',
  },
  'reseau.interactionStatusLedToProcess': { fr: 'A donné lieu à un processus', en: 'Led to a process' },
  'reseau.interactionStatusClosed': { fr: 'Clôturé', en: 'Closed' },
  'reseau.interactionCreateProcessButton': { fr: 'Créer un Processus', en: 'Create a process' },
  'reseau.interactionAdvanceButton': { fr: 'Faire progresser', en: 'Move forward' },
  'reseau.interactionEndButton': { fr: 'Terminer sans suite', en: 'End without follow-up' },
} satisfies Texts;
