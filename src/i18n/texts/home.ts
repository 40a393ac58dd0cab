import type { Texts } from '../texts';

/** Home, figures, advice and activity log: `accueil`, `dashboard`, `advice`, `adviceCenter`, `activityLog`. */
export const homeTexts = {
  'accueil.greetingMorning': { fr: 'Bonjour', en: 'Good morning' },
  'accueil.greetingAfternoon': { fr: 'Bonjour', en: 'Good afternoon' },
  'accueil.greetingEvening': { fr: 'Bonsoir', en: 'Good evening' },
  'accueil.goodSalesWish': { fr: 'Bonne vente 🙏🏿', en: 'Good sales today 🙏' },
  'accueil.sell': { fr: 'Vendre', en: 'Sell' },
  'accueil.sellSubtitle': { fr: 'Encaisser en quelques secondes', en: 'Get paid in a few seconds' },
  'accueil.searchPlaceholder': {
    fr: 'Chercher un produit ou un service',
    en: 'Search for a product or a service',
  },
  'accueil.nameGateTitle': { fr: 'Quel est le nom de votre commerce ?', en: 'What is your business called?' },
  'accueil.namePlaceholder': { fr: 'Nom du commerce', en: 'Business name' },
  'accueil.continue': { fr: 'Continuer', en: 'Continue' },
  'accueil.passwordCardTitle': { fr: 'Protégez votre commerce', en: 'Protect your business' },
  'accueil.passwordCardBody': {
    fr: "Créez un mot de passe pour retrouver votre compte plus vite, et le garder à l'abri si votre téléphone change de main.",
    en: 'Create a password to get back into your account faster, and to keep it safe if your phone changes hands.',
  },
  'accueil.passwordCardCreate': { fr: 'Créer maintenant', en: 'Create it now' },
  'accueil.passwordCardLater': { fr: 'Plus tard', en: 'Later' },
  'accueil.passwordNewPlaceholder': { fr: 'Nouveau mot de passe', en: 'New password' },
  'accueil.passwordRuleHint': {
    fr: 'Au moins 6 caractères, une majuscule, un chiffre, un caractère spécial (ex : @)',
    en: 'At least 6 characters, one capital letter, one digit, one special character (e.g. @)',
  },
  'accueil.passwordConfirmPlaceholder': { fr: 'Confirmez le mot de passe', en: 'Confirm the password' },
  'accueil.passwordMatch': { fr: 'Les mots de passe correspondent', en: 'The passwords match' },
  'accueil.passwordMismatch': {
    fr: 'Les mots de passe ne correspondent pas',
    en: 'The passwords do not match',
  },
  'accueil.passwordTooShort': {
    fr: 'Au moins 6 caractères, une majuscule, un chiffre et un caractère spécial',
    en: 'At least 6 characters, one capital letter, one digit and one special character',
  },
  'accueil.passwordSessionError': {
    fr: 'Session expirée, reconnectez-vous',
    en: 'Session expired, sign in again',
  },
  'accueil.passwordSaveFailed': {
    fr: "Échec de l'enregistrement du mot de passe",
    en: 'The password could not be saved',
  },

  'advice.updateAvailableTitle': {
    fr: 'Nouvelle version de SORIMO disponible',
    en: 'New SORIMO version available',
  },
  'advice.updateAvailableMessage': {
    fr: 'La version {version} de SORIMO est disponible, avec des corrections importantes. Mettez à jour maintenant : rester sur une ancienne version vous expose à des bugs déjà corrigés.',
    en: 'Version {version} of SORIMO is available, with important fixes. Update now: staying on an old version exposes you to bugs that are already fixed.',
  },

  'dashboard.periodToday': { fr: "Aujourd'hui", en: 'Today' },
  'dashboard.periodWeek': { fr: 'Cette semaine', en: 'This week' },
  'dashboard.periodMonth': { fr: 'Ce mois', en: 'This month' },
} satisfies Texts;
