import type { Texts } from '.';

export const walletTexts = {
  'wallet.title': { fr: 'Mon porte-monnaie', en: 'My wallet' },
  'wallet.rate': { fr: 'taux', en: 'rate' },
  'wallet.retry': { fr: 'Réessayer', en: 'Retry' },
  'wallet.unavailable': {
    fr: 'Solde indisponible sans connexion',
    en: 'Balance unavailable offline',
  },
  'wallet.unavailableText': {
    fr: 'Votre argent est en sécurité. Reconnectez-vous pour voir le solde à jour.',
    en: 'Your money is safe. Reconnect to see your up-to-date balance.',
  },
  'wallet.balance': { fr: 'Mon solde', en: 'My balance' },
  'wallet.withdrawable': { fr: 'Retirable', en: 'Withdrawable' },
  'wallet.cashback': { fr: 'Cashback', en: 'Cashback' },
  'wallet.frozen': { fr: 'Retraits suspendus par précaution', en: 'Withdrawals paused as a precaution' },
  'wallet.frozenText': {
    fr: 'Après un changement de téléphone, de numéro ou de code, les retraits reprennent.',
    en: 'After a change of phone, number or code, withdrawals resume.',
  },
  'wallet.frozenUntil': {
    fr: 'Après un changement de téléphone, de numéro ou de code, les retraits reprennent le {date}.',
    en: 'After a change of phone, number or code, withdrawals resume on {date}.',
  },
  'wallet.pendingOne': { fr: '1 opération en attente', en: '1 pending' },
  'wallet.pendingMany': { fr: '{count} opérations en attente', en: '{count} pending' },
  'wallet.add': { fr: 'Ajouter', en: 'Add' },
  'wallet.withdraw': { fr: 'Retirer', en: 'Withdraw' },
  'wallet.latest': { fr: 'Derniers mouvements', en: 'Latest activity' },
  'wallet.noEntries': {
    fr: 'Aucun mouvement pour l’instant. Ajoutez de l’argent pour commencer.',
    en: 'No activity yet. Add money to get started.',
  },
  'wallet.fullHistory': { fr: "Tout l'historique", en: 'Full history' },
  'wallet.protected': { fr: 'Votre argent est protégé', en: 'Your money is protected' },
  'wallet.changePin': { fr: 'Changer mon code secret', en: 'Change my secret code' },
  'wallet.waiting': { fr: 'En attente', en: 'Waiting' },
  'wallet.refused': { fr: 'Refusé', en: 'Refused' },
  'wallet.back': { fr: 'Retour au porte-monnaie', en: 'Back to wallet' },
  'wallet.mobileNumber': { fr: 'Numéro Mobile Money', en: 'Mobile Money number' },
  'wallet.network': { fr: 'Réseau', en: 'Network' },

  'walletHistory.title': { fr: 'Historique', en: 'History' },
  'walletHistory.all': { fr: 'Tout', en: 'All' },
  'walletHistory.in': { fr: 'Entrées', en: 'In' },
  'walletHistory.out': { fr: 'Sorties', en: 'Out' },
  'walletHistory.pending': { fr: 'En attente', en: 'Pending' },
  'walletHistory.unavailable': {
    fr: 'Historique indisponible sans connexion.',
    en: 'History unavailable offline.',
  },
  'walletHistory.empty': { fr: 'Aucun mouvement ici.', en: 'Nothing here.' },
  'walletHistory.more': { fr: 'Voir plus', en: 'Load more' },

  'walletEntry.title': { fr: 'Détail', en: 'Details' },
  'walletEntry.confirmed': { fr: 'Confirmé', en: 'Confirmed' },
  'walletEntry.pending': { fr: 'En attente de confirmation', en: 'Waiting for confirmation' },
  'walletEntry.date': { fr: 'Date', en: 'Date' },
  'walletEntry.business': { fr: 'Commerce', en: 'Business' },
  'walletEntry.balanceAfter': { fr: 'Solde après', en: 'Balance after' },
  'walletEntry.reference': { fr: 'Référence', en: 'Reference' },
  'walletEntry.from': { fr: "D'où vient cet argent", en: 'Where this money comes from' },
  'walletEntry.to': { fr: 'Où va cet argent', en: 'Where this money goes' },
  'walletEntry.origin': { fr: 'Origine', en: 'Origin' },
  'walletEntry.neverErased': {
    fr: "Cette opération est liée à celle qui l'a générée. Rien n'est jamais effacé : une erreur se corrige par une écriture inverse.",
    en: 'This operation is linked to the one that generated it. Nothing is ever erased: a mistake is corrected by a reversing entry.',
  },

  'deposit.title': { fr: 'Ajouter de l’argent', en: 'Add money' },
  'deposit.amount': {
    fr: 'Montant à recevoir dans votre porte-monnaie (F)',
    en: 'Amount to receive (F)',
  },
  'deposit.method': { fr: 'Moyen de paiement', en: 'Payment method' },
  'deposit.mobileMoney': { fr: 'Mobile Money', en: 'Mobile Money' },
  'deposit.card': { fr: 'Carte bancaire', en: 'Bank card' },
  'deposit.country': { fr: 'Pays', en: 'Country' },
  'deposit.cardText': {
    fr: 'Vous serez dirigé vers la page sécurisée de paiement par carte. SORIMO ne voit jamais les informations de votre carte. Disponible partout dans le monde.',
    en: 'You will be taken to the secure card payment page. SORIMO never sees your card details. Available worldwide.',
  },
  'deposit.deposited': { fr: 'Montant déposé', en: 'Amount deposited' },
  'deposit.fee': { fr: 'Frais de dépôt', en: 'Deposit fee' },
  'deposit.total': { fr: 'Total à payer', en: 'Total to pay' },
  'deposit.indicative': {
    fr: 'Montant indicatif : le prélèvement se fait en F CFA, le taux de votre banque peut différer.',
    en: 'Indicative amount: you are charged in CFA francs, your bank’s rate may differ.',
  },
  'deposit.pay': { fr: 'Payer', en: 'Pay' },
  'deposit.impossible': {
    fr: 'Dépôt impossible pour le moment.',
    en: 'Deposit not possible right now.',
  },
  'deposit.waiting': { fr: 'En attente de votre validation', en: 'Waiting for your approval' },
  'deposit.waitingText': {
    fr: 'Validez le paiement (code Mobile Money sur votre téléphone, ou page de la carte). Votre argent arrive dès la confirmation.',
    en: 'Approve the payment (on your phone, or on the card page). Your money arrives as soon as it is confirmed.',
  },
  'deposit.done': { fr: '{amount} ajoutés', en: '{amount} added' },
  'deposit.doneText': { fr: 'Votre porte-monnaie est à jour.', en: 'Your wallet is up to date.' },
  'deposit.failed': { fr: "Le dépôt n'a pas abouti", en: 'The deposit did not go through' },
  'deposit.failedText': {
    fr: "Rien n'a été ajouté. Si votre compte Mobile Money a été débité, il sera remboursé par votre opérateur.",
    en: 'Nothing was added. If your Mobile Money account was charged, your operator will refund it.',
  },

  'pin.oldTitle': { fr: 'Votre code actuel', en: 'Your current code' },
  'pin.oldText': { fr: 'Saisissez votre code actuel.', en: 'Enter your current code.' },
  'pin.firstTitle': { fr: 'Créez votre code secret', en: 'Create your secret code' },
  'pin.newTitle': { fr: 'Nouveau code secret', en: 'New secret code' },
  'pin.newText': {
    fr: 'Choisissez 6 chiffres que vous seul connaissez. Pas de suite (123456) ni de chiffres répétés.',
    en: 'Choose 6 digits only you know. No sequences or repeats.',
  },
  'pin.confirmTitle': { fr: 'Confirmez votre code', en: 'Confirm your code' },
  'pin.confirmText': {
    fr: 'Saisissez une deuxième fois le même code.',
    en: 'Enter the same code again.',
  },
  'pin.passwordTitle': { fr: 'Mot de passe du compte', en: 'Account password' },
  'pin.passwordText': {
    fr: 'Pour votre sécurité, confirmez votre identité. Les retraits seront ensuite suspendus 24 heures.',
    en: 'Confirm your identity. Withdrawals will then be paused for 24 hours.',
  },
  'pin.password': { fr: 'Mot de passe', en: 'Password' },
  'pin.continue': { fr: 'Continuer', en: 'Continue' },
  'pin.differ': {
    fr: 'Les deux codes ne sont pas identiques. Recommencez.',
    en: 'The two codes differ. Try again.',
  },
  'pin.impossible': { fr: 'Impossible pour le moment.', en: 'Not possible right now.' },

  'protection.pinTitle': { fr: 'Code secret à vous', en: 'Your own secret code' },
  'protection.pinText': {
    fr: 'Aucun retrait sans votre code à 6 chiffres. Personne, pas même SORIMO, ne le connaît.',
    en: 'No withdrawal without your 6-digit code. Nobody, not even SORIMO, knows it.',
  },
  'protection.pauseTitle': { fr: 'Suspension par précaution', en: 'Precautionary pause' },
  'protection.pauseText': {
    fr: 'Après un changement de téléphone, de numéro ou de code, les retraits sont suspendus un temps.',
    en: 'After a change of phone, number or code, withdrawals pause for a while.',
  },
  'protection.limitTitle': { fr: 'Plafond journalier', en: 'Daily limit' },
  'protection.limitText': {
    fr: 'Un plafond sur 24 heures limite ce qui peut sortir, même en cas de vol de téléphone.',
    en: 'A 24-hour cap limits what can leave, even if a phone is stolen.',
  },
  'protection.historyTitle': { fr: 'Historique complet', en: 'Full history' },
  'protection.historyText': {
    fr: 'Chaque entrée et chaque sortie est enregistrée et ne peut jamais être effacée.',
    en: 'Every entry and exit is recorded and can never be erased.',
  },
  'protection.onceTitle': { fr: 'Aucun double débit', en: 'No double charge' },
  'protection.onceText': {
    fr: 'Un double appui ou une coupure de réseau ne débite jamais deux fois.',
    en: 'A double tap or network drop never charges twice.',
  },

  'withdrawal.title': { fr: 'Retirer de l’argent', en: 'Withdraw money' },
  'withdrawal.available': { fr: 'Retirable maintenant', en: 'Withdrawable now' },
  'withdrawal.availableText': {
    fr: "Le cashback se dépense dans SORIMO mais ne se retire pas. Reste retirable aujourd'hui : {amount}.",
    en: 'Cashback can be spent in SORIMO but not withdrawn.',
  },
  'withdrawal.frozen': {
    fr: 'Les retraits sont suspendus par précaution après un changement récent. Ils reprendront automatiquement.',
    en: 'Withdrawals are paused as a precaution after a recent change.',
  },
  'withdrawal.amount': { fr: 'Montant à recevoir (F)', en: 'Amount to receive (F)' },
  'withdrawal.received': { fr: 'Vous recevez', en: 'You receive' },
  'withdrawal.fee': { fr: 'Frais de retrait', en: 'Withdrawal fee' },
  'withdrawal.debited': { fr: 'Débité du porte-monnaie', en: 'Debited' },
  'withdrawal.overTotal': {
    fr: 'Montant supérieur à votre solde retirable (frais compris).',
    en: 'More than your withdrawable balance (fees included).',
  },
  'withdrawal.overDaily': {
    fr: "Plafond du jour atteint : encore {amount} possibles aujourd'hui.",
    en: 'Daily limit reached.',
  },
  'withdrawal.withdraw': { fr: 'Retirer', en: 'Withdraw' },
  'withdrawal.noPin': {
    fr: 'Vous allez d’abord créer votre code secret (une seule fois).',
    en: 'You will first create your secret code (once).',
  },
  'withdrawal.pinTitle': { fr: 'Votre code secret', en: 'Your secret code' },
  'withdrawal.to': { fr: 'Vers', en: 'To' },
  'withdrawal.feeShort': { fr: 'Frais', en: 'Fee' },
  'withdrawal.debitedShort': { fr: 'Débité', en: 'Debited' },
  'withdrawal.typePin': {
    fr: 'Saisissez votre code secret à 6 chiffres',
    en: 'Enter your 6-digit secret code',
  },
  'withdrawal.forgotten': { fr: 'Code oublié ?', en: 'Forgot code?' },
  'withdrawal.impossible': {
    fr: 'Retrait impossible pour le moment.',
    en: 'Withdrawal not possible right now.',
  },
  'withdrawal.sent': { fr: '{amount} envoyés', en: '{amount} sent' },
  'withdrawal.onItsWay': { fr: '{amount} en route', en: '{amount} on the way' },
  'withdrawal.sentText': {
    fr: 'Débité de votre porte-monnaie : {amount}.',
    en: 'Debited: {amount}.',
  },
  'withdrawal.onItsWayText': {
    fr: 'Débité de votre porte-monnaie : {amount}. Le transfert est en cours de confirmation par votre opérateur ; suivez-le dans l’historique.',
    en: 'Debited: {amount}.',
  },

  'balanceWithdrawal.title': { fr: 'Retirer mon solde', en: 'Withdraw my balance' },
  'balanceWithdrawal.available': { fr: 'Solde disponible', en: 'Available balance' },
  'balanceWithdrawal.availableText': {
    fr: "Cet argent est gardé par SORIMO : retirez-le quand vous voulez. Reste retirable aujourd'hui : {amount}.",
    en: 'This money is held by SORIMO: withdraw it whenever you like.',
  },
  'balanceWithdrawal.debited': { fr: 'Débité du solde', en: 'Debited' },
  'balanceWithdrawal.belowMinimum': { fr: 'Montant minimum : {amount}.', en: 'Minimum: {amount}.' },
  'balanceWithdrawal.overBalance': {
    fr: 'Montant supérieur à votre solde (frais compris).',
    en: 'More than your balance (fees included).',
  },
  'balanceWithdrawal.sentText': {
    fr: 'Débité de votre solde disponible : {amount}.',
    en: 'Debited: {amount}.',
  },
  'balanceWithdrawal.onItsWayText': {
    fr: 'Débité de votre solde disponible : {amount}. Le transfert est en cours de confirmation par votre opérateur ; il apparaît dans le journal de votre solde.',
    en: 'Debited: {amount}.',
  },
  'balanceWithdrawal.back': { fr: 'Retour à mon solde', en: 'Back to my balance' },

  'walletTransfer.title': { fr: 'Virer vers mon commerce', en: 'Transfer to my business' },
  'walletTransfer.available': {
    fr: 'Virable maintenant (sans frais)',
    en: 'Transferable now (no fee)',
  },
  'walletTransfer.to': { fr: 'Vers : {name}', en: 'To: {name}' },
  'walletTransfer.amount': { fr: 'Montant (F)', en: 'Amount (F)' },
  'walletTransfer.overLimit': {
    fr: 'Plus que votre montant virable.',
    en: 'More than your transferable amount.',
  },
  'walletTransfer.transfer': { fr: 'Virer', en: 'Transfer' },
  'walletTransfer.impossible': {
    fr: 'Virement impossible pour le moment.',
    en: 'Transfer not possible right now.',
  },
  'walletTransfer.doneTitle': { fr: 'Virement', en: 'Transfer' },
  'walletTransfer.done': { fr: '{amount} virés', en: '{amount} transferred' },
  'walletTransfer.doneText': {
    fr: 'Cet argent est maintenant dans le solde disponible de votre commerce.',
    en: 'This money is now in your business available balance.',
  },
} satisfies Texts;
