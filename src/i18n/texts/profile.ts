import type { Texts } from '../texts';

/**
 * The business, its team and the settings: `businessProfile`, `settings`, `appearance`, `location`, `locationPicker`,
 * `team`, `positions`, `inviteEmployee…`, `editEmployeeRole`, `employeeProfile`, `employeeSpace`, `cv`, `salaireJuste`.
 */
export const profileTexts = {
  'businessProfile.yourBusinesses': { fr: 'Vos commerces', en: 'Your businesses' },
  'businessProfile.unnamed': { fr: 'Commerce sans nom', en: 'Unnamed business' },
  'businessProfile.currentTag': { fr: 'Actuel', en: 'Current' },
  'businessProfile.newBusinessNameLabel': { fr: 'Nom du nouveau commerce', en: 'Name of the new business' },
  'businessProfile.createAndOpen': { fr: 'Créer et ouvrir', en: 'Create and open' },
  'businessProfile.createNew': { fr: '+ Créer un nouveau commerce', en: '+ Create a new business' },
  'businessProfile.limitReached': {
    fr: 'Limite de 10 commerces atteinte pour ce compte.',
    en: 'This account has reached the limit of 10 businesses.',
  },
  'businessProfile.logoPermissionBlocked': {
    fr: "L'accès aux photos a été bloqué pour SORIMO. Autorisez-le dans les réglages du téléphone pour ajouter un logo.",
    en: 'Access to photos has been blocked for SORIMO. Allow it in the phone settings to add a logo.',
  },
  'businessProfile.logoPermissionDenied': {
    fr: "Accès aux photos refusé. Réessayez et acceptez l'autorisation pour ajouter un logo.",
    en: 'Access to photos was refused. Try again and accept the permission to add a logo.',
  },
  'businessProfile.logoPickerError': {
    fr: "Impossible d'ouvrir la galerie de photos. Réessayez.",
    en: 'The photo gallery could not be opened. Try again.',
  },
  'businessProfile.logoCopyError': {
    fr: "Impossible de copier l'image choisie ({detail}). Réessayez avec une autre photo.",
    en: 'The chosen picture could not be copied ({detail}). Try again with another photo.',
  },
  'businessProfile.logoTooLarge': {
    fr: 'Cette photo est trop volumineuse une fois traitée. Réessayez avec une image plus simple ou moins détaillée.',
    en: 'This photo is too large once processed. Try again with a simpler or less detailed picture.',
  },
  'businessProfile.logoSaveErrorDetail': {
    fr: "Le logo n'a pas pu être enregistré ({detail}). Réessayez.",
    en: 'The logo could not be saved ({detail}). Try again.',
  },
  'locationPicker.title': { fr: 'Position précise du commerce', en: 'Exact place of the business' },
  'locationPicker.titlePersonal': { fr: 'Ma position précise', en: 'My exact position' },
  'locationPicker.subtitlePersonal': {
    fr: 'Votre position en direct, captée automatiquement.',
    en: 'Your live position, found automatically.',
  },
  'locationPicker.confirmButton': { fr: 'Confirmer cette position', en: 'Confirm this position' },
} satisfies Texts;
