import type { Texts } from '../textTypes';

/** Ordering, booking and paying in somebody's online shop. */
export const checkoutTexts = {
  'checkout.verified': { fr: 'Vérifié', en: 'Verified' },
  'checkout.item': { fr: '{count} article', en: '{count} item' },
  'checkout.items': { fr: '{count} articles', en: '{count} items' },
  'checkout.myWallet': { fr: 'Mon porte-monnaie', en: 'My wallet' },
  'checkout.balanceOf': { fr: 'Solde de {name}', en: "{name}'s balance" },
  'checkout.balance': { fr: 'Solde', en: 'Balance' },
  'checkout.chooseDay': { fr: 'Choisissez un jour.', en: 'Choose a day.' },
  'checkout.seeOrder': { fr: 'Voir ma commande', en: 'See my order' },
  'checkout.notEnough': { fr: 'insuffisant', en: 'not enough' },
  'checkout.priceChangedTitle': { fr: 'Nouveau prix', en: 'New price' },
  'checkout.priceChanged': {
    fr: 'Le prix a changé : {new} au lieu de {old}. Payer ?',
    en: 'The price has changed: {new} instead of {old}. Pay?',
  },
  'checkout.orderedAtNewPrice': {
    fr: 'Le prix a changé entre-temps : {name} vous demandera {new} au lieu de {old}. Si cela ne vous convient pas, écrivez-lui dans vos messages.',
    en: 'The price has changed meanwhile: {name} will ask you for {new} instead of {old}. If that does not suit you, write to them in your messages.',
  },
  'checkout.alreadyPaid': {
    fr: 'Cet achat est déjà payé : {amount} à {name}, le {date}. Rien de plus n’a été payé.',
    en: 'This purchase is already paid: {amount} to {name}, on {date}. Nothing more was paid.',
  },
  'checkout.alreadyOrdered': {
    fr: 'Votre commande à {name} du {date} était restée sans réponse. Les deux n’en font qu’une : rien de plus n’a été commandé.',
    en: 'Your order to {name} on {date} had got no answer. Both count as one: nothing more was ordered.',
  },
  'checkout.onItsWayTitle': { fr: 'Peut-être déjà en route', en: 'May already be on its way' },
  'checkout.paymentOnItsWay': {
    fr: 'Votre paiement de {amount} à {name} est peut-être encore en route. Commander quand même ?',
    en: 'Your payment of {amount} to {name} may still be on its way. Order anyway?',
  },
  'checkout.paidBeforeTitle': { fr: 'Déjà payé', en: 'Already paid' },
  'checkout.paidBefore': {
    fr: 'Votre paiement de {amount} à {name}, le {date}, est bien passé. Commander encore ?',
    en: 'Your payment of {amount} to {name} on {date} went through. Order again?',
  },
  'checkout.orderOnItsWay': {
    fr: 'Votre commande à {name} du {date} est peut-être arrivée. En passer une autre ?',
    en: 'Your order to {name} on {date} may have arrived. Place another one?',
  },
  'checkout.orderAnyway': { fr: 'Commander quand même', en: 'Order anyway' },

  'commander.title': { fr: 'Votre commande', en: 'Your order' },
  'commander.emptyCart': { fr: 'Votre panier est vide.', en: 'Your cart is empty.' },
  'commander.dateLabel': { fr: 'Date de livraison souhaitée', en: 'Preferred delivery date' },
  'commander.dateTODAY': { fr: "Aujourd'hui", en: 'Today' },
  'commander.dateTOMORROW': { fr: 'Demain', en: 'Tomorrow' },
  'commander.dateCUSTOM': { fr: 'Date', en: 'Date' },
  'commander.commentLabel': { fr: 'Commentaire (recommandé)', en: 'Comment (optional)' },
  'commander.commentPlaceholder': {
    fr: 'Une précision pour le commerçant ?',
    en: 'Anything the merchant should know?',
  },
  'commander.locationCaptured': {
    fr: 'Le livreur viendra ici, à votre position actuelle',
    en: 'The delivery comes here, to where you are now',
  },
  'commander.locationCta': { fr: 'Indiquer ma position de livraison', en: 'Set my delivery position' },
  'commander.locationButtonLabel': { fr: 'Indiquer ma position', en: 'Set my position' },
  'commander.locationCapturedText': {
    fr: 'Votre position de livraison a bien été enregistrée avec cette commande.',
    en: 'Your delivery position has been recorded with this order.',
  },
  'location.fromSettingsShort': { fr: 'Position personnelle enregistrée', en: 'Saved personal position' },
  'location.fromSettingsBusinessShort': {
    fr: 'Position du commerce enregistrée',
    en: 'Saved business position',
  },
  'location.useAnotherLink': { fr: 'Utiliser une autre position', en: 'Use another position' },
  'commander.payWith': { fr: 'Payer avec', en: 'Pay with' },
  'commander.payOnDelivery': { fr: 'Paiement à la livraison', en: 'Pay on delivery' },
  'commander.cashback': {
    fr: 'Vous recevrez environ {amount} de cashback à la fin de la vente.',
    en: 'You will receive about {amount} cashback at the end of the sale.',
  },
  'commander.paymentNote': { fr: 'Paiement à la livraison', en: 'Payment on delivery' },
  'commander.deliveryFeeNotice': {
    fr: 'Les frais de livraison ne sont pas inclus — à régler directement avec le livreur.',
    en: 'Delivery fees are not included — settle them directly with the delivery person.',
  },
  'commander.payButton': { fr: 'Payer', en: 'Pay' },
  'commander.genericError': {
    fr: 'Une erreur est survenue. Réessayez.',
    en: 'Something went wrong. Try again.',
  },
  'commander.messageTitle': {
    fr: 'Nouvelle commande depuis votre Boutique SORIMO — {businessName}',
    en: 'New order from your SORIMO Boutique — {businessName}',
  },
  'commander.messageTotal': { fr: 'Total : {total}', en: 'Total: {total}' },
  'commander.messagePaymentNote': { fr: 'Paiement à la livraison.', en: 'Payment on delivery.' },
  'commander.messagePhone': {
    fr: 'Numéro pour la livraison : {phone}',
    en: 'Delivery phone number: {phone}',
  },
  'commander.messageDate': {
    fr: 'Date de livraison souhaitée : {date}',
    en: 'Preferred delivery date: {date}',
  },
  'commander.successTitle': { fr: 'Commande envoyée !', en: 'Order sent!' },
  'commander.successText': {
    fr: 'Votre commande a été transmise à {businessName} par message. Vous pouvez suivre la conversation dans votre messagerie SORIMO.',
    en: 'Your order has been sent to {businessName} by message. You can follow the conversation in your SORIMO messages.',
  },
  'commander.paidTitle': { fr: 'Paiement effectué', en: 'Payment done' },
  'commander.paidByBusinessText': {
    fr: 'La commande chez {businessName} est payée depuis le solde de {name}.',
    en: "The order at {businessName} was paid from {name}'s balance.",
  },
  'commander.paidText': {
    fr: 'Votre commande chez {businessName} est payée depuis votre porte-monnaie.',
    en: 'Your order at {businessName} was paid from your wallet.',
  },

  'boutique.demandRequestTitle': { fr: 'Demande', en: 'Request' },
  'boutique.sendDemandButton': { fr: 'Envoyer ma demande', en: 'Send my request' },
  'demanderCheckout.chooseDate': { fr: 'Choisir une date', en: 'Choose a date' },
  'demanderCheckout.timeNow': { fr: 'Maintenant', en: 'Now' },
  'demanderCheckout.timeNowWarning': {
    fr: "Une intervention immédiate peut demander au commerçant de laisser ce qu'il est en train de faire — le prix proposé peut alors être plus élevé qu'un rendez-vous planifié.",
    en: 'An immediate visit may require the merchant to drop what they are doing — the price offered may be higher than for a scheduled appointment.',
  },
  'demanderCheckout.slotTakenTitle': { fr: 'Ce créneau est déjà pris', en: 'This slot is already taken' },
  'demanderCheckout.slotTakenMessage': {
    fr: 'Choisissez une autre date ou une autre heure.',
    en: 'Choose another date or time.',
  },
  'demanderCheckout.messageTitle': {
    fr: 'Nouvelle demande depuis votre Boutique SORIMO — {businessName}',
    en: 'New request from your SORIMO Boutique — {businessName}',
  },
  'demanderCheckout.locationCapturedTitle': { fr: 'Position capturée', en: 'Position captured' },
  'demanderCheckout.locationCapturedText': {
    fr: 'Votre position a bien été enregistrée avec cette demande.',
    en: 'Your position has been recorded with this request.',
  },
  'demanderCheckout.locationCapturedShort': { fr: 'Position enregistrée', en: 'Position recorded' },
  'demanderCheckout.depositNow': { fr: 'Acompte à payer maintenant', en: 'Deposit to pay now' },
  'demanderCheckout.depositPaid': { fr: 'Acompte payé : {amount}', en: 'Deposit paid: {amount}' },
  'demanderCheckout.onSite': { fr: 'Reste à régler sur place', en: 'Remaining on site' },
  'demanderCheckout.paidFromBalance': {
    fr: 'Payé depuis le solde de {name}',
    en: "Paid from {name}'s balance",
  },
  'demanderCheckout.paidFromWallet': {
    fr: 'Payé depuis votre porte-monnaie',
    en: 'Paid from your wallet',
  },
  'demanderCheckout.balanceTooLow': {
    fr: 'Solde insuffisant pour cet acompte. Ajoutez de l’argent puis revenez : votre saisie est conservée.',
    en: 'Not enough balance for this deposit. Add money and come back: your entries are kept.',
  },
  'demanderCheckout.addMoney': { fr: 'Ajouter de l’argent', en: 'Add money' },
  'demanderCheckout.reserveButton': { fr: 'Réserver — {amount}', en: 'Reserve — {amount}' },
  'demanderCheckout.payDepositButton': { fr: "Payer l'acompte — {amount}", en: 'Pay deposit — {amount}' },
  'demanderCheckout.chooseTime': { fr: 'Choisissez une heure précise.', en: 'Choose an exact time.' },
  'demanderCheckout.acceptTerms': {
    fr: 'Acceptez les conditions de réservation.',
    en: 'Accept the reservation terms.',
  },
  'demanderCheckout.contractRulesError': {
    fr: 'Impossible de vérifier les conditions de réservation. Vérifiez votre connexion et réessayez.',
    en: 'The reservation terms could not be checked. Check your connection and try again.',
  },
  'demanderCheckout.contractAcceptLabel': {
    fr: "J'accepte les conditions de réservation.",
    en: 'I accept the reservation terms.',
  },
  'demanderCheckout.contractReadLink': { fr: 'Lire le contrat', en: 'Read the contract' },
  'demanderCheckout.contractRulesChanged': {
    fr: 'Les conditions de réservation ont changé. Relisez le contrat avant de réserver.',
    en: 'The reservation terms have changed. Read the contract again before you reserve.',
  },
  'demanderCheckout.contractModalTitle': { fr: 'Conditions de réservation', en: 'Reservation terms' },
  'demanderCheckout.contractModalService': { fr: 'Service :', en: 'Service:' },
  'demanderCheckout.contractModalDate': { fr: 'Date :', en: 'Date:' },
  'demanderCheckout.contractModalTime': { fr: 'Heure :', en: 'Time:' },
  'demanderCheckout.contractModalDuration': { fr: 'Durée :', en: 'Duration:' },
  'demanderCheckout.contractModalPrice': { fr: 'Prix du service :', en: 'Service price:' },
  'demanderCheckout.contractModalDeposit': { fr: 'Acompte à verser :', en: 'Deposit to pay:' },
  'demanderCheckout.contractModalRemaining': { fr: 'Reste à payer :', en: 'Remaining to pay:' },
  'demanderCheckout.contractModalBeforeDelay': {
    fr: 'Si le client annule plus de {hours} h avant le rendez-vous',
    en: 'If the customer cancels more than {hours} h before the appointment',
  },
  'demanderCheckout.contractModalAfterDelay': {
    fr: 'Si le client annule moins de {hours} h avant le rendez-vous',
    en: 'If the customer cancels less than {hours} h before the appointment',
  },
  'demanderCheckout.contractModalYouGetBack': {
    fr: 'Remboursement de {amount} ({percentage} %)',
    en: 'Refund of {amount} ({percentage}%)',
  },
  'demanderCheckout.contractModalIfBusinessCancels': {
    fr: 'Si le commerce annule, remboursement de {amount} (100 %), quel que soit le délai.',
    en: 'If the business cancels, refund of {amount} (100%), whenever that is.',
  },
  'demanderCheckout.contractModalClose': { fr: 'Fermer', en: 'Close' },

  'startupBudgets.title': { fr: 'Budget de démarrage', en: 'Startup budget' },
  'startupBudgets.empty': {
    fr: 'Aucun budget de démarrage disponible pour le moment.',
    en: 'No startup budget available at the moment.',
  },
  'startupBudgets.unnamedService': { fr: 'Service', en: 'Service' },
  'startupBudgets.availableLabel': { fr: 'Disponible', en: 'Available' },
  'startupBudgets.spentLabel': { fr: 'Déjà dépensé', en: 'Already spent' },
  'startupBudgets.noSupplier': {
    fr: 'Aucun fournisseur relié à cette ressource.',
    en: 'No supplier linked to this resource.',
  },
  'startupBudgets.availableYes': { fr: 'Disponible', en: 'Available' },
  'startupBudgets.availableNo': { fr: 'Rupture', en: 'Out of stock' },
  'startupBudgets.availableUnknown': { fr: 'Disponibilité inconnue', en: 'Availability unknown' },
  'startupBudgetAchat.title': {
    fr: "Commander auprès d'un fournisseur",
    en: 'Order from a supplier',
  },
  'startupBudgetAchat.loadingOffer': {
    fr: 'Consultation du prix et de la disponibilité…',
    en: 'Checking price and availability…',
  },
  'startupBudgetAchat.offerUnavailable': {
    fr: "Cet article n'est plus disponible chez ce fournisseur.",
    en: 'This supplier no longer offers this item.',
  },
  'startupBudgetAchat.ruptureLabel': {
    fr: 'Ce fournisseur est actuellement en rupture pour cet article.',
    en: 'This supplier is out of stock for this item at the moment.',
  },
  'startupBudgetAchat.otherCurrency': {
    fr: "Ce fournisseur compte dans une autre monnaie : il n'est pas payé en ligne.",
    en: 'This supplier counts in another currency: it is not paid online.',
  },
  'startupBudgetAchat.unsupportedRequirement': {
    fr: "Ce fournisseur exige des informations supplémentaires non prises en charge ici pour l'instant.",
    en: 'This supplier needs further information that cannot be given here for now.',
  },
  'startupBudgetAchat.unitPriceLabel': { fr: 'Prix unitaire', en: 'Unit price' },
  'startupBudgetAchat.quantityLabel': { fr: 'Quantité', en: 'Quantity' },
  'startupBudgetAchat.totalLabel': { fr: 'Total', en: 'Total' },
  'startupBudgetAchat.availableLabel': { fr: 'Budget disponible', en: 'Available budget' },
  'startupBudgetAchat.insufficientBudget': {
    fr: 'Budget insuffisant — il manque {missing}.',
    en: 'Not enough budget — {missing} missing.',
  },
  'startupBudgetAchat.confirmButton': { fr: 'Confirmer la commande', en: 'Confirm the order' },
  'startupBudgetAchat.genericError': {
    fr: 'Une erreur est survenue. Réessayez.',
    en: 'Something went wrong. Try again.',
  },
  'startupBudgetAchat.orderMessageTitle': {
    fr: 'Commande — {resourceName}',
    en: 'Order — {resourceName}',
  },
  'startupBudgetAchat.orderMessageFromBudget': {
    fr: 'Payée depuis le budget de démarrage.',
    en: 'Paid from the startup budget.',
  },
  'startupBudgetAchat.successMessage': {
    fr: '{resourceName} commandé chez {supplier}, payé depuis le budget de démarrage.',
    en: '{resourceName} ordered from {supplier}, paid from the startup budget.',
  },
  'startupBudgetAchat.backButton': { fr: 'Retour', en: 'Back' },

  'receipt.reservationReceivedThankYouMessage': {
    fr: 'Votre réservation chez {businessName} est confirmée ! Voici votre reçu {receipt}.',
    en: 'Your reservation at {businessName} is confirmed! Here is your receipt {receipt}.',
  },
  'receipt.onlineThankYouMessage': {
    fr: "Merci pour votre achat chez {businessName} ! Voici votre reçu {receipt}. N'hésitez pas à laisser un avis ci-dessous 🙏",
    en: 'Thank you for your purchase at {businessName}! Here is your receipt {receipt}. Feel free to leave a review below 🙏',
  },
} satisfies Texts;
