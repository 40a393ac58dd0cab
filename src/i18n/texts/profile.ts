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
  'locationPicker.title': { fr: 'Position précise du commerce', en: 'Exact place of the business' },
  'locationPicker.titlePersonal': { fr: 'Ma position précise', en: 'My exact position' },
  'locationPicker.subtitlePersonal': {
    fr: 'Votre position en direct, captée automatiquement.',
    en: 'Your live position, found automatically.',
  },
  'locationPicker.confirmButton': { fr: 'Confirmer cette position', en: 'Confirm this position' },
  'inviteEmployee.removeButton': { fr: 'Retirer', en: 'Remove' },
} satisfies Texts;
