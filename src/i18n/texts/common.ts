import type { Texts } from '../textTypes';

/** Words that many screens share, and those of the shared widgets. */
export const commonTexts = {
  'common.cancel': { fr: 'Annuler', en: 'Cancel' },
  'common.insteadOf': { fr: '{price} au lieu de {usual}', en: '{price} instead of {usual}' },
  'common.discard': { fr: 'Abandonner', en: 'Discard' },
  'common.discardQuestion': { fr: 'Abandonner la saisie ?', en: 'Discard what you typed?' },
  'common.continue': { fr: 'Continuer', en: 'Continue' },
  'common.ok': { fr: 'OK', en: 'OK' },
  'common.wait': { fr: 'Attendre', en: 'Wait' },
  'common.add': { fr: 'Ajouter', en: 'Add' },
  'common.retry': { fr: 'Réessayer', en: 'Try again' },
  'common.save': { fr: 'Enregistrer', en: 'Save' },
  'common.delete': { fr: 'Supprimer', en: 'Delete' },
  'common.confirm': { fr: 'Confirmer', en: 'Confirm' },
  'common.noResults': { fr: 'Aucun résultat pour « {query} »', en: 'No results for “{query}”' },
  'common.back': { fr: 'Retour', en: 'Back' },
  'common.error': { fr: 'Une erreur est survenue.', en: 'An error occurred.' },
  'common.edit': { fr: 'Modifier', en: 'Edit' },
  'common.description': { fr: 'Description', en: 'Description' },

  'screenFrame.broken': {
    fr: "Cette page n'a pas pu s'afficher.",
    en: 'This page could not be shown.',
  },

  'permissions.accessDeniedTitle': { fr: 'Accès non autorisé', en: 'Access denied' },
  'permissions.accessDeniedMessage': {
    fr: "Vous n'avez pas la permission d'accéder à cet écran. Le propriétaire du commerce peut vous l'accorder depuis « Mon équipe ».",
    en: 'You don\'t have permission to access this screen. The business owner can grant it from "My team".',
  },

  'offlineBanner.text': {
    fr: 'Hors connexion : dernières données connues',
    en: 'Offline: last known data',
  },

  'traceability.title': { fr: 'Traçabilité', en: 'Traceability' },
  'traceability.showLink': { fr: "Voir l'historique", en: 'View history' },
  'traceability.hideLink': { fr: "Masquer l'historique", en: 'Hide history' },
  'traceability.enteredOn': { fr: 'Enregistrée le {date}', en: 'Recorded on {date}' },

  'roughPlace.title': { fr: "L'endroit exact manque", en: 'The exact place is missing' },
  'roughPlace.message': {
    fr: "Votre téléphone n'indique que le quartier. Dans ses réglages, ouvrez « Autorisations », « Position », et activez « Utiliser la position exacte ». Si elle l'est déjà, réessayez dehors.",
    en: 'Your phone tells only the area. In its settings, open "Permissions", "Location", and turn on "Use precise location". If it is on already, try again outdoors.',
  },

  'phoneInput.number': { fr: 'Numéro de téléphone', en: 'Phone number' },
  'phoneInput.country': { fr: 'Pays : {name}, +{dialCode}', en: 'Country: {name}, +{dialCode}' },
  'phoneInput.close': { fr: 'Fermer', en: 'Close' },

  'passwordField.show': { fr: 'Afficher le mot de passe', en: 'Show the password' },
  'passwordField.hide': { fr: 'Masquer le mot de passe', en: 'Hide the password' },

  'calendarPicker.weekdays': { fr: 'DLMMJVS', en: 'SMTWTFS' },
  'calendarPicker.day': { fr: '{day} {month}', en: '{month} {day}' },
  'calendarPicker.previousMonth': { fr: 'Mois précédent', en: 'Previous month' },
  'calendarPicker.nextMonth': { fr: 'Mois suivant', en: 'Next month' },

  'timeRange.start': { fr: 'Début', en: 'Start' },
  'timeRange.end': { fr: 'Fin', en: 'End' },

  'guide.step': { fr: 'Étape {step} sur {count}', en: 'Step {step} of {count}' },
  'guide.listen': { fr: 'Écouter', en: 'Listen' },
  'guide.skip': { fr: 'Passer', en: 'Skip' },
  'guide.next': { fr: 'Suivant', en: 'Next' },
  'guide.done': { fr: 'Terminé', en: 'Done' },

  'serviceDuration.minutes': { fr: '{count} minutes', en: '{count} minutes' },
  'serviceDuration.hours': { fr: '{hours} h', en: '{hours} h' },
  'serviceDuration.hoursMinutes': { fr: '{hours} h {minutes}', en: '{hours} h {minutes} min' },
  'serviceDuration.days': { fr: '{days} j', en: '{days} d' },
  'serviceDuration.daysHours': { fr: '{days} j {hours} h', en: '{days} d {hours} h' },
} satisfies Texts;
