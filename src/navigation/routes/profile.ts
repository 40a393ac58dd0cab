import type { ProfileParams } from '../params/profile';
import type { Routes } from './route';

export const profileRoutes: Routes<ProfileParams> = {
  BusinessProfile: () => require('@/screens/profile/business/BusinessProfileScreen').BusinessProfileScreen,
  LocationPicker: () => require('@/screens/profile/location/LocationPickerScreen').LocationPickerScreen,
  Settings: () => require('@/screens/profile/settings/SettingsScreen').SettingsScreen,
  Appearance: () => require('@/screens/profile/appearance/AppearanceScreen').AppearanceScreen,
  InviteEmployee: { fr: 'Inviter un employé', en: 'Invite an employee' },
  InviteEmployeeForm: { fr: 'Inviter un employé', en: 'Invite an employee' },
  EmployeeProfile: { fr: "Profil de l'employé", en: 'Employee profile' },
  EditEmployeeRole: { fr: "Rôle de l'employé", en: 'Employee role' },
  PendingInvitations: { fr: 'Invitations en attente', en: 'Pending invitations' },
  EmployeeCv: { fr: "CV de l'employé", en: 'Employee CV' },
  SalaireJuste: { fr: 'Salaire juste', en: 'Fair wage' },
};
