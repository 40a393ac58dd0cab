import type { Texts } from '../textTypes';

/** Phone number, code and password screens: `phone`, `otp`, `passwordLogin`, `countryPicker`. */
export const accountsTexts = {
  'phone.phonePlaceholder': { fr: 'Numéro de téléphone', en: 'Phone number' },
  'phone.receiveCode': { fr: 'Continuer', en: 'Continue' },
  'phone.sendFailed': {
    fr: "Impossible d'envoyer le code. Vérifiez votre connexion et réessayez.",
    en: 'Unable to send the code. Check your connection and try again.',
  },
  'phone.networkErrorRetry': {
    fr: 'Connexion difficile — patientez un instant puis réessayez. Le serveur peut prendre un peu de temps à se réveiller.',
    en: 'Connection trouble — wait a moment then try again. The server may take a little time to wake up.',
  },
  'phone.noAccount': { fr: 'Aucun compte avec le {number}.', en: 'No account with {number}.' },
  'phone.createAccount': {
    fr: 'Créer un compte avec ce numéro',
    en: 'Create an account with this number',
  },
  'phone.correctNumber': { fr: 'Corriger le numéro', en: 'Correct the number' },
  'phone.useIdentifier': { fr: 'Se connecter avec un identifiant', en: 'Sign in with an identifier' },

  'otp.smsCodePlaceholder': { fr: 'Code reçu par SMS', en: 'Code received by SMS' },
  'otp.enterSixDigits': {
    fr: 'Entrez le code à 6 chiffres reçu par SMS.',
    en: 'Enter the 6-digit code received by SMS.',
  },
  'otp.incorrectCode': { fr: 'Code incorrect.', en: 'Incorrect code.' },
  'otp.continue': { fr: 'Continuer', en: 'Continue' },
  'otp.resend': { fr: 'Renvoyer le code', en: 'Resend the code' },
  'otp.resendWithCooldown': { fr: 'Renvoyer le code ({seconds}s)', en: 'Resend the code ({seconds}s)' },
  'otp.resendFailed': { fr: 'Impossible de renvoyer le code.', en: 'Unable to resend the code.' },

  'passwordLogin.passwordPlaceholder': { fr: 'Votre mot de passe', en: 'Your password' },
  'passwordLogin.enterPassword': { fr: 'Saisissez votre mot de passe', en: 'Enter your password' },
  'passwordLogin.incorrectPassword': { fr: 'Mot de passe incorrect', en: 'Incorrect password' },
  'passwordLogin.forgotPassword': {
    fr: 'Mot de passe oublié ? Recevoir un code par SMS',
    en: 'Forgot password? Receive a code by SMS',
  },

  'countryPicker.title': { fr: 'Choisir un pays', en: 'Choose a country' },
  'countryPicker.back': { fr: '‹ Retour', en: '‹ Back' },
  'countryPicker.searchPlaceholder': { fr: 'Rechercher un pays…', en: 'Search for a country…' },
  'countryPicker.empty': { fr: 'Aucun pays trouvé.', en: 'No country found.' },
} satisfies Texts;
