import type { Texts } from '../textTypes';

/** What people set for themselves: `settings`, `appearance`. */
export const settingsTexts = {
  'settings.title': { fr: 'Paramètres', en: 'Settings' },
  'settings.v2.account': { fr: 'Mon compte', en: 'My account' },
  'settings.v2.commerce': { fr: 'Mon commerce', en: 'My business' },
  'settings.v2.app': { fr: 'Application', en: 'App' },
  'settings.v2.userIdLabel': { fr: 'ID de connexion', en: 'Login ID' },
  'settings.v2.modify': { fr: 'Modifier', en: 'Edit' },
  'settings.v2.phone': { fr: 'Téléphone', en: 'Phone' },
  'settings.passwordLabel': { fr: 'Mot de passe', en: 'Password' },
  'settings.passwordNotSet': { fr: 'Non défini', en: 'Not set' },
  'settings.nameNotSet': { fr: 'Non renseigné', en: 'Not given' },

  'settings.editProfileButton': { fr: 'Modifier mon profil', en: 'Edit my profile' },
  'settings.nameLabel': { fr: 'Nom complet', en: 'Full name' },
  'settings.namePlaceholder': { fr: 'Votre nom et prénom', en: 'Your first and last name' },
  'settings.cityTitle': { fr: 'Ma ville', en: 'My city' },
  'settings.cityPlaceholder': { fr: 'Ex : Lomé', en: 'E.g. Lomé' },
  'settings.photoHint': {
    fr: "Ajouter une photo — une vraie photo d'identité est recommandée",
    en: 'Add a photo — a real photo of your face is recommended',
  },
  'settings.v2.changePhoto': { fr: 'Changer la photo', en: 'Change the photo' },
  'settings.v2.removePhoto': { fr: 'Retirer la photo', en: 'Remove the photo' },
  'settings.v2.phonePasswordHint': {
    fr: 'Entrez votre mot de passe pour changer le numéro enregistré.',
    en: 'Enter your password to change the stored number.',
  },
  'settings.v2.firstPhonePasswordHint': {
    fr: 'Entrez votre mot de passe pour ajouter un numéro.',
    en: 'Enter your password to add a number.',
  },
  'settings.passwordCurrentPlaceholder': { fr: 'Mot de passe actuel', en: 'Current password' },
  'settings.passwordCurrentRequired': { fr: 'Mot de passe actuel requis', en: 'Current password required' },
  'phone.newPhoneLabel': { fr: 'Nouveau numéro de téléphone', en: 'New phone number' },
  'settings.phoneOfShop': {
    fr: '« {shops} » a été ouvert sur ce téléphone avec ce numéro. Est-ce aussi à vous ?',
    en: '“{shops}” was opened on this phone with this number. Is it yours too?',
  },
  'settings.phoneOfShopText': {
    fr: 'Si oui, tout sera réuni sous votre compte.',
    en: 'If so, everything comes together under your account.',
  },
  'settings.phoneOfShopYes': { fr: "Oui, c'est à moi", en: 'Yes, it is mine' },
  'settings.phoneCode': {
    fr: 'Code reçu par SMS au {phoneNumber}',
    en: 'Code received by SMS at {phoneNumber}',
  },
  'settings.v2.sessionExpired': {
    fr: 'Session expirée. Reconnectez-vous puis réessayez.',
    en: 'Session expired. Sign in again, then retry.',
  },

  'settings.v2.locate': { fr: 'Me localiser', en: 'Locate me' },
  'settings.v2.locateDone': { fr: 'Position enregistrée', en: 'Position saved' },
  'settings.v2.businessProfile': { fr: 'Profil du commerce', en: 'Business profile' },
  'settings.v2.employeeSpace': { fr: 'Espace employé', en: 'Employee space' },
  'settings.v2.language': { fr: 'Langue', en: 'Language' },
  'settings.v2.chooseLanguage': { fr: 'Choisir la langue', en: 'Choose the language' },
  'settings.languageFrench': { fr: 'Français', en: 'French' },
  'settings.displayCurrency': { fr: 'Devise d’affichage', en: 'Display currency' },
  'settings.displayCurrencyHint': {
    fr: 'Les montants restent en F CFA. Cela ajoute un équivalent indicatif dans votre devise, avec le taux.',
    en: 'Amounts stay in CFA francs. This shows an indicative equivalent in your currency, with the rate.',
  },

  'settings.v2.syncState': { fr: 'État de la synchronisation', en: 'Sync status' },
  'settings.v2.syncAllSent': { fr: 'Tout est envoyé', en: 'Everything is sent' },
  'settings.v2.syncPendingSub': { fr: "{count} en attente d'envoi", en: '{count} waiting to be sent' },
  'settings.v2.syncBlockedSub': { fr: '{count} à vérifier', en: '{count} to check' },
  'settings.v2.syncOffline': {
    fr: "Vous êtes hors connexion : vos données restent sur le téléphone et seront envoyées au retour d'Internet.",
    en: 'You are offline: your data stays on the phone and will be sent when the Internet is back.',
  },
  'settings.v2.syncOnline': {
    fr: "Vous êtes connecté : l'envoi se fait automatiquement.",
    en: 'You are connected: everything is sent automatically.',
  },
  'settings.v2.syncPendingLine': { fr: "En attente d'envoi : {count}", en: 'Waiting to be sent: {count}' },
  'settings.v2.syncBlockedLine': { fr: 'À vérifier : {count}', en: 'To check: {count}' },
  'settings.v2.syncBlockedHelp': {
    fr: "Ces éléments n'ont pas pu être envoyés. Rien n'est perdu : ils restent sur votre téléphone.",
    en: 'These items could not be sent. Nothing is lost: they stay on your phone.',
  },
  'settings.v2.syncRetry': { fr: "Réessayer l'envoi", en: 'Try sending again' },
  'settings.v2.resync': { fr: 'Tout resynchroniser', en: 'Sync everything again' },
  'settings.syncInProgress': { fr: 'Synchronisation en cours…', en: 'Syncing…' },
  'settings.v2.resyncDone': {
    fr: 'Terminé · {count} élément(s) reçu(s)',
    en: 'Done · {count} item(s) received',
  },
  'settings.v2.resyncFailed': { fr: 'Échec : {reason}', en: 'Failed: {reason}' },

  'settings.logout': { fr: 'Se déconnecter', en: 'Sign out' },
  'settings.logoutConfirm': { fr: 'Se déconnecter de SORIMO ?', en: 'Sign out of SORIMO?' },
  'settings.logoutUnsent': {
    fr: 'Pas encore envoyé : {count}. Le reste ne partira que si vous vous reconnectez sur ce téléphone.',
    en: 'Not sent yet: {count}. The rest will only leave if you sign in again on this phone.',
  },
  'settings.logoutNumber': {
    fr: 'Ce compte est seulement sur ce téléphone. Pour revenir, il vous faudra ce numéro :',
    en: 'This account is only on this phone. To come back, you will need this number:',
  },
  'settings.logoutConfirmButton': { fr: 'Confirmer la déconnexion', en: 'Confirm signing out' },
  'settings.v2.scrollHint': {
    fr: 'Faites défiler : Se déconnecter en bas',
    en: 'Scroll down: Sign out is at the bottom',
  },

  'currency.search': { fr: 'Chercher une devise ou un code', en: 'Search a currency or code' },
  'currency.none': { fr: 'Aucune devise trouvée.', en: 'No currency found.' },

  'appearance.title': { fr: 'Apparence', en: 'Appearance' },
  'appearance.intro': {
    fr: "Choisissez comment SORIMO s'affiche. Vous pouvez changer à tout moment.",
    en: 'Choose how SORIMO looks. You can change it at any time.',
  },
  'appearance.clair': { fr: 'Clair', en: 'Light' },
  'appearance.clairDesc': {
    fr: 'Fond crème, halos doux. Le mode par défaut.',
    en: 'Cream background, soft glows. The default.',
  },
  'appearance.nuit': { fr: 'Nuit verte', en: 'Green night' },
  'appearance.nuitDesc': {
    fr: 'Fond sombre, reposant le soir et pour la batterie.',
    en: 'Dark background, restful in the evening and for the battery.',
  },
  'appearance.eco': { fr: 'Économie', en: 'Economy' },
  'appearance.ecoDesc': {
    fr: 'Sans animation, pour les téléphones lents ou peu de batterie.',
    en: 'No animation, for slow phones or a low battery.',
  },
  'appearance.follow': { fr: 'Suivre le réglage du téléphone', en: 'Follow the phone setting' },
} satisfies Texts;
