import type { Texts } from '../textTypes';

/** A business's online balance, the payout number and the vault of refunds. */
export const balanceTexts = {
  'businessBalance.title': { fr: 'Mon solde', en: 'My balance' },
  'businessBalance.pendingBalanceLabel': { fr: 'Solde disponible', en: 'Available balance' },
  'businessBalance.withdrawAnytime': { fr: 'Retirable à tout moment', en: 'Withdrawable at any time' },
  'businessBalance.withdrawButton': { fr: 'Retirer', en: 'Withdraw' },
  'businessBalance.escrowHeadOne': { fr: '1 acompte en attente', en: '1 deposit pending' },
  'businessBalance.escrowHeadMany': { fr: '{count} acomptes en attente', en: '{count} deposits pending' },
  'businessBalance.escrowSubOne': {
    fr: '1 réservation en attente. Libéré selon le contrat, non compris dans le solde.',
    en: '1 reservation pending. Released according to the contract, not included in the balance.',
  },
  'businessBalance.escrowSubMany': {
    fr: '{count} réservations en attente. Libéré selon le contrat, non compris dans le solde.',
    en: '{count} reservations pending. Released according to the contract, not included in the balance.',
  },
  'businessBalance.startupBudgetsLinkOne': { fr: 'Voir le budget utilisable', en: 'See usable budget' },
  'businessBalance.startupBudgetsLinkMany': {
    fr: 'Voir les {count} budgets utilisables',
    en: 'See {count} usable budgets',
  },
  'businessBalance.journalFilterAll': { fr: 'Tout', en: 'All' },
  'businessBalance.journalFilterIn': { fr: 'Entrées', en: 'Incoming' },
  'businessBalance.journalFilterOut': { fr: 'Retraits', en: 'Withdrawals' },
  'businessBalance.journalEmpty': { fr: 'Aucune opération pour le moment.', en: 'No operation yet.' },
  'businessBalance.whatFor': {
    fr: "Ici vient l'argent de vos ventes en ligne. Celui de la boutique, vous l'avez déjà.",
    en: "The money of your online sales comes here. You already have the shop's.",
  },
  'businessBalance.journalSale': { fr: 'Vente en ligne', en: 'Online sale' },
  'businessBalance.journalSaleReservation': {
    fr: 'Paiement du solde de réservation',
    en: 'Reservation balance payment',
  },
  'businessBalance.journalCancelClient': {
    fr: 'Réservation annulée par le client',
    en: 'Reservation cancelled by the client',
  },
  'businessBalance.journalCancelBusiness': {
    fr: 'Réservation annulée par le commerce',
    en: 'Reservation cancelled by the business',
  },
  'businessBalance.journalFullPayment': {
    fr: 'Réservation honorée, solde payé',
    en: 'Reservation honored, balance paid',
  },
  'businessBalance.journalNoShow': { fr: 'Rendez-vous non honoré', en: 'Appointment not honored' },
  'businessBalance.journalOpening': { fr: 'Solde reconstitué', en: 'Balance carried over' },
  'businessBalance.journalRefundIn': { fr: 'Remboursement de réservation', en: 'Reservation refund' },
  'businessBalance.journalPayout': { fr: 'Retrait vers Mobile Money', en: 'Withdrawal to Mobile Money' },
  'businessBalance.journalPayoutFailed': { fr: 'Reversement échoué', en: 'Payout failed' },
  'businessBalance.journalPayoutPending': { fr: 'Reversement en cours', en: 'Payout in progress' },
  'businessBalance.journalChangePaid': {
    fr: 'Monnaie versée à un client',
    en: 'Change paid to a customer',
  },
  'businessBalance.journalProgramTitle': { fr: 'Commission programme', en: 'Program commission' },
  'businessBalance.journalOther': { fr: 'Autre écriture', en: 'Other entry' },
  'businessBalance.journalPillFull': { fr: 'Remboursement intégral', en: 'Full refund' },
  'businessBalance.journalPillDone': { fr: 'Effectué', en: 'Completed' },
  'businessBalance.journalPillPending': { fr: 'En cours', en: 'In progress' },
  'businessBalance.journalPillFailed': { fr: 'Argent conservé au solde', en: 'Money kept in balance' },
  'businessBalance.journalFailedSubMany': {
    fr: '{count} tentatives · du {from} au {to}',
    en: '{count} attempts · from {from} to {to}',
  },
  'businessBalance.journalDetailDeposit': { fr: 'Acompte retenu', en: 'Deposit held' },
  'businessBalance.journalDetailRefunded': {
    fr: 'Remboursé au client ({percentage} %)',
    en: 'Refunded to the client ({percentage} %)',
  },
  'businessBalance.journalDetailSpent': {
    fr: 'Dépensé chez vos fournisseurs',
    en: 'Spent at your suppliers',
  },
  'businessBalance.journalDetailBusinessPart': {
    fr: 'Part du commerce ({percentage} %)',
    en: 'Business share ({percentage} %)',
  },
  'businessBalance.journalDetailCommission': { fr: 'Commission SORIMO', en: 'SORIMO commission' },
  'businessBalance.journalDetailCommissionRate': {
    fr: 'Commission SORIMO ({rate} % de {base})',
    en: 'SORIMO commission ({rate} % of {base})',
  },
  'businessBalance.journalDetailProgram': { fr: 'Commission programme', en: 'Program commission' },
  'businessBalance.journalDetailCredited': { fr: 'Crédité au solde', en: 'Credited to balance' },
  'businessBalance.journalDetailSale': { fr: 'Montant de la vente', en: 'Sale amount' },
  'businessBalance.journalProgramSale': { fr: 'Vente de {seller}', en: 'Sale by {seller}' },
  'businessBalance.journalProgramCommission': {
    fr: 'Commission du programme ({rate} %)',
    en: 'Program commission ({rate} %)',
  },
  'businessBalance.journalProgramSponsor': {
    fr: 'Part de votre parrain ({percentage} %)',
    en: "Your sponsor's share ({percentage} %)",
  },
  'businessBalance.journalProgramNote': {
    fr: 'Versée grâce à votre lien de recommandation, programme « {program} » de {seller}.',
    en: 'Paid thanks to your referral link, "{program}" program of {seller}.',
  },
  'businessBalance.journalNoteBefore': {
    fr: 'Annulation plus de {hours} h avant le rendez-vous.',
    en: 'Cancelled more than {hours} h before the appointment.',
  },
  'businessBalance.journalNoteAfter': {
    fr: 'Annulation moins de {hours} h avant le rendez-vous.',
    en: 'Cancelled less than {hours} h before the appointment.',
  },
  'businessBalance.journalNoteContract': {
    fr: 'Contrat accepté le {date} ({percentage} % · {hours} h).',
    en: 'Contract accepted on {date} ({percentage} % · {hours} h).',
  },
  'businessBalance.journalNoteBusinessCancel': {
    fr: 'Annulation par le commerce : remboursement intégral, quel que soit le délai.',
    en: 'Cancelled by the business: full refund, regardless of timing.',
  },
  'businessBalance.journalNoteFullPayment': {
    fr: "Solde payé par le client : l'acompte est conservé par le commerce.",
    en: 'Balance paid by the client: the deposit is kept by the business.',
  },
  'businessBalance.journalNoteNoShow': {
    fr: "Rendez-vous non honoré : l'acompte est conservé par le commerce.",
    en: 'Appointment not honored: the deposit is kept by the business.',
  },
  'businessBalance.journalNoteOpening': {
    fr: "Montant du solde à la mise en place de l'historique. Les opérations antérieures ne sont pas détaillées.",
    en: 'Balance amount when the history was put in place. Earlier operations are not itemized.',
  },
  'businessBalance.journalNoteFailed': {
    fr: "Le reversement n'a pas abouti. L'argent reste dans le solde.",
    en: 'The payout did not go through. The money stays in the balance.',
  },
  'payoutInfo.title': { fr: 'Numéro de réception', en: 'Receiving number' },
  'payoutInfo.subtitle': {
    fr: 'Le même numéro reçoit vos ventes en ligne et vos commissions de parrainage, tous les jours à 18h00.',
    en: 'The same number receives your online sales and referral commissions, every day at 6:00 PM.',
  },
  'payoutInfo.noNumberYet': { fr: "Aucun numéro renseigné pour l'instant.", en: 'No number set yet.' },
  'payoutInfo.networkLabel': { fr: 'Réseau', en: 'Network' },
  'payoutInfo.phoneLabel': { fr: 'Numéro de téléphone', en: 'Phone number' },
  'payoutInfo.passwordLabel': { fr: 'Mot de passe de votre compte', en: 'Your account password' },
  'payoutInfo.invalidNumber': { fr: 'Numéro invalide.', en: 'Invalid number.' },
  'payoutInfo.passwordRequired': { fr: 'Mot de passe requis.', en: 'Password required.' },
  'payoutInfo.saveButton': { fr: 'Enregistrer', en: 'Save' },
  'payoutInfo.cancelButton': { fr: 'Annuler', en: 'Cancel' },
  'payoutInfo.modifyButton': { fr: 'Modifier', en: 'Edit' },
  'payoutInfo.configureButton': { fr: 'Configurer', en: 'Set up' },
  'coffreHistory.title': { fr: 'Mon porte-monnaie', en: 'My SORIMO vault' },
  'coffreHistory.totalLabel': { fr: 'Somme reçue dans le coffre', en: 'Amount received in the vault' },
  'coffreHistory.totalHint': { fr: 'Remboursements et pourboires reçus', en: 'Refunds and tips received' },
  'coffreHistory.empty': { fr: "Aucune somme reçue ici pour l'instant.", en: 'No entry received here yet.' },
  'coffreHistory.type.refund': { fr: 'Remboursement de réservation', en: 'Reservation refund' },
  'coffreHistory.type.tip': { fr: 'Pourboire', en: 'Tip' },
  'coffreHistory.cancelledByClient': {
    fr: 'Vous-même avez annulé la réservation',
    en: 'You cancelled the reservation',
  },
  'coffreHistory.cancelledByProfessional': {
    fr: 'Le commerce a annulé la réservation',
    en: 'The business cancelled the reservation',
  },
} satisfies Texts;
