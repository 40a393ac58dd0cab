import type { Texts } from '../textTypes';

/** Orders between people who trade: what is done with them, how they stand, where they go, what went wrong. */
export const networkOrderTexts = {
  'interactionDetail.checkoutButton': { fr: 'Encaisser cette commande', en: 'Check out this order' },
  'interactionDetail.startDeliveryButton': { fr: 'Démarrer la livraison', en: 'Start the delivery' },
  'interactionDetail.completeDeliveryButton': { fr: 'Terminer la livraison', en: 'Complete the delivery' },
  'interactionDetail.acceptRequestButton': { fr: 'Accepter la demande', en: 'Accept the request' },
  'interactionDetail.startServiceButton': { fr: 'Démarrer le service', en: 'Start the service' },
  'interactionDetail.markServiceDoneButton': { fr: 'Terminer le service', en: 'Complete the service' },
  'interactionDetail.cancelReservationClientButton': {
    fr: 'Annuler ma réservation',
    en: 'Cancel my reservation',
  },
  'interactionDetail.cancelReservationBusinessButton': {
    fr: 'Annuler cette réservation',
    en: 'Cancel this reservation',
  },
  'interactionDetail.cancelReservationTitle': {
    fr: 'Annuler la réservation ?',
    en: 'Cancel the reservation?',
  },
  'interactionDetail.cancelReservationClientConfirm': {
    fr: 'Êtes-vous sûr de vouloir annuler ?',
    en: 'Are you sure you want to cancel?',
  },
  'interactionDetail.cancelReservationBusinessConfirm': {
    fr: 'Êtes-vous sûr de vouloir annuler ?',
    en: "Are you sure you want to cancel this customer's reservation?",
  },
  'interactionDetail.cancelReservationConfirmButton': { fr: 'Oui, annuler', en: 'Yes, cancel' },
  'interactionDetail.unexpectedErrorTitle': { fr: 'Erreur inattendue', en: 'Unexpected error' },

  'orderTimeline.title': { fr: 'Suivi de la commande', en: 'Order status' },
  'orderTimeline.titleRequest': { fr: 'Suivi de la demande', en: 'Request status' },
  'orderTimeline.reservationConfirmedAuto': {
    fr: 'Réservation confirmée automatiquement',
    en: 'Reservation confirmed automatically',
  },
  'orderTimeline.requestAccepted': { fr: 'Demande acceptée', en: 'Request accepted' },
  'orderTimeline.serviceInProgress': { fr: 'Service en cours', en: 'Service in progress' },
  'orderTimeline.serviceDone': { fr: 'Service rendu', en: 'Service done' },
  'orderTimeline.paid': { fr: 'Payé', en: 'Paid' },
  'orderTimeline.partiallyPaid': {
    fr: '{reserved} versés, reste {remaining}',
    en: '{reserved} paid, {remaining} left',
  },
  'orderTimeline.orderReceived': { fr: 'Commande reçue', en: 'Order received' },
  'orderTimeline.inDelivery': { fr: 'En livraison', en: 'Out for delivery' },
  'orderTimeline.delivered': { fr: 'Livrée', en: 'Delivered' },
  'orderTimeline.cancelledByClient': { fr: 'Annulée par le client', en: 'Cancelled by the customer' },
  'orderTimeline.cancelledByProfessional': {
    fr: 'Annulée par le professionnel',
    en: 'Cancelled by the professional',
  },
  'orderTimeline.refundDone': { fr: 'Remboursement effectué', en: 'Refund made' },
  'orderTimeline.refundDoneSubLabel': {
    fr: '{date} — {amount} remboursés au client',
    en: '{date} — {amount} refunded to the customer',
  },
  'orderTimeline.refundDonePartialSubLabel': {
    fr: '{date} — {amount} remboursés au client ({percentage} %)',
    en: '{date} — {amount} refunded to the customer ({percentage}%)',
  },
  'orderTimeline.refundDue': { fr: 'Remboursement dû', en: 'Refund due' },
  'orderTimeline.refundDueSubLabel': {
    fr: '{amount} — à confirmer manuellement par le commerce',
    en: '{amount} — to be confirmed by the business',
  },

  'orderStatus.notFound': { fr: 'Commande introuvable.', en: 'Order not found.' },
  'orderStatus.amountLabel': { fr: 'Montant', en: 'Amount' },
  'orderStatus.contractSectionTitle': {
    fr: 'Voir les conditions de réservation',
    en: 'See the reservation terms',
  },
  'orderStatus.contractServiceLabel': { fr: 'Service', en: 'Service' },
  'orderStatus.contractDateLabel': { fr: 'Date', en: 'Date' },
  'orderStatus.contractTimeLabel': { fr: 'Heure', en: 'Time' },
  'orderStatus.contractDurationLabel': { fr: 'Durée', en: 'Duration' },
  'orderStatus.contractPriceLabel': { fr: 'Prix du service', en: 'Price of the service' },
  'orderStatus.contractDepositLabel': { fr: 'Acompte versé', en: 'Deposit paid' },
  'orderStatus.contractRemainingLabel': { fr: 'Reste à payer', en: 'Left to pay' },
  'orderStatus.contractBeforeDelayTitle': {
    fr: 'Si le client annule plus de {hours} h avant le rendez-vous',
    en: 'If the customer cancels more than {hours} h before the appointment',
  },
  'orderStatus.contractAfterDelayTitle': {
    fr: 'Si le client annule moins de {hours} h avant le rendez-vous',
    en: 'If the customer cancels less than {hours} h before the appointment',
  },
  'orderStatus.contractYouGetBack': {
    fr: 'Remboursement de {amount} ({percentage} %)',
    en: 'Refund of {amount} ({percentage}%)',
  },
  'orderStatus.contractBusinessCancelTitle': {
    fr: 'Si le commerce annule',
    en: 'If the business cancels',
  },
  'orderStatus.contractAlwaysGetBack': {
    fr: 'Remboursement de {amount} (100 %), quel que soit le délai',
    en: 'Refund of {amount} (100%), whenever that is',
  },
  'orderStatus.contractClientLabel': { fr: 'Client', en: 'Customer' },
  'orderStatus.contractBusinessLabel': { fr: 'Commerce', en: 'Business' },
  'orderStatus.contractReferenceLabel': { fr: 'Référence du contrat', en: 'Contract reference' },
  'orderStatus.contractAcceptedOn': {
    fr: 'Accepté le {date} — ce contrat fait foi en cas de litige.',
    en: 'Accepted on {date} — this contract is what counts in a dispute.',
  },
  // Said of a booking whose deposit buys what the service needs; also before it is made, in the online shop.
  'orderStatus.startupContractBeforeSpendTitle': {
    fr: "Si le client annule avant toute dépense sur l'acompte",
    en: 'If the customer cancels before any of the deposit is spent',
  },
  'orderStatus.startupContractFullRefund': {
    fr: "L'acompte de {amount} est remboursé en entier.",
    en: 'The deposit of {amount} is refunded in full.',
  },
  'orderStatus.startupContractAfterSpendTitle': {
    fr: "Si le client annule après une dépense sur l'acompte",
    en: 'If the customer cancels after some of the deposit is spent',
  },
  'orderStatus.startupContractPartialRefund': {
    fr: "Seul ce qui n'est pas dépensé est remboursé : {amount} au plus.",
    en: 'Only what is not spent is refunded: {amount} at most.',
  },
  'orderStatus.startupContractBusinessCancelTitle': {
    fr: 'Si le commerce veut annuler',
    en: 'If the business wants to cancel',
  },
  'orderStatus.startupContractBusinessCancelLocked': {
    fr: "Il ne le peut plus : une partie de l'acompte est dépensée.",
    en: 'It no longer can: part of the deposit is spent.',
  },
  'orderStatus.startupContractBusinessCancelPossible': {
    fr: "Il le peut tant que rien n'est dépensé ; l'acompte est alors remboursé en entier.",
    en: 'It can as long as nothing is spent; the deposit is then refunded in full.',
  },
  'orderStatus.startupBudgetSectionTitle': {
    fr: "Traçabilité de l'usage du budget de démarrage",
    en: 'How the startup budget is used',
  },
  'orderStatus.startupBudgetAvailableLabel': { fr: 'Disponible', en: 'Available' },
  'orderStatus.startupBudgetSpentLabel': { fr: 'Déjà dépensé', en: 'Already spent' },
  'orderStatus.startupBudgetEmpty': {
    fr: 'Aucune dépense pour le moment — votre acompte est toujours intégralement retenu.',
    en: 'Nothing spent so far — your deposit is still held in full.',
  },
  'orderStatus.startupBudgetSpendLine': {
    fr: '{amount} chez {supplier} — {resource}',
    en: '{amount} at {supplier} — {resource}',
  },

  'livraison.title': { fr: 'Livraison', en: 'Delivery' },
  'livraison.subtitle': {
    fr: 'Position exacte indiquée par le client',
    en: 'Exact position given by the customer',
  },
  'livraison.noPositionYet': {
    fr: "Aucune position de livraison n'a été indiquée pour cette commande.",
    en: 'No delivery position was given for this order.',
  },
  'livraison.itineraryButton': { fr: 'Itinéraire', en: 'Directions' },

  'shareLocation.mapHint': {
    fr: "Faites glisser l'épingle ou touchez la carte",
    en: 'Drag the pin or touch the map',
  },
  'shareLocation.sendPositionButton': { fr: 'Envoyer cette position', en: 'Send this position' },

  'contactProfile.notFound': { fr: 'Profil introuvable.', en: 'Profile not found.' },
  'contactProfile.viewBoutiqueButton': { fr: 'Voir la Boutique', en: 'View the shop' },

  'complaint.longPressAction': { fr: 'Signaler / Faire une plainte', en: 'Report / File a complaint' },
  'complaint.screenTitle': { fr: 'Signaler un problème', en: 'Report a problem' },
  'complaint.reasonSectionLabel': { fr: 'Quel est le problème ?', en: 'What is the problem?' },
  'complaint.reasonPlaceholder': { fr: 'Choisissez un motif', en: 'Choose a reason' },
  'complaint.detailSectionLabel': {
    fr: 'Précisez si vous le souhaitez (facultatif)',
    en: 'Add details if you wish (optional)',
  },
  'complaint.detailPlaceholder': {
    fr: "Décrivez brièvement ce qui s'est passé...",
    en: 'Describe briefly what happened...',
  },
  'complaint.submitButton': { fr: 'Envoyer le signalement', en: 'Send the report' },
  'complaint.pickerTitle': { fr: 'Choisissez un motif', en: 'Choose a reason' },
  'complaint.sentConfirmation': {
    fr: 'Votre signalement a bien été envoyé.',
    en: 'Your report has been sent.',
  },
  'complaint.listTitle': { fr: 'Mes signalements', en: 'My reports' },
  'complaint.emptyList': {
    fr: "Vous n'avez encore fait aucun signalement.",
    en: 'You have not made any report yet.',
  },
  'complaint.watchBannerTitle': {
    fr: "Votre compte fait l'objet d'une surveillance",
    en: 'Your account is under watch',
  },
  'complaint.watchBannerText': {
    fr: 'Plusieurs signalements ont été reçus contre vous récemment. Si la situation se répète, votre compte pourra être suspendu par SORIMO. Nous vous invitons à corriger la situation dès maintenant.',
    en: 'Several reports about you were received recently. If this goes on, SORIMO may suspend your account. Please put things right now.',
  },
  'complaint.reason.SERVICE_NON_REALISE': { fr: 'Service non réalisé', en: 'Service not delivered' },
  'complaint.reason.RESERVATION_ANNULEE_PRO': {
    fr: 'Réservation annulée par le professionnel',
    en: 'Reservation cancelled by the professional',
  },
  'complaint.reason.PROBLEME_REMBOURSEMENT': { fr: 'Problème de remboursement', en: 'Refund issue' },
  'complaint.reason.COMPORTEMENT_INAPPROPRIE': {
    fr: 'Comportement inapproprié',
    en: 'Inappropriate behavior',
  },
  'complaint.reason.COMMANDE_NON_CONFORME': { fr: 'Commande non conforme', en: 'Order not as described' },
  'complaint.reason.PROBLEME_LIVRAISON': { fr: 'Problème de livraison', en: 'Delivery issue' },
  'complaint.reason.DEMANDE_ABANDONNEE': {
    fr: 'Demande acceptée puis abandonnée',
    en: 'Request accepted then abandoned',
  },
  'complaint.reason.PAIEMENT_CONTESTE': {
    fr: 'Paiement ou encaissement contesté',
    en: 'Disputed payment or charge',
  },
  'complaint.reason.AUTRE': { fr: 'Autre problème', en: 'Other issue' },
  'complaint.status.OUVERTE': { fr: 'Ouverte', en: 'Open' },
  'complaint.status.EN_COURS': { fr: 'En cours', en: 'In progress' },
  'complaint.status.RESOLUE': { fr: 'Résolue', en: 'Resolved' },
} satisfies Texts;
